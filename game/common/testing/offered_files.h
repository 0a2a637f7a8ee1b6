#pragma once

#include <mutex>

#include "framework/assets/crc32.h"
#include "game/common/loader.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/net/testing/tls_server.h"
#include "platform/render/bitmap.h"

namespace Vexa {

// An empty device, and a server that offers it files. Each holds its own name, or a picture.
class OfferedFiles {
 public:
  OfferedFiles() {
    server_.http.Get("/Android/7/ja/(.*)", [this](const httplib::Request& asked, httplib::Response& reply) {
      std::lock_guard lock(mutex_);
      auto file = files_.find(asked.matches[1]);
      if (file == files_.end() || broken_)
        reply.status = 404;
      else
        reply.set_content(file->second, "application/octet-stream");
    });
  }

  // `needs` are the numbers of files offered before, with commas between them.
  void offer(const std::string& name, const std::string& kind, const std::string& category,
             const std::string& needs = {}) {
    std::string bytes = name;
    if (name.ends_with(".png")) {
      auto picture = platform::Bitmap(2, 2).encode();
      bytes.assign(picture.begin(), picture.end());
    }
    if (kind != "Raw") bytes = platform::BundleFile::pack({{name, bytes}});
    catalogue_ += name + "\t1\t" + kind + "\t" + category + "\tfirst_load\t" + std::to_string(bytes.size()) +
                  "\t" + QRVFW::Ab::CRC32::GetHashString(bytes) + "\t" + needs + "\n";
    files_["assets/" + name] = bytes;
  }

  // Starts the server, and on the device the asset manager and the loader with the catalogue.
  void open(const platform::Ref<platform::Node>& boot) {
    using QRVFW::Ab::Manager;
    files_["ab_list.txt"] = catalogue_ + "[EOF]\n";
    server_.start();
    auto store = boot->add<Manager>();
    store->downloadRetryNum = 1;
    store->downloadParallelNum = 1;
    boot->add<Util::Loader::Manager>();
    Manager::Initialize(server_.url("/"), "7", QRVFW::Ab::Language::ja);
    Manager::LoadInitializeData(true, false, {}, {});
    for (int i = 0; i < 100 && (i < 2 || !Manager::IsDone()); ++i) frames(1);
    Util::Loader::Manager::is_ab_manager_initialized = true;
  }
  // From now on no file can be had, or all again.
  void setBroken(bool broken) {
    std::lock_guard lock(mutex_);
    broken_ = broken;
  }
  static void frames(int count) {
    while (count-- > 0) {
      platform::Outside::waitForWork(0.05);
      platform::Loop::frame(0.05f);
    }
  }

 private:
  platform::ScratchData data_;
  std::mutex mutex_;  // guards what the server's threads see
  std::map<std::string, std::string> files_;
  bool broken_ = false;
  std::string catalogue_ = "7\n";
  platform::TlsServer server_;
};

}  // namespace Vexa

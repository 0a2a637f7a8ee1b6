/*
 * Runs a local TLS server that answers each path with the JSON a test has set for it, and counts
 * the requests. The constructor points the HTTP manager at it, so it has to come before the first
 * request.
 */
#pragma once

#include <map>
#include <mutex>

#include "framework/http/connection.h"
#include "framework/http/manager.h"
#include "game/data/hooks.h"
#include "platform/net/testing/tls_server.h"

namespace Vexa {

// A game server that says what a test wants of it, on a device whose player reads no messages:
//
//   Replies server(boot);
//   server.says("CardMergeExec.do", R"("old_lv":1)");
//   server.refuses("CardMergeExec.do", 30000);
class Replies {
 public:
  explicit Replies(const platform::Ref<platform::Node>& boot) {
    server_.http.Get("/(.*)", [this](const httplib::Request& asked, httplib::Response& reply) {
      std::lock_guard lock(mutex_);
      ++asked_[asked.matches[1]];
      // A path that nothing was set for gets "{}", without a res_code.
      reply.set_content("{" + replies_[asked.matches[1]] + "}", "application/json");
    });
    server_.start();
    QRVFW::Http::Manager::AccountEncryptKey = "key of this test";
    QRVFW::Http::Connection::EncryptPad = "pad";
    QRVFW::Http::Manager::SetServerRoot("sim", server_.url("/"));
    boot->add<QRVFW::Http::Manager>();
  }
  ~Replies() { dataHooks() = {}; }

  void says(const std::string& path, const std::string& members) {
    std::lock_guard lock(mutex_);
    // The members come without braces, as the handler adds them.
    replies_[path] = R"("res_code":0)" + (members.empty() ? "" : "," + members);
  }
  void refuses(const std::string& path, int code) {
    std::lock_guard lock(mutex_);
    replies_[path] = R"("res_code":)" + std::to_string(code) + R"(,"msg":"足りません")";
  }
  int asked(const std::string& path) {
    std::lock_guard lock(mutex_);
    return asked_[path];
  }

 private:
  // Guards both maps, which the server's handler and the test share.
  std::mutex mutex_;
  std::map<std::string, std::string> replies_;
  std::map<std::string, int> asked_;
  // Declared last and so destroyed first, while the mutex and the maps that its handler uses still
  // exist.
  platform::TlsServer server_;
};

}  // namespace Vexa

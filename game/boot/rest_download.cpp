/*
 * Fetches the missing packs one after another in a routine that the asset manager runs. Each round
 * works out anew what is missing, waits until the manager is idle, then downloads the first pack,
 * checks it and waits for it to be unpacked. It ends when nothing is missing, after twenty
 * failures, or when the game has been restarted.
 */
#include "game/boot/rest_download.h"

#include "framework/assets/crc32.h"
#include "framework/assets/packs.h"
#include "game/boot/init_scene.h"
#include "game/common/loader.h"
#include "platform/net/downloader.h"

namespace Vexa::RestDownload {

using platform::Wait;
using QRVFW::Ab::Packs;
using Store = QRVFW::Ab::Manager;

namespace {

Util::Loader::Entries missing() {
  return Packs::ThatBring(Util::Loader::Manager::CheckDownloadAsset("", "init_load"));
}

struct Fetch {
  explicit Fetch(const Util::Loader::Entry& pack)
      : pack(pack), download(Store::DownloadUrl(*pack) + pack->DownloadPath()) {}
  // Begins to unpack it; false when it didn't come whole.
  bool take() {
    if (!download.error().empty() || QRVFW::Ab::CRC32::GetHashUint(download.bytes()) != pack->hash)
      return false;
    // The bytes are moved out, so the download has nothing left to give after this.
    Packs::Unpack(std::make_shared<std::string>(std::move(download.bytes())), pack,
                  platform::Callback<>::always([done = isUnpacked] { *done = true; }));
    return true;
  }
  Util::Loader::Entry pack;
  platform::Downloader download;
  // Shared with the callback, which can then still set it when the Fetch has gone.
  std::shared_ptr<bool> isUnpacked = std::make_shared<bool>(false);
};

platform::Routine fetchAll(int start) {
  constexpr int kPatience = 20;
  constexpr float kPause = 15;  // seconds after a failure
  // A success doesn't set the count back: three failures, ten good packs and seventeen more
  // failures end it. The pauses come to 20 times 15 seconds, five minutes, at most.
  for (int failures = 0; failures < kPatience;) {
    auto packs = missing();
    if (packs.empty()) co_return;
    while (!Store::IsDone()) co_yield Wait{};
    auto fetch = std::make_unique<Fetch>(packs.front());
    while (!fetch->download.isDone()) {
      // Leaving destroys the fetch, so a pack of an earlier start isn't unpacked.
      if (start != Scenes::Init::Scene::Number()) co_return;
      co_yield Wait{};
    }
    if (start != Scenes::Init::Scene::Number()) co_return;
    if (!fetch->take()) {
      ++failures;
      co_yield Wait{kPause};
      continue;
    }
    while (!*fetch->isUnpacked) co_yield Wait{};
  }
}

}  // namespace

void Begin() { Store::Instance()->startRoutine(fetchAll(Scenes::Init::Scene::Number())); }

std::int64_t Size() {
  std::int64_t sum = 0;
  for (auto& pack : missing()) sum += pack->size;
  return sum;
}

}  // namespace Vexa::RestDownload

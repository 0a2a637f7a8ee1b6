/*
 * Takes the picture in a routine spread over several frames. The template's first changes are
 * given time to show, the screen is read at a frame's end, and a pool thread encodes and writes
 * the file. Then the changes after the picture are made, the file is shared, and the last changes
 * follow. Those last two sets of changes also happen when no picture was made.
 */
#include "framework/services/social_snapshot.h"

#include "framework/core/thread_pool.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/window.h"
#include "platform/services/sharing.h"

KNOWN(SocialSnapshot)

using platform::Files;
using platform::Wait;

void SocialSnapshot::act(const Objects& shown, const Objects& hidden, const platform::ContentEvent<>& event) {
  for (auto& node : shown) node->setActive(true);
  // A node that stands in both lists ends up hidden.
  for (auto& node : hidden) node->setActive(false);
  event();
}

platform::Routine SocialSnapshot::SnapAndPost() {
  act(PreSnapEnable, PreSnapDisable, PreSnapEvent);
  // The nodes just switched have to be drawn before the picture is taken.
  for (int i = 0; i < 3; ++i) co_yield Wait{.frameEnd = true};
  std::filesystem::path file = platform::Folders::persistent() / "snap.png";
  // remove() returns an error, so no error means true. If the old file can't be removed, no new
  // picture is taken and nothing is shared.
  bool wasRemoved = !Files::remove(file);  // an old picture is never shared
  co_yield Wait{.frameEnd = true};
  if (auto picture = platform::Window::picture(); picture && wasRemoved) {
    // Four bytes per pixel, the last one alpha: bytes 3, 7, 11 and so on become 255, so the
    // picture is fully opaque.
    for (std::size_t i = 3; i < picture->pixels.size(); i += 4) picture->pixels[i] = 255;
    // Encoding would hold up the frame, so it runs on the pool. The job owns the pixels and its
    // own copy of the path.
    auto written = QRVFW::Thread::ThreadPool::Invoke([picture = std::move(*picture), file] {
      std::vector<std::uint8_t> png = picture.encode();
      return !Files::write(file, {reinterpret_cast<const char*>(png.data()), png.size()});
    });
    while (!written->isCompleted()) co_yield Wait{};
    co_yield Wait{.frameEnd = true};
  }
  act(PostSnapEnable, PostSnapDisable, PostSnapEvent);
  // The old file is gone, so one that exists now comes from this run.
  if (wasRemoved && Files::exists(file))
    platform::SharingService::get().share(PostText, UrlTextAndroid, file.string());
  else
    platform::Log::info("cant find snapshot file");
  act(FinishSnapEnable, FinishSnapDisable, FinishSnapEvent);
}

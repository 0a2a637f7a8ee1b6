/*
 * Films a timeline as photos: it jumps to the middle of each clip of the Camera track, lets the
 * springs settle, waits a frame and keeps a shrunken copy of what the camera drew.
 * GetRenderTextures starts doMain, which sets up the director and launches load and render side by
 * side; render idles until load has raised m_isLoadEnd. Callers watch m_isRenderEnd, which render
 * sets last, after m_result and m_subtitle are filled and the doubles and the camera are removed.
 */
#include "framework/core/scene_object.h"
#include "game/minigame/common/timeline/tracks.h"
#include "game/minigame/drama/cuts/small_cuts.h"
#include "platform/core/log.h"
#include "platform/models/springs.h"
#include "platform/render/renderer.h"
#include "platform/render/window.h"
#include "platform/timeline/shots.h"
#include "platform/timeline/tracks.h"

// How the photos are taken: one moment after the other, each drawn in a frame of its own.

using platform::Log;
using platform::Wait;

namespace {

// While there is one, frames are drawn that nobody else looks at.
class Drawn {
 public:
  // The first guard remembers the window's setting and the last one restores it, so films may
  // overlap: with two alive, the end of one leaves drawing on.
  Drawn() {
    if (count++ == 0) before = platform::Window::isDrawing();
    platform::Window::setDrawing(true);
  }
  ~Drawn() {
    if (--count == 0) platform::Window::setDrawing(before);
  }
  Drawn(const Drawn&) = delete;
  Drawn& operator=(const Drawn&) = delete;

 private:
  static inline int count = 0;
  static inline bool before = true;
};

// A clip that starts at 2 and lasts 3 gives 3.5. A missing track, or one of another kind, fails
// both casts and gives no moments, hence no photos.
std::vector<double> middlesOf(const platform::TimelineTrack* camera) {
  std::vector<double> middles;
  bool moves = dynamic_cast<const platform::AnimationTrack*>(camera) ||
               dynamic_cast<const platform::ShotTrack*>(camera);
  if (moves)
    for (auto* clip : camera->clips()) middles.push_back(clip->start + clip->duration() * 0.5);
  return middles;
}

}  // namespace

void TimelineManagerActionTiny::GetRenderTextures() { startRoutine(doMain()); }

platform::Routine TimelineManagerActionTiny::doMain() {
  Log::info("DoMain");
  m_isRenderEnd = false;
  while (m_loadAB && !m_isABEnd) co_yield Wait{};
  Log::info("INit");
  Log::info("<color=red> TimelineManagerActionTiny:" + node().name() + " inited!</color>");
  initDirector(false);
  startRoutine(load());
  Log::info("End");
  if (_d)
    startRoutine(render());
  else
    m_isRenderEnd = true;
}

platform::Routine TimelineManagerActionTiny::load() {
  m_isLoadEnd = false;
  while (loading_.any()) co_yield Wait{};
  // InitBG2 runs before the layer is set, so whatever it hangs below this node gets kLayer as
  // well.
  InitBG2();
  QRVFW::Common::SetLayerRecrusively(node(), kLayer);
  m_isLoadEnd = m_initialized = true;
  _d->rebuild();
  for (auto& one : doubles_) GoToBindPose(one);
}

platform::Routine TimelineManagerActionTiny::render() {
  constexpr int kRetries = 10;
  while (!m_isLoadEnd) co_yield Wait{};
  {
    Drawn drawn;
    std::vector<double> moments = middlesOf(_d->track("Camera"));
    // Sized beforehand, so that photo i belongs to clip i even when another one fails.
    m_result.assign(moments.size(), nullptr);
    co_yield Wait{};
    int failures = 0;
    for (std::size_t i = 0; i < moments.size();) {
      SetTime(moments[i]);
      settle();
      // Cleared before the wait, so that a flag left from the previous moment can't pass for this
      // one.
      isDrawn_ = false;
      co_yield Wait{};
      m_result[i] = isDrawn_ ? takePhoto() : nullptr;
      if (m_result[i]) {
        ++i;
        continue;
      }
      Log::info("<color=red>retry!</color>");
      // Failures 1 to 10 try the same moment again; the eleventh since the count was last zero
      // leaves its place null and moves on.
      if (++failures <= kRetries) continue;
      failures = 0;
      ++i;
    }
  }
  readLines();
  _d->setEnabled(false);
  // What has been filmed is no longer needed.
  for (auto* filmed : {&doubles_[0], &doubles_[1], &doubles_[2], &doubles_[3], &doubles_[4], &m_cameraGo})
    if (*filmed) (*filmed)->remove();
  for (auto& entry : m_bgs)
    if (entry.m_go) entry.m_go->setActive(false);
  m_isRenderEnd = true;
}

// Hair and clothes hang as they would if the moment had lasted.
void TimelineManagerActionTiny::settle() {
  constexpr int kSteps = 20;
  for (auto& one : doubles_) {
    auto springs = one ? one->componentBelow<platform::Springs>() : nullptr;
    if (!springs) continue;
    springs->calm();
    for (int i = 0; i < kSteps; ++i) springs->step();
  }
}

platform::Ref<VexaCameraLowResolution> TimelineManagerActionTiny::GetCameraLowResComp() const {
  auto child = m_cameraGo ? m_cameraGo->find("VexaLowResCamera") : nullptr;
  return child ? child->component<VexaCameraLowResolution>() : nullptr;
}

TimelineManagerActionTiny::Picture TimelineManagerActionTiny::GetCaptureImage() const {
  auto camera = GetCameraLowResComp();
  return camera ? camera->GetCaptureImage() : nullptr;
}

// Drawn twice as large as it is kept, which smooths all edges.
TimelineManagerActionTiny::Picture TimelineManagerActionTiny::takePhoto() const {
  Picture large = GetCaptureImage();
  if (!large) return nullptr;
  Picture photo = platform::Texture::makeTarget(large->width() / 2, large->height() / 2);
  platform::Material shrink("post/shrink");
  // Half a texel of the large picture in texture coordinates: at a width of 1000, 0.0005.
  shrink.set("reach", platform::Vec2(0.5f) / platform::Vec2(large->width(), large->height()));
  platform::Renderer::pass(*large, shrink, photo.get());
  return photo;
}

void TimelineManagerActionTiny::readLines() {
  auto* lines = _d->track("Subtitle");
  if (!lines) return;
  m_subtitle.clear();
  for (auto* clip : lines->clips()) {
    auto* line = dynamic_cast<const SubtitlePlayableScriptAsset*>(clip);
    // A clip of another kind still takes a place, so line i stays with clip i.
    m_subtitle.push_back(line ? line->m_text : "");
  }
}

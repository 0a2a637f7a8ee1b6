/*
 * Shows the banner of the first group that has an event, and turns its fold arrow. A call to show
 * resets the banner to its unfolded state and starts loading the picture. OnClickBannerArrow flips
 * that state and sets a new target angle, which update approaches frame by frame.
 */
#include "game/training/chapters/select/event_banner.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::EventBanner)

namespace Vexa::Scenes::Training::ChapterSelect {

// Taps are only passed on to the callbacks; folding happens when OnClickBannerArrow is called.
void EventBanner::awake() {
  btnBanner->onClick().add({this, [this] { onClickBanner(); }});
  btnArrow->onClick().add({this, [this] { onClickArrow(); }});
}

void EventBanner::show(const std::vector<platform::Shared<::HttpRequest::Adv::SvAdvChapterGroup>>& groups) {
  auto event = std::ranges::find_if(groups, [](auto& group) { return group->event_id > 0; });
  bool hasBanner = event != groups.end() && !(*event)->event_banner.empty();
  // Kept even when the event has no picture, so eventID() can name an event while the banner is
  // hidden.
  bannerEventID = event != groups.end() ? (*event)->event_id : -1;
  node().setActive(hasBanner);
  if (!hasBanner) return;
  isBannerOpen = true;
  tgtArrowAngle = 180;
  arrow->setLocalEuler({0, 0, tgtArrowAngle});
  anim->setTrigger("stay");
  picture->setEnabled(false);
  Util::Loader::Manager::LoadTexture((*event)->event_banner + ".png", "ChapterSelect", picture);
}

void EventBanner::OnClickBannerArrow() {
  isBannerOpen = !isBannerOpen;
  anim->resetTriggers();
  anim->setTrigger(isBannerOpen ? "entry" : "out");
  tgtArrowAngle = isBannerOpen ? 180 : 0;
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0007);
}

// It turns to where it shall point.
void EventBanner::update() {
  constexpr float kDegreesPerSecond = 900;
  float now = arrow->localEuler().z, step = kDegreesPerSecond * platform::Clock::delta();
  // The clamp keeps the last step from overshooting. At 60 frames a second a step is 15 degrees,
  // so a half turn takes 12 frames.
  if (now != tgtArrowAngle) arrow->setLocalEuler({0, 0, now + std::clamp(tgtArrowAngle - now, -step, step)});
}

}  // namespace Vexa::Scenes::Training::ChapterSelect

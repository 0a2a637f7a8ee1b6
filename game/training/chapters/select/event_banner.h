#pragma once

#include "game/api/play/chapter_list.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The banner of a running event. Its arrow folds it away and out again.
class EventBanner final : public platform::Component {
 public:
  FIELDS(btnBanner, btnArrow, arrow, picture, anim)
  // Of the first group that belongs to an event; without one it is hidden.
  void show(const std::vector<platform::Shared<::HttpRequest::Adv::SvAdvChapterGroup>>& groups);
  int eventID() const { return bannerEventID; }

  void awake() override;
  void update() override;

  platform::Callback<> onClickBanner, onClickArrow;

  void OnClickBannerArrow();

 private:
  platform::Ref<platform::Button> btnBanner, btnArrow;
  platform::Ref<platform::Node> arrow;
  platform::Ref<platform::RawImage> picture;
  platform::Ref<platform::Animator> anim;
  int bannerEventID = -1;
  bool isBannerOpen = false;
  float tgtArrowAngle = 0;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect

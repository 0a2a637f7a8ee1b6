#pragma once

#include "game/api/play/event.h"
#include "game/rewards/event/special_effects.h"
#include "game/ui/buttons/button_view.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::EventTop::UI {

// What the player has reached in an event, and all the ways on from there.
class EventTopView final : public platform::Component {
 public:
  enum class Status { None, Opened, Aggre, Closed };
  struct Data {
    int eventId = 0;
    platform::Shared<::HttpRequest::Event::SvEventInfo> topInfo;
  };
  struct Content {
    FIELDS(bgImage, logoImage, termText, btnBase, rankBtnBase, rankNumText, rankPercentText, rewardBtnBase,
           ptText, nextRewardPtText, nextRewardText, nextRewardBase, specialEffectObj, specialEffectDetailBtn,
           goChapterBtnBase, eventPlayingObj, eventPlayingText, eventEnd)
    platform::Ref<platform::RawImage> bgImage, logoImage;
    platform::Ref<platform::Text> termText, rankNumText, rankPercentText, ptText, nextRewardPtText,
        nextRewardText, eventPlayingText;
    platform::Ref<platform::Node> btnBase, rankBtnBase, rewardBtnBase, nextRewardBase, specialEffectObj,
        goChapterBtnBase, eventPlayingObj, eventEnd;
    platform::Ref<platform::Button> specialEffectDetailBtn;
  };
  FIELDS(content, page, cast, note, coming)

  Data viewData;
  bool storyBadge = false;
  platform::Callback<> onClickChapter;

  void awake() override;
  void Setup();
  // Nothing is known of the event.
  void ShowMissing() { note->setActive(true); }

 private:
  void showReward();
  void showStatus();
  void OpenRanking(int tab);
  void OpenSpecialEffects();

  Content content;
  platform::Ref<platform::Node> page;  // all that tells of the event
  platform::Ref<platform::Node> cast;  // the idols of each event, by its id
  platform::Ref<platform::Node> note;
  platform::Ref<platform::Text> coming;  // once it is over: when the next one begins
  Status status = Status::None;
  platform::Ref<platform::Node> storyBadgeBase;
  platform::Ref<SpecialEffectDetailView> spDetail;
};

}  // namespace Vexa::Scenes::EventTop::UI

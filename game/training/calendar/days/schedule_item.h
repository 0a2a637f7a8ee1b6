#pragma once

#include <string>

#include "framework/ui/gradient.h"
#include "game/api/play/event_start.h"
#include "game/chara/vexa_gray.h"
#include "game/common/event_receiver.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/parts/tap_mask.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace HttpRequest::Adv {
struct SvAdvCalendarBlock;
}

namespace Vexa::Scenes::Training::Calendar {

// What can be done on a day of the calendar. A tap begins it, goes on with it, or tells about it.
class ScheduleItem final : public platform::Component {
 public:
  FIELDS(button, rootAnimator, passFrameObj, passArrowLObj, passArrowRObj, selectableEffectObj, nextIconObj,
         nextArrowObj, iconBgONObj, iconBgOFFObj, iconBgONGradient, iconBgOFFGradient, eventTypeIconImage,
         rootIconObj, checkmarkIconObj, lockIconObj, diamondIconObj, pairIconObj, pairIconRawImage, vexaGray,
         sprManager, eventInfoText, eventInfoSubText)
  using Block = platform::Shared<::HttpRequest::Adv::SvAdvCalendarBlock>;
  using Reply = std::shared_ptr<::HttpRequest::Adv::ChapterEventStartResponse>;

  static bool IsPassed(const ::HttpRequest::Adv::SvAdvCalendarBlock& block);
  // It can be begun or gone on with.
  static bool IsSelectable(const ::HttpRequest::Adv::SvAdvCalendarBlock& block);

  static platform::Ref<ScheduleItem> Create(const platform::Ref<platform::Node>& parent,
                                            const std::string& group);

  // `next` is the day that was lived through after this one, or none.
  void SetData(const Block& block, const Block& next);
  void SetLessonIcon(int id);
  void SetPairidolIcon(int id);
  void SetTapCallback(platform::Callback<> tapped);
  void enableLockIcon(bool locked) { lockIconObj->setActive(locked); }
  void setChapterID(int id) { chapterID = id; }
  const platform::Ref<platform::Button>& blockButton() const { return button; }
  // It was tapped, and leads to another screen.
  bool isBeginning() const { return nowConnecting; }

  void OnClickButton();
  // It can be chosen from now on.
  void StartRouteOpenAnimation(platform::Callback<> done);

  void awake() override;
  void destroy() override;

 private:
  // ---- block_tap.cpp: from the tap to the day

  template <class Request, class Take>
  void connect(std::shared_ptr<Request> request, Take take);
  void ConnectChapterEventStart(int chapter);
  void ConnectChapterEventInfo(int chapter);
  void stay();
  void DailiyInfo() const;
  void produceMembers(const Reply& reply, int chapter);
  void playStory(const Reply& reply);
  void enterStory(const Reply& reply);
  void leave(const char* scene) const;
  void StartRandomLessonAnimation(const Reply& reply);
  void TutorialCheckMemberProdece(platform::Callback<> done) const;
  void TutorialCheckDaily(const Reply& reply, platform::Callback<> done) const;

  Block blockData;
  int chapterID = -1;
  std::string groupName;
  bool nowConnecting = false;         // also while its day is being entered: no other tap counts
  platform::Ref<UI::MaskView> mask_;  // keeps taps away from the other days meanwhile
  platform::Ref<Vexa::Common::Animation::EventReceiver> eventRecv;

  platform::Ref<platform::Button> button;
  platform::Ref<platform::Animator> rootAnimator;
  platform::Ref<platform::Node> passFrameObj, passArrowLObj, passArrowRObj, selectableEffectObj, nextIconObj,
      nextArrowObj, iconBgONObj, iconBgOFFObj, rootIconObj, checkmarkIconObj, lockIconObj, diamondIconObj,
      pairIconObj;
  platform::Ref<QRVFW::uGUI::VerticalGradient> iconBgONGradient, iconBgOFFGradient;
  platform::Ref<platform::Image> eventTypeIconImage;
  platform::Ref<platform::RawImage> pairIconRawImage;
  platform::Ref<VexaGray> vexaGray;
  platform::Ref<Vexa::Common::UI::SpriteManager> sprManager;
  platform::Ref<platform::Text> eventInfoText, eventInfoSubText;
};

}  // namespace Vexa::Scenes::Training::Calendar

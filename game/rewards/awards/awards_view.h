/*
 * Declares the awards window and the single place that it repeats six times per page. The owner
 * stores the two server lists, then opens the window with StartEntryAnim; from then on the view
 * handles its pages and closing by itself. Camera blur lasts from that call until Dispose, which
 * closing and destruction both reach.
 */
#pragma once

#include <optional>

#include "game/api/player/home.h"
#include "game/idols/records.h"
#include "platform/animation/animator.h"
#include "platform/core/routine.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::AwardsReceived::UI {

using Award = ::HttpRequest::Chara::SvAward;
using Record = ::HttpRequest::Home::SvHomeRecode;

// One place in the case.
class AwardItemContent final : public platform::Component {
 public:
  struct Content {
    FIELDS(nodataText, baseImg, miniIconImg, awardDate, nameText, requirementText, rankIconImg,
           baseSpriteArray, miniMedalSpriteArray, medalSpriteArray)
    using Sprites = std::vector<std::shared_ptr<platform::Sprite>>;  // by the medal, from 0: none
    platform::Ref<platform::Text> nodataText, nameText, requirementText;
    platform::Ref<platform::Image> baseImg, miniIconImg, rankIconImg;
    platform::Ref<platform::Node> awardDate;
    // Indexed by a record's renk after clamping, so each needs four entries, 0 to 3.
    Sprites baseSpriteArray, miniMedalSpriteArray, medalSpriteArray;
  };
  FIELDS(content)

  // Without a record the place is empty.
  void Setup(const std::shared_ptr<Award>& award, const std::shared_ptr<Record>& record);
  void SetupNoData() { SetActiveContent(false); }

 private:
  void SetActiveContent(bool active);
  Content content;
};

// The case with the awards, six on a page.
class View final : public platform::Component {
 public:
  FIELDS(awardsReceivedAnim, itemSlideAnim, nullLeftUIAchievement, nullRightUIAchievement, uiAchievementItem,
         nullBtnMainWhite, nullLeftBtnArrow, uiLeftBtnArrow, nullRightBtnArrow, uiRightBtnArrow, titleText,
         goldMedalValue, silverMedalValue, copperMedalValue, pageValue, missingText)
  static constexpr int MAX_ITEM_COUNT = 6, MAX_ITEM_HALF = 3;
  // Follows the name of the idol, unit or player directly.
  static constexpr const char* Title = "の受賞履歴";

  // What the server has told; an award is shown by its record.
  void RecordArray(const ::HttpRequest::Records<Record>& list) { recordArray = list; }
  void AwardArray(const ::HttpRequest::Records<Award>& list) { awardArray = list; }
  // Opens it. `closed` is called once, when the player has closed it.
  void StartEntryAnim(platform::Callback<> closed, const Argument& arg);
  // Takes the blur back.
  void Dispose();

  void awake() override;
  // Covers a view that is removed without having been closed, which would otherwise leave the
  // camera blurred.
  void destroy() override { Dispose(); }

 private:
  // Setup stores matched pairs, so neither pointer is null in awardList.
  struct AwardData {
    std::shared_ptr<Record> record;
    std::shared_ptr<Award> award;
  };
  using NodeRef = platform::Ref<platform::Node>;
  using TextRef = platform::Ref<platform::Text>;

  void Setup(const Argument& arg);
  void SetMedalNum();
  void SetupTitle(const Argument& arg);
  void CreateItem();
  void showPage();
  void showArrows();
  void ChangePage(int num);
  void CloseAwardsReceived();
  platform::Routine entry();
  platform::Routine turn();

  // The first moves the whole window in and out, the second slides the pages.
  platform::Ref<platform::Animator> awardsReceivedAnim, itemSlideAnim;
  NodeRef nullLeftUIAchievement, nullRightUIAchievement, uiAchievementItem, nullBtnMainWhite,
      nullLeftBtnArrow, uiLeftBtnArrow, nullRightBtnArrow, uiRightBtnArrow;
  TextRef titleText, goldMedalValue, silverMedalValue, copperMedalValue, pageValue;
  TextRef missingText;  // there was no answer

  // No value means no answer came, which differs from an empty list.
  std::optional<::HttpRequest::Records<Record>> recordArray;
  std::optional<::HttpRequest::Records<Award>> awardArray;
  // Keeps the order of the server's award list; its size determines pageMax.
  std::vector<AwardData> awardList;
  std::vector<platform::Ref<AwardItemContent>> achievementItem;
  NodeRef LeftArrowBtn, RightArrowBtn;
  // Set while the window is open and emptied as closing begins, so it also guards against closing
  // twice.
  platform::Callback<> closed_func;
  // Pages count from 1, and pageMax stays at least 1 even without awards.
  int pageNum = 1, pageMax = 1;
  // blurs is true while this view holds the camera blur; isTurning is true from the first tap
  // until the old page has slid out.
  bool blurs = false, isTurning = false;
};

}  // namespace Vexa::Scenes::AwardsReceived::UI

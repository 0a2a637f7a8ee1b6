#pragma once

#include "game/api/play/event.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/window/base_window.h"

// The rows of the event's rankings.
namespace Vexa::Scenes::EventRanking::UI {

// What some places bring.
class RewardItemView final : public platform::Component {
 public:
  FIELDS(rankRangeText, rewardRangeText, borderPointText, rewardIconBase, btnBase, playerViewObj,
         playerRankText)
  using Reward = platform::Shared<::HttpRequest::Event::SvEventRankingRewardInfo>;
  static constexpr std::size_t REWARD_OBJ_MAX = 3;

  void awake() override;
  // `place` is the player's, 0 for none.
  void SetReward(const Reward& reward, int place);

 private:
  platform::Ref<platform::Text> rankRangeText, rewardRangeText, borderPointText, playerRankText;
  platform::Ref<platform::Node> rewardIconBase, btnBase;
  platform::Ref<platform::Node> playerViewObj;  // marks the row with the player's place
  std::vector<platform::Ref<platform::Node>> iconList;
  Reward viewData;
};

// Who has a place.
class UserInfoItemView final : public platform::Component {
 public:
  FIELDS(rankHighObj, rankIconImage, rankHighText, rankLowObj, rankLowText, pointText, commentText, nameText,
         levelText, userObj, userTag, rankSprites)
  void SetParameter(const ::HttpRequest::Event::SvEventRankingData& data);

 private:
  platform::Ref<platform::Node> rankHighObj, rankLowObj;
  platform::Ref<platform::Node> userObj, userTag;  // it's the player
  platform::Ref<platform::Image> rankIconImage;
  platform::Ref<platform::Text> rankHighText, rankLowText, pointText, commentText, nameText, levelText;
  std::vector<std::shared_ptr<platform::Sprite>> rankSprites;  // of the first places
};

// What the player gets for so many points.
class PtRewardItemView final : public platform::Component {
 public:
  FIELDS(itemIconRoot, cardIconRoot, pointTitleText, pointText, nameText, cardNameText, groupNameText,
         clearObj, grayScale)
  // `loopPt`: from where on those count that come again and again.
  void SetEntry(const ::HttpRequest::ItemShop::SvEventCatalogList& entry, int loopPt);

 private:
  void showCard(int id, bool isReached);
  void showItem(const platform::Shared<::HttpRequest::Util::SvPrize>& prize, bool isReached);

  platform::Ref<platform::Node> itemIconRoot, cardIconRoot;
  platform::Ref<platform::Node> clearObj, grayScale;  // a stamp on a grey board
  platform::Ref<platform::Text> pointTitleText, pointText, nameText, cardNameText, groupNameText;
  platform::Ref<Common::UI::CardImage::View> cardView;
  platform::Ref<Common::UI::Item::ItemIconView> itemView;
};

// All that some places bring.
class RewardDetailView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, listBase)
  static void Open(const ::HttpRequest::Event::SvEventRankingRewardInfo& reward);

 private:
  platform::Ref<platform::Node> listBase;
};

}  // namespace Vexa::Scenes::EventRanking::UI

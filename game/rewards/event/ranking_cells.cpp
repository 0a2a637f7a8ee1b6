/*
 * Fills the rows of the ranking lists and opens the window with all parts of a reward. Each of the
 * Set methods writes one record into a row and may be called again on the same row for another
 * record, so it has to undo what the last one left there. A reward row shows only the first parts
 * of a prize and keeps the record, from which its button opens the window with the rest.
 */
#include "game/rewards/event/ranking_cells.h"

#include "framework/http/define_game.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/item_info.h"
#include "game/ui/parts/amount.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::EventRanking::UI::RewardItemView)
KNOWN(Vexa::Scenes::EventRanking::UI::UserInfoItemView)
KNOWN(Vexa::Scenes::EventRanking::UI::PtRewardItemView)
KNOWN(Vexa::Scenes::EventRanking::UI::RewardDetailView)

namespace Vexa::Scenes::EventRanking::UI {

namespace Api = ::HttpRequest;
using Icon = Common::UI::Item::ItemIconView;
using platform::Shared;
using QRVFW::Server::GameDef;
using QRVFW::uGUI::Manager;

namespace {

// One by one what a prize consists of, at most so many.
std::vector<Shared<Api::Util::SvPrizeCore>> partsOf(const Shared<Api::Util::SvPrize>& prize,
                                                    std::size_t most) {
  if (!prize) return {};
  // A prize without a pack is itself the only part, whatever the limit. Of a pack of 5 with a
  // limit of 3, the first 3 are returned.
  if (prize->pack.empty()) return {prize};
  return {prize->pack.begin(),
          prize->pack.begin() + static_cast<std::ptrdiff_t>(std::min(most, prize->pack.size()))};
}

}  // namespace

// ---------------------------------------------------------------- places and what they bring

void RewardItemView::awake() {
  using Common::UI::CommonButton::ButtonManager;
  // Reads viewData at the press, so the button made once here opens whichever reward was set last.
  auto open = [this] {
    Util::Sound::Player::PlayOk();
    RewardDetailView::Open(*viewData);
  };
  ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "詳細", btnBase, {this, open})
      ->node()
      .rect()
      ->stretch();
}

void RewardItemView::SetReward(const Reward& reward, int place) {
  constexpr int kAll = 100;
  viewData = reward;
  std::string range = std::to_string(reward->border_max_rank) + "位～";
  // A row that reaches down to 100% has no last place. Places from 501 on read "501位～", while 101
  // to 500 at 10% reads "101位～500位".
  if (reward->border_min < kAll) range += std::to_string(reward->border_min_rank) + "位";
  rankRangeText->setText(range);
  rewardRangeText->setText("上位" + std::to_string(reward->border_min) + "%");
  borderPointText->setText(amount(reward->border_point) + "Pt");
  // Both ends belong to the range: 101 to 500 marks a player in place 101 or 500, but not in 501.
  // 0 is ruled out first, as it means no place.
  playerViewObj->setActive(place > 0 && reward->border_max_rank <= place && place <= reward->border_min_rank);
  playerRankText->setText(std::to_string(place) + "位");

  // The icons of the reward before have to go first, or they would pile up under rewardIconBase
  // each time the row is used again.
  for (auto& icon : iconList) icon->remove();
  iconList.clear();
  for (auto& part : partsOf(reward->prize, REWARD_OBJ_MAX)) {
    auto icon = Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = rewardIconBase});
    icon->SetPrize(part, false);
    iconList.push_back(&icon->node());
  }
}

void RewardDetailView::Open(const Api::Event::SvEventRankingRewardInfo& reward) {
  auto window = CreateBase<RewardDetailView>("報酬詳細",
                                             "Prefabs/Scenes/Event/Ranking/UI/ui_marathon_reward_window", {});
  window->SetButtonDelegate(0, {window.get(), [] { Util::Sound::Player::PlayCancel(); }}, true);
  // -1 turns into the greatest std::size_t, so the limit is the size of the pack and nothing is
  // cut off.
  for (auto& part : partsOf(reward.prize, -1)) {
    auto row = Common::UI::ListCell::ItemInfoView::Create(window->listBase);
    row->Init();
    row->SetupPrize(part);
  }
  window->OpenWindow();
}

// ---------------------------------------------------------------- players

void UserInfoItemView::SetParameter(const Api::Event::SvEventRankingData& data) {
  // Anything below 1 counts as place 1, which keeps the index from falling below 0. With 3
  // sprites, places 1 to 3 take sprites 0 to 2 and the high layout; place 4 takes the low one.
  auto place = static_cast<std::size_t>(std::max(data.ra, 1));
  bool isHigh = place <= rankSprites.size();
  rankHighObj->setActive(isHigh);
  rankLowObj->setActive(!isHigh);
  if (isHigh) rankIconImage->setSprite(rankSprites[place - 1]);
  (isHigh ? rankHighText : rankLowText)->setText(std::to_string(place) + "位");
  userObj->setActive(data.is_p);
  userTag->setActive(data.is_p);
  nameText->setText(data.name);
  levelText->setText("Lv " + std::to_string(data.lv));
  pointText->setText(amount(data.po) + "Pt");
  commentText->setText(data.pro);
}

// ---------------------------------------------------------------- points and what they bring

void PtRewardItemView::SetEntry(const Api::ItemShop::SvEventCatalogList& entry, int loopPt) {
  // An entry that loops is never done, however many points there are. Of the others, one that
  // costs 100 is reached with 100 points and not with 99.
  bool isReached = !entry.is_loop && entry.user_cost_num >= entry.cost_item_num;
  bool isCard = entry.get_prize && entry.get_prize->type == GameDef::PRIZE_TYPE_CARD;
  itemIconRoot->setActive(!isCard);
  cardIconRoot->setActive(isCard);
  // Only one of the branches below writes names, and neither runs without a prize. Uncleared, a
  // row used again would keep the name from its last entry.
  for (auto& text : {nameText, cardNameText, groupNameText}) text->setText("");
  if (isCard)
    showCard(entry.get_prize->id, isReached);
  else if (entry.get_prize)
    showItem(entry.get_prize, isReached);

  // For a loop the title tells from where it counts and the text below tells the step: with loopPt
  // 900 and a cost of 200, "900Pt以上" and "200Ptごと".
  pointTitleText->setText(entry.is_loop ? amount(loopPt) + "Pt以上" : "イベントPt");
  pointText->setText(amount(entry.cost_item_num) + (entry.is_loop ? "Ptごと" : ""));
  clearObj->setActive(isReached);
  grayScale->setActive(isReached);
}

void PtRewardItemView::showCard(int id, bool isReached) {
  auto card = CardData::create(id);
  if (!card) return;
  // Made for the first card and kept for those that follow. The mask is therefore set for open
  // entries, too, or that of a reached one would stay.
  if (!cardView) {
    cardView = Manager::Create<Common::UI::CardImage::View>(Common::UI::CardImage::View::SMALL,
                                                            {.root = cardIconRoot});
  }
  cardView->SetCardData(card);
  cardView->SetMask(isReached, "");
  cardNameText->setText(card->base_data->name);
  if (auto group = Context::data().basedata()->GetCharaGroupBase(card->base_data->group_id))
    groupNameText->setText(group->name);
}

void PtRewardItemView::showItem(const Shared<Api::Util::SvPrize>& prize, bool isReached) {
  // Kept for later entries like cardView, so the fill has to be set both ways here as well.
  if (!itemView) {
    itemView = Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = itemIconRoot});
  }
  itemView->SetPrize(prize, false);
  itemView->OnSetHaveNum(prize->num);
  itemView->OnSetActiveFill(isReached);
  nameText->setText(PrizeData(prize).name());
}

}  // namespace Vexa::Scenes::EventRanking::UI

/*
 * Fills the cells around the ranking table and the window that lists what a prize contains. The
 * three cell types are prepared with Init and then given data through SetData, which may happen
 * again for the same cell. They keep what a later click needs: a unit cell hands its current unit
 * to the owner's callback, and a reward row opens the detail window for its prize. The row's icons
 * and the window's list both unfold packs through the same helper.
 */
#include "game/rewards/ranking/table/table_cells.h"

#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/training/common/server_values.h"
#include "game/ui/items/item_info.h"
#include "game/ui/parts/amount.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::Ranking::Table::UI::IdolRankingUnitItemView)
KNOWN(Vexa::Scenes::Ranking::Table::UI::IdolRankingRankItemView)
KNOWN(Vexa::Scenes::Ranking::Table::UI::IdolRankingRewardItemView)
KNOWN(Vexa::Scenes::Ranking::Table::UI::IdolRankingRewardDetailView)

namespace Vexa::Scenes::Ranking::Table::UI {

using platform::format;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

namespace {

void showIcon(const platform::Ref<platform::RawImage>& image, const std::string& icon) {
  // Switched off first, so an empty name leaves the image hidden instead of showing the texture of
  // earlier data.
  image->setEnabled(false);
  if (icon.empty()) return;
  Util::Loader::Manager::LoadTexture(icon + ".png", "Ranking.Table", image);
}

// A prize, or all that are in a pack.
template <class F>
void each(const std::shared_ptr<::HttpRequest::Util::SvPrize>& prize, F&& show) {
  // A null prize shows nothing. A pack is replaced by its contents and isn't shown itself: a pack
  // of A, null and B calls `show` twice.
  if (!prize) return;
  if (prize->pack.empty()) return show(prize);
  for (auto& one : prize->pack)
    if (one) show(one);
}

}  // namespace

// ---------------------------------------------------------------- one of the player's units

void IdolRankingUnitItemView::Init(platform::Callback<const UnitRef&> action) {
  onClick = std::move(action);
  // Each call adds a listener, so Init belongs once to a cell; after a second call, one click
  // would run OnButton twice.
  button->onClick().add({this, [this] { OnButton(); }});
}

void IdolRankingUnitItemView::OnButton() {
  Sound::PlayOk();
  // Passes the unit of the latest SetData; before that it is null.
  onClick(viewData);
}

void IdolRankingUnitItemView::SetData(const UnitRef& unit) {
  // Kept for unitId() and for the click. The unit must not be null, as it is dereferenced below.
  viewData = unit;
  auto base = Context::data().basedata()->GetCharaUnitBase(unit->id());
  unitNmaeText->setText(base ? base->name : "");
  if (base && base->color) line->setColor(SvParam2Obj::GetColor(*base->color));
  // A unit without points counts as not entered, so both its rank and its points become dashes,
  // even if `rank` holds a number.
  const std::string kNone = "----";
  rankText->setText(format("{0}位", unit->isEntry() ? std::to_string(unit->rank) : kNone));
  pointText->setText(format("{0}pt", unit->isEntry() ? amount(unit->pt()) : kNone));
  showIcon(iconImage, unit->icon);
  gradeText->node().setActive(false);
  roomIdText->node().setActive(false);
}

// ---------------------------------------------------------------- a unit in the table

void IdolRankingRankItemView::Init(const platform::Ref<SpriteManager>& sprites) {
  // The names end in 01 to 04. This has to run before SetData, which would otherwise set null
  // sprites.
  for (std::size_t i = 0; i < sprList.size(); ++i)
    sprList[i] = sprites->GetSprite(format("ui_idolranking_rankicon_0{0}", i + 1));
}

std::string IdolRankingRankItemView::GetName(const TableData::Unit& unit) {
  auto base = Context::data().basedata()->GetCharaUnitBase(unit.id());
  return base ? base->name : "";
}

void IdolRankingRankItemView::SetData(const TableData::Unit& unit, bool isSelect) {
  // Ranks 1 to 3 have their own icon and all lower places share the fourth: rank 7 is clamped to 4
  // and takes index 3. The clamp also keeps a rank of 0 inside the array.
  rankIconImage->setSprite(sprList[std::clamp(unit.rank, 1, 4) - 1]);
  rankText->setText(std::to_string(unit.rank));
  nameText->setText(GetName(unit));
  LevelText->setText(std::to_string(unit.level()));
  pointText->setText(amount(unit.pt()));
  showIcon(iconImage, unit.icon);
  playerViewObj->setActive(isSelect);
}

// ---------------------------------------------------------------- what there is for a place

void IdolRankingRewardItemView::Init() {
  using Common::UI::CommonButton::ButtonManager;
  // The button can be made before there is data, because OnDetailButton reads `viewData` only when
  // clicked.
  auto made = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "詳細", btnBase,
                                          {this, [this] { OnDetailButton(); }});
  made->node().rect()->stretch();
  btn = made->button();
}

void IdolRankingRewardItemView::SetData(const RewardData& data) {
  using QRVFW::Server::GameDef;
  viewData = data;
  // The reward must not be null here, though its prize may be.
  auto& reward = *data.reward;
  rankRangeText->setText(format("{0}位　以内", reward.max));
  borderPointText->setText(format("{0}pt", amount(data.borderPt)));
  // The icons of earlier data have to go first, or they would pile up in a cell that is filled
  // again.
  ClearIcon();
  each(reward.prize, [this](auto& prize) { CreateIcon(prize); });
  playerViewObj->setActive(data.isSelect);
  playerFrameObj->setActive(data.isSelect);
  playerRankText->setText(format("{0}位", data.pRank));
  // Three states turn the clear mark on; any other turns it off again.
  clearViewObj->setActive(reward.state == GameDef::MISSION_STATE_CLEARED ||
                          reward.state == GameDef::MISSION_STATE_COMPLETE ||
                          reward.state == GameDef::MISSION_STATE_HIDDEN);
}

void IdolRankingRewardItemView::CreateIcon(const Prize& prize) {
  using Icon = Common::UI::Item::InactiveItemIconView;
  auto icon = Manager::Create<Icon>(Icon::ITEMICON_PATH, {.root = rewardIconBase});
  icon->SetPrize(prize, false);
  // Remembered so that ClearIcon can find and remove it later.
  iconList.push_back(icon);
}

void IdolRankingRewardItemView::ClearIcon() {
  // Both steps are needed: clearing the list alone would leave the icons in the scene.
  for (auto& icon : iconList) icon->node().remove();
  iconList.clear();
}

void IdolRankingRewardItemView::OnDetailButton() {
  Sound::PlayOk();
  // Needs a reward, so SetData has to come before the first click.
  IdolRankingRewardDetailView::Open(viewData.reward->prize);
}

// ---------------------------------------------------------------- a prize, with all that is in it

platform::Ref<IdolRankingRewardDetailView> IdolRankingRewardDetailView::Open(const Prize& prize) {
  auto window = CreateBase<IdolRankingRewardDetailView>(
      "報酬詳細", "Prefabs/Scenes/Ranking/Table/UI/ui_idol_ranking_reward_window");
  // If the window can't be made, the caller gets an empty reference and has to check for it.
  if (!window) return {};
  // Filled before it opens, so the rows are there when it appears.
  window->Setup(prize);
  window->OpenWindow();
  return window;
}

void IdolRankingRewardDetailView::Setup(const Prize& prize) {
  SetButton(0, "閉じる", BUTTON_COLOR::White, {this, [] { Sound::PlayCancel(); }}, true);
  // A null prize gives a window with its close button and no rows.
  each(prize, [this](auto& one) { CreateItem(one); });
}

void IdolRankingRewardDetailView::CreateItem(const std::shared_ptr<::HttpRequest::Util::SvPrizeCore>& prize) {
  // Rows are only ever added, never cleared, so Setup suits a newly made window and not one
  // already filled.
  auto row = Manager::Create<Common::UI::ListCell::ItemInfoView>(
      "Prefabs/Scenes/Ranking/Table/UI/ui_cell_idol_ranking_item_info_item", {.root = listBase});
  row->Init();
  row->SetupPrize(prize);
}

}  // namespace Vexa::Scenes::Ranking::Table::UI

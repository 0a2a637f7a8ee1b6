/*
 * Tells the player in two windows, one after the other, what doubled photos have brought. The
 * first has a picture for each gold payment, with the points that belong to it; Setup pairs the
 * two and addPhoto fills rows of five. Closing it leads to OpenItemGetDialog, which adds up the
 * bloom items and shows them in a second window. The caller's `close` travels along this path and
 * is called early where a window has nothing to show.
 */
#include "game/ui/cards/duplicate_bonus.h"

#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/ui/text_manager.h"
#include "game/common/sound.h"
#include "game/ui/items/check_window.h"
#include "game/ui/parts/amount.h"

KNOWN(Vexa::Scenes::LimitBreak::UI::View)

namespace Vexa::Scenes::LimitBreak::UI {

using platform::Callback;
using platform::Node;
using platform::Ref;
using QRVFW::Server::AddCauseDef;
using QRVFW::Server::GameDef;
using QRVFW::Server::ItemDef;
using Maker = QRVFW::uGUI::Manager;

namespace {

constexpr const char* kTitle = "フォト重複ボーナス";
constexpr auto kLayer = QRVFW::uGUI::Layer::UI;
constexpr std::size_t kInRow = 5;

// What was paid for a photo that the player had already. `cause_a` names it.
bool isPaid(const PrizeData& prize, int item) {
  return prize.type() == GameDef::PRIZE_TYPE_ITEM && prize.id() == item &&
         prize.cause() == AddCauseDef::LIMITBREAK_RESOURCE;
}

}  // namespace

bool View::IsLimitBreak(const PrizeData& prize) { return isPaid(prize, ItemDef::GOLD); }

// Gold alone decides whether there is a window. Both early returns call `close` themselves, as it
// has not been handed to Setup yet.
Ref<View> View::OpenLimitBreakDialog(const Prizes& prizeList, Callback<> close) {
  if (std::ranges::none_of(prizeList, [](auto& prize) { return IsLimitBreak(*prize); }))
    return close(), nullptr;
  auto window = CreateBase<View>(kTitle, "Prefabs/UI/Common/ui_limit_break_window", {});
  if (!window) return close(), nullptr;
  window->Setup(prizeList, std::move(close));
  window->SetButton(0, "OK", BUTTON_COLOR::Blue,
                    {window.get(),
                     [window] {
                       Util::Sound::Player::PlayOk();
                       window->DestroyPhoto();
                     }},
                    true);
  window->OpenWindow();
  return window;
}

void View::Setup(const Prizes& prizeList, Callback<> close) {
  // The same photo may have come twice, so each payment is used once.
  std::vector<const PrizeData*> points;
  for (auto& prize : prizeList)
    if (isPaid(*prize, ItemDef::CARD_MERGE_POINT)) points.push_back(prize.get());
  for (auto& prize : prizeList) {
    auto card = IsLimitBreak(*prize) ? CardData::getByBaseId(prize->cause_a()) : nullptr;
    if (!card) continue;
    // Payments are paired by photo and in order: with gold 100 and 200 and points 10 and 20 for
    // one photo, the first picture gets 100 and 10, the second 200 and 20. Gold without points
    // left shows 0 points, which hides that line.
    auto paid = std::ranges::find(points, prize->cause_a(), &PrizeData::cause_a);
    addPhoto(card, prize->num(), paid == points.end() ? 0 : (*paid)->num());
    if (paid != points.end()) points.erase(paid);
  }
  // The list is captured by value, because the window closes long after this call and the caller's
  // list may be gone by then.
  SetCloseWindowDelegate(Callback<>::always([prizeList, close] { OpenItemGetDialog(prizeList, close); }));
}

void View::addPhoto(const CardData::Ref& card, int coins, int points) {
  // The pictures made so far give the next cell: the sixth finds 5 of them, gets place 0 and
  // starts a new row, and the seventh goes to "null_01" of that row.
  std::size_t place = m_vs.size() % kInRow;
  if (place == 0)
    setList.push_back(Maker::Create("Prefabs/UI/Common/ui_photo_list_5_null_item",
                                    {.root = SetPhotoFive->content(), .layer = kLayer}));
  auto cell = Maker::Create(PhotoBase, {.root = setList.back()->find("null_0" + std::to_string(place))});
  auto write = [&](const char* path, const char* icon, int number) {
    auto line = cell->find(path);
    line->setActive(number > 0);
    QRVFW::uGUI::TextManager::SetTextRaw(line->find("txt_value")->component<QRVFW::uGUI::TextWithIcon>(),
                                         "[cus icon=" + std::string(icon) + "] " + amount(number));
  };
  write("root_base/root_value/root_coin", "ui_icon_txt_coin01", coins);
  write("root_base/root_value/root_point", "ui_icon_txt_powerup", points);

  auto picture = Maker::Create<Common::UI::CardImage::View>(
      Common::UI::CardImage::View::SMALL, {.root = cell->find("null_card_s_ui"), .layer = kLayer});
  picture->SetCardData(card, -1);
  // A card without player data counts as 0. With limitbreak_old 1, limit_break 2 and a maximum of
  // 4, the mark gets 2, not at the maximum, just grown.
  int times = card->data ? card->data->limit_break : 0;
  picture->SetLimitBreakMark(times, times >= card->limitbreak_max, card->limitbreak_old < times);
  picture->disableNormalLimitBreak();
  m_vs.push_back(picture);
}

// Both lists are emptied together, since addPhoto takes the cell from the size of one and the row
// from the end of the other.
void View::DestroyPhoto() {
  for (auto& picture : m_vs) picture->node().remove();
  for (auto& row : setList) row->remove();
  m_vs.clear();
  setList.clear();
}

void View::OpenItemGetDialog(const Prizes& list, Callback<> close) {
  // Starts as a copy of the first matching prize, so that adding the others leaves the caller's
  // prizes as they are; amounts 1, 2 and 1 become one prize of 4.
  std::shared_ptr<PrizeData::SvPrizeCore> all;
  for (auto& prize : list) {
    if (!isPaid(*prize, ItemDef::EVOLUTION_ITEM_CMN_R5)) continue;
    if (all)
      all->num += prize->num();
    else
      all = std::make_shared<PrizeData::SvPrizeCore>(*prize->sv_data);
  }
  if (!all) return close();
  Common::UI::Item::View::Create(
      kTitle, std::make_shared<PrizeData>(all),
      "思い出フォトを複数枚入手したため、\n内容に応じた 開花素材（大）を獲得しました。\n"
      "※アイテムBOXに送られました。",
      std::move(close), true, true);
}

}  // namespace Vexa::Scenes::LimitBreak::UI

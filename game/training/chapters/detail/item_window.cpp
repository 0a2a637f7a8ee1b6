/*
 * Fills a window with two tabs: prizes for the clear ranks, and items found on the way. The Create
 * that takes a chapter id gathers five lists from the master data and hands them to the other one.
 * Setup then makes the tabs, fills both pages once and shows the rank page, so a later tap on a
 * tab only switches pages. The lists are addressed through PRIZE_LIST, so they must be gathered in
 * its order: S, A, B, C, Drop.
 */
#include "game/training/chapters/detail/item_window.h"

#include <set>

#include "framework/http/define_game.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/items/item_icon.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::ItemWindow::View)

namespace Vexa::Scenes::Training::ChapterSelect::ItemWindow {

using platform::Callback;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

platform::Ref<View> View::Create(const std::string& title, const Border& mgm_border, const Lists& listPrize,
                                 Callback<> closed) {
  auto window = CreateBase<View>(
      title, "Prefabs/Scenes/Training/ChapterSelect/UI/ui_chapter_select_acquisition_window", {});
  if (!window) return {};
  // Comes before OpenWindow, so that the window opens with its pages already filled.
  window->Setup(mgm_border, listPrize);
  window->SetCloseWindowDelegate(std::move(closed));
  window->open_window_se(0);
  window->OpenWindow();
  return window;
}

platform::Ref<View> View::Create(int chapterId, const Border& mgm_border, Callback<> closed) {
  Lists lists;
  // A chapter that the master data doesn't know leaves five empty lists. The window is still made,
  // with a text on both pages instead of prizes.
  if (auto chapter = Context::data().basedata()->GetChapterData(chapterId))
    lists = {chapter->s_prize, chapter->a_prize, chapter->b_prize, chapter->c_prize, chapter->drop_prize};
  Sound::PlayOk();
  return Create("獲得できるアイテム", mgm_border, lists, std::move(closed));
}

void View::Setup(const Border& mgm_border, const Lists& listPrize) {
  addTab(TAB_SELECT::Rank, "クリアランク報酬");
  addTab(TAB_SELECT::Drop, "獲得アイテム");
  // Of the border only its presence counts here: it picks the text for a chapter without rank
  // prizes.
  SetRankItem(mgm_border != nullptr, listPrize);
  SetDropItem(listPrize[Drop]);
  tabToggle[0]->isPlaySe = false;
  tabToggle[0]->isOn(true);
  // Sets the page directly, so that the start doesn't depend on isOn(true) running the tab's
  // callback.
  SetTab(TAB_SELECT::Rank);
  SetButton(0, "閉じる", BUTTON_COLOR::White, Callback<>::always(Sound::PlayCancel), true);
}

// ---------------------------------------------------------------- pages

void View::addTab(TAB_SELECT tab, const std::string& label) {
  // The callback finds its tab through this index, because the Tab doesn't exist yet while its
  // callback is made. Taken before push_back, the size is the new tab's place: 0 for the first, 1
  // for the second.
  auto place = tabToggle.size();
  tabToggle.push_back(std::make_unique<Tab>(
      Tab::Content{platform::Templates::get("Prefabs/UI/Common/ui_btn_tab_horizontal"), tabBase},
      Callback<>(this, [this, tab, place] {
        // A tab that has just been turned off must not bring its own page back.
        if (tabToggle[place]->isOn()) SetTab(tab);
      })));
  tabToggle.back()->text(label);
}

void View::SetTab(TAB_SELECT tab) {
  rankPage->setActive(tab == TAB_SELECT::Rank);
  dropPage->setActive(tab == TAB_SELECT::Drop);
}

void View::SetRankItem(bool hasMiniGame, const Lists& listPrize) {
  static constexpr const char* kRanks[] = {"S", "A", "B", "C"};
  // Stops before list 4, so only S, A, B and C count. A chapter with nothing but drops gets the
  // text.
  bool hasPrizes =
      std::any_of(listPrize.begin(), listPrize.begin() + Drop, [](auto& list) { return !list.empty(); });
  rankNote->setActive(hasPrizes);
  rankNone->node().setActive(!hasPrizes);
  if (!hasPrizes)
    return rankNone->setText(hasMiniGame ? "このチャプターにはクリアランク報酬がありません。"
                                         : "このチャプターにはアイドル活動がありません。");
  // Once one rank has a prize all four get a row: if only S gives something, A, B and C still
  // stand there without icons.
  for (int rank = S; rank < Drop; ++rank) {
    auto row = Manager::Create("Prefabs/Scenes/Training/ChapterSelect/UI/ui_cell_item_clear_rank_item",
                               {.root = rankRows});
    if (!row) return;
    row->find("anim_root/rank_image")
        ->component<platform::Image>()
        ->setSprite(sprManager->GetSprite(std::string("ui_icon_rank_") + kRanks[rank]));
    SetPrize(listPrize[rank], row->find("anim_root/null_ui_itemicon_m_item"), true);
  }
}

void View::SetDropItem(const Prizes& prizes) {
  constexpr std::size_t kInRow = 6;
  auto sorted = SortDrops(prizes);
  dropNone->setText(sorted.empty() ? "このチャプターでは、育成中に獲得できるアイテムがありません。" : "");
  // Fourteen things make rows of 6, 6 and 2: at i = 12 the span is cut to 14 - 12 = 2.
  for (std::size_t i = 0; i < sorted.size(); i += kInRow) {
    auto row = Manager::Create("Prefabs/Scenes/Training/ChapterSelect/UI/ui_cell_item_drop_items",
                               {.root = dropRows});
    if (!row) return;
    SetPrize(std::span(sorted).subspan(i, std::min(kInRow, sorted.size() - i)),
             row->find("null_ui_itemicon_m_item"), false);
  }
}

// ---------------------------------------------------------------- prizes

std::vector<Prize> View::SortDrops(const Prizes& prizes) {
  std::vector<Prize> sorted;
  std::set<std::pair<int, int>> seen;
  // Type and id together tell things apart, as two types may use the same id. The first entry
  // wins; the num of a later one is not added, and the drop page shows no numbers.
  for (auto& prize : prizes)
    if (prize && seen.emplace(prize->type, prize->id).second) sorted.push_back(prize);

  auto master = Context::data().basedata();
  // What comes first is the smallest.
  auto key = [&](const Prize& prize) {
    using Def = QRVFW::Server::GameDef;
    int kind = prize->type == Def::PRIZE_TYPE_CP     ? 0
               : prize->type == Def::PRIZE_TYPE_ITEM ? 1
               : prize->type == Def::PRIZE_TYPE_CARD ? 2
                                                     : 3;
    auto card = kind == 2 ? master->GetCardBase(prize->id) : nullptr;
    // Tuples compare from the left, and the minus puts high rarity first: a card of rarity 5 with
    // id 30 gives (2, -5, 30) and comes before (2, -3, 10). Other kinds have 0 in the middle and
    // go by id.
    return std::tuple(kind, card ? -card->rarity : 0, prize->id);
  };
  // Stable, since things of kind 3 can differ in type but share an id; such a tie keeps the order
  // of the list.
  std::ranges::stable_sort(sorted, {}, key);
  return sorted;
}

void View::SetPrize(std::span<const Prize> prizes, const platform::Ref<platform::Node>& parent,
                    bool isNumDisp) {
  using Icon = ::Vexa::Common::UI::Item::ItemIconView;
  for (auto& prize : prizes) {
    // Null entries can still come from the rank lists; SortDrops has already left out those of the
    // drop page.
    if (!prize) continue;
    auto icon = Manager::Create<Icon>(Icon::TAPPABLE_PATH, {.root = parent});
    if (!icon) return;
    icon->OnSetLoadAssetTexture(PrizeData(prize).icon_p());
    icon->OnSetActiveHaveNum(isNumDisp, prize->num);
    icon->OnSetActiveBottomHaveNum(false, 0, 0, false);
    icon->AddItemDetailed(prize, isNumDisp);
  }
}

}  // namespace Vexa::Scenes::Training::ChapterSelect::ItemWindow

/*
 * Lets the player pick a sort key and filters for photos, and turns a list of cards into the
 * result. The choice and the result are static, so they outlive the window, while the buttons
 * belong to the tab that is open. CreatePhotoSortWindow resets the choice and opens the first tab;
 * taps change selectSortNo or filterState and then repaint the marks. Only the OK button calls
 * apply, which filters first and sorts after that. Keys and filters are plain numbers that equal
 * the position of their button, so the order of the names and groups must match the enum and
 * kGroups.
 */
#include "game/ui/sort/sort_window.h"

#include "framework/ui/manager.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"

KNOWN(Vexa::Common::UI::Sort::CellSortButtonContent)
KNOWN(Vexa::Common::UI::Sort::View)

namespace Vexa::Common::UI::Sort {

using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Text;
using Maker = QRVFW::uGUI::Manager;

namespace {

constexpr int kRowLength = 4;

// The position in this list is the key, so the order has to follow PhotoBtnSort: five names, the
// parameters from ParamSing on, and IdolID last.
std::vector<std::string> sortNames() {
  std::vector<std::string> names = {"レアリティ", "レベル", "エピソード\nランク", "入手日", "限界突破回数"};
  for (std::string name : IdolParameters::kNames) names.push_back("パラメータ\n" + name);
  names.push_back("アイドルID");
  return names;
}

// A card must pass one chosen filter of each group. The first of a group passes all.
struct Group {
  const char* name;
  // The group's part of filterState. The parts follow each other without gaps, 0 to 6, 7 to 12 and
  // so on up to 36, and together they make up kFilters. A new filter shifts the start of the
  // groups after it.
  int first, count;
  // Whether the card passes the group's filter of that number, from 1.
  bool (*passes)(const CardData& card, int filter);
  std::string (*label)(int filter);
};

// Only the first two attributes count. A card with the attributes 2 and 5 passes both filter 2 and
// filter 5.
bool standsFor(const CardData& card, int param) {
  auto& attr = card.base_data->attr;
  return (!attr.empty() && attr[0] == param) || (attr.size() > 1 && attr[1] == param);
}
// A photo of several idols is one of each of them.
bool isOfIdol(const CardData& card, int idol) {
  auto idols = card.chara_list();
  return std::ranges::find(idols, idol) != idols.end();
}
// An idol without master data belongs to no unit.
bool isOfUnit(const CardData& card, int unit) {
  return std::ranges::any_of(card.chara_list(), [unit](int id) {
    auto idol = Context::data().basedata()->GetCharaBase(id);
    return idol && idol->unit_id == unit;
  });
}
// Filter 1 wants bloomed cards, filter 2 the others. A card without a server record counts as not
// bloomed.
bool hasBloom(const CardData& card, int filter) { return (card.data && card.data->evo > 0) == (filter == 1); }

std::string unitName(int unit) {
  auto base = Context::data().basedata()->GetCharaUnitBase(unit);
  return base ? base->name : "";
}
std::string idolName(int idol) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  return base ? base->name : "";
}

const Group kGroups[] = {
    {"パラメータ", 0, 7, standsFor, IdolParameters::name},
    {"ユニット", 7, 6, isOfUnit, unitName},
    {"開花", 13, 3, hasBloom, [](int filter) { return std::string(filter == 1 ? "開花後" : "開花前"); }},
    {"キャラクター", 16, 19, isOfIdol, idolName},
    {"特効", 35, 2, [](const CardData& card, int) { return card.hasEventBonus(); },
     [](int) { return std::string("特効あり"); }},
};

// What a card lacks counts as 0, so cards without a server record or without parameters sort
// together at the low end.
int valueOf(const CardData& card, int key) {
  switch (key) {
    case View::Rarity: return card.base_data->rarity;
    case View::Level: return card.data ? card.data->lv : 0;
    case View::EpRank: return card.episode_rank();
    case View::LimitNum: return card.data ? card.data->limit_break : 0;
    case View::IdolID: return card.base_data->group_id;
  }
  // Entry 0 of param is skipped: ParamSing, key 5, reads entry 1 and ParamBody, key 6, reads entry
  // 2.
  auto param = static_cast<std::size_t>(key - View::ParamSing + 1);
  return param < card.param.size() ? card.param[param] : 0;
}

}  // namespace

// ---------------------------------------------------------------- lists

View::Cards& View::ExecuteSort(Cards& cards, int key) {
  // If no key was chosen before either, it is still -1 and the next line returns the cards as they
  // are.
  if (key == NO_SELECT) key = selectSortNo;
  if (key < Rarity || key > IdolID || key == GetDate) return cards;
  std::ranges::stable_sort(cards, [key](auto& a, auto& b) {
    int first = valueOf(*a, key), second = valueOf(*b, key);
    // Any mode other than ASCENDING sorts downwards. Both comparisons are strict, so equal cards
    // keep their order in either direction and one result isn't simply the other reversed.
    return sortMode == ASCENDING ? first < second : first > second;
  });
  return cards;
}

View::Cards View::ExecuteFilter(const Cards& cards) {
  auto passes = [](const CardData& card, const Group& group) {
    // The first flag lets everything through. Without it one matching filter is enough, and a
    // group with no flag set rejects the card.
    if (filterState[group.first]) return true;
    for (int i = 1; i < group.count; ++i)
      if (filterState[group.first + i] && group.passes(card, i)) return true;
    return false;
  };
  Cards found;
  for (auto& card : cards)
    if (std::ranges::all_of(kGroups, [&](auto& group) { return passes(*card, group); }))
      found.push_back(card);
  return found;
}

// Keeps one entry for each card, null for a card without a record, so both lists have the same
// positions.
View::SvCards View::ChangeSvData(const Cards& cards) {
  SvCards records;
  for (auto& card : cards) records.push_back(card->data);
  return records;
}

void View::apply(const Cards& cards) {
  sortedData = ExecuteFilter(cards);
  // Has to be copied before the next line, because ExecuteSort reorders sortedData in place.
  filteredSvData = ChangeSvData(*sortedData);
  sortedSvData = ChangeSvData(ExecuteSort(*sortedData));
}

// ---------------------------------------------------------------- the window

void View::CreatePhotoSortWindow(int mode, Cards cards, Callback<> closed) {
  sortMode = mode;
  // The old choice is gone as soon as the window opens, even if it is cancelled later. The old
  // result stays until apply runs.
  reset();
  auto window = CreateBase<View>("ソート・フィルター", "Prefabs/UI/Sort/ui_sort_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  View* self = window.get();
  self->BaseWindowView()->SetButtonType(BaseWindow::View::BUTTON_TYPE::Type2);
  self->SetButton(0, "キャンセル", BUTTON_COLOR::Red, {self, [self] { self->CloseWindow(); }}, false);
  self->SetButton(1, "OK",
                  {self,
                   [self, cards = std::move(cards)] {
                     // The result must be in place before the window closes, because the closed
                     // callback reads it. That callback runs after a cancel too.
                     apply(cards);
                     self->CloseWindow();
                   }},
                  false);
  self->SetCloseWindowDelegate(std::move(closed));
  self->setupTabs();
  self->OpenWindow();
}

void View::reset() {
  selectSortNo = NO_SELECT;
  filterState.fill(false);
  for (auto& group : kGroups) filterState[group.first] = true;
}

void View::setupTabs() {
  void (View::* const show[])() = {&View::SetPhotoSortButton, &View::SetPhotoFilterButton};
  for (std::size_t i = 0; i < tabBtn.size(); ++i) {
    tabBtn[i]->setGroup(tabBtnRoot->component<platform::ToggleGroup>());
    tabBtn[i]->onValueChanged().add({this, [this, show = show[i]](bool on) {
                                       if (on) (this->*show)();
                                     }});
  }
  // Has to come after the listeners are added: switching the first tab on is what fills the
  // window.
  tabBtn[0]->setOn(true);
}

void View::ContentClean() {
  // Goes through a copy of the children, since removing a row changes the list itself.
  for (auto& area : {setBtnLineCell, setBtnConditionCell})
    for (Node* row : std::vector(area->content()->children())) row->remove();
  // Numbering starts again from 0 for the buttons of the next tab.
  PhotoBtn.clear();
}

void View::SetPhotoSortButton() {
  ContentClean();
  setBtnLineCell->node().setActive(true);
  setBtnConditionCell->node().setActive(false);
  addButtons(setBtnLineCell->content(), sortNames(), &View::PushSortButtonExec);
  // The key is kept outside the buttons, so the mark returns after a visit to the other tab.
  mark([](int key) { return key == selectSortNo; });
}

void View::SetPhotoFilterButton() {
  ContentClean();
  setBtnLineCell->node().setActive(false);
  setBtnConditionCell->node().setActive(true);
  // Goes through the groups in their order, so that the button numbers meet the indexes of
  // filterState.
  for (auto& group : kGroups) {
    auto cell = Maker::Create(groupTemplate, {.root = setBtnConditionCell->content(), .name = "Sort"});
    cell->find("ornament/cell_ornament/txt_desc")->component<Text>()->setText(group.name);
    std::vector<std::string> labels{"すべて"};
    for (int i = 1; i < group.count; ++i) labels.push_back(group.label(i));
    addButtons(cell, labels, &View::PushFilterButtonExec);
  }
  mark([](int filter) { return filterState[filter]; });
}

// Each group of buttons begins a row of its own.
void View::addButtons(const Ref<Node>& parent, const std::vector<std::string>& labels,
                      void (View::*tapped)(int)) {
  Ref<CellSortButtonContent> row;
  for (std::size_t i = 0; i < labels.size(); ++i) {
    // Seven labels make a row of four and one of three.
    if (i % kRowLength == 0)
      row = Maker::Create<CellSortButtonContent>(rowTemplate, {.root = parent, .name = "Sort"});
    auto button = row->SetCellSortButtonContent(labels[i]);
    // The size before the button is added is its own number. The first button of the second group
    // gets 7, just as its group says.
    button->onClick().add(
        {this, [this, tapped, value = static_cast<int>(PhotoBtn.size())] { (this->*tapped)(value); }});
    PhotoBtn.push_back(button);
  }
}

template <class IsChosen>
void View::mark(IsChosen isChosen) {
  for (std::size_t i = 0; i < PhotoBtn.size(); ++i)
    PhotoBtn[i]->node().find("disabled_02")->setActive(isChosen(static_cast<int>(i)));
}

// A second tap takes the choice back.
void View::PushSortButtonExec(int key) {
  selectSortNo = key == selectSortNo ? NO_SELECT : key;
  mark([](int each) { return each == selectSortNo; });
}

void View::PushFilterButtonExec(int filter) {
  filterState[filter] = !filterState[filter];
  // Finds the first group that ends behind the filter. For 14 the ends 7 and 13 are too low and 16
  // fits, so it is the third group.
  auto& group =
      *std::ranges::find_if(kGroups, [filter](auto& each) { return filter < each.first + each.count; });
  // The first filter and the others exclude each other. Taking back the last flag of a group
  // doesn't bring the first one back, so no card passes until something is chosen again.
  if (filter == group.first)
    std::fill_n(&filterState[group.first + 1], group.count - 1, false);
  else
    filterState[group.first] = false;
  mark([](int each) { return filterState[each]; });
}

// ---------------------------------------------------------------- a row

Ref<platform::Button> CellSortButtonContent::SetCellSortButtonContent(const std::string& label) {
  auto made = Maker::Create("Prefabs/UI/Common/ui_btn_m_sort", {.root = setBtnTransform});
  bool twoLines = label.find('\n') != std::string::npos;
  // Both faces need the label, since mark only shows or hides the chosen one.
  for (const char* face : {"null_txt", "disabled_02/null_txt_02"}) {
    auto texts = made->find(face);
    texts->find("txt_01")->setActive(!twoLines);
    texts->find("txt_02")->setActive(twoLines);
    texts->find(twoLines ? "txt_02" : "txt_01")->component<Text>()->setText(label);
  }
  made->setActive(true);
  return made->componentBelow<platform::Button>(true);
}

}  // namespace Vexa::Common::UI::Sort

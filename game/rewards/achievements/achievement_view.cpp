/*
 * Shows achievements in three tabs, the first two split further by a chosen idol or unit. The open
 * tab and the group remembered for it decide which rows are visible. Opening a tab, choosing a
 * group and receiving a changed list all end in showGroup, which makes missing rows, hides the
 * others and refreshes the note, the prize button and the host. Chosen groups and the scroll
 * position of the choices are kept in the preferences, so awake must have built tabs and choices
 * before any of this runs.
 */
#include "game/rewards/achievements/achievement_view.h"

#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_codes.h"
#include "game/idols/records.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/rect.h"
#include "platform/files/preferences.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::Achievement::UI::View)

namespace Vexa::Scenes::Achievement::UI {

using platform::Preferences;
using QRVFW::Server::GameDef;
using QRVFW::uGUI::Manager;
using Sounds = Util::Sound::Player;

namespace {

// One entry per tab. Null preference keys mark a tab that has no groups to choose from.
struct Kind {
  const char *name, *title;
  int first, last;                // its groups
  const char *selected, *scroll;  // preferences: the group, and where the choice of groups stands
};
// Splits the group numbers: unit 3 is group 103, and below 100 are the idols. 100 itself is
// neither.
constexpr int kUnitNumber = 100;
// The index here is also the index into tabs, lists, CellRecordListItem and selected_, and
// GetTabNo adds it to Argument::Idol, so the order must stay the same in all of them.
constexpr Kind kKinds[] = {{"アイドル", "アイドル実績", 1, IdolCodes::kCount, kSelectChara, kCharaScroll},
                           {"ユニット", "ユニット実績", 101, 105, kSelectUnit, kUnitScroll},
                           {"プロデュース", "プロデュース実績", 0, 0, nullptr, nullptr}};

bool has(const Kind& kind, int group) { return group >= kind.first && group <= kind.last; }

bool isCleared(const Record& record) { return record->state == GameDef::MISSION_STATE_CLEARED; }

// Changes in other fields, such as the text, do not count as a new list in SetRecordList.
bool looksLike(const Record& one, const Record& other) {
  return one->id == other->id && one->state == other->state && one->val == other->val;
}

}  // namespace

void View::awake() {
  createButtons();
  createChoices();
  for (int i = 0; i < TAB_CNT; ++i) {
    tabs[i] = std::make_unique<Tab>(commonTab, platform::Callback<>(this, [this, i] {
                                      // The callback ignores a tab that is being switched off, so
                                      // one change of tab opens one tab.
                                      if (tabs[i]->isOn()) openTab(i);
                                    }));
    tabs[i]->text(kKinds[i].name);
  }
}

void View::createButtons() {
  using Common::UI::CommonButton::ButtonManager;
  auto create = [](ButtonManager::Type type, const char* label, const platform::Ref<platform::Node>& place,
                   platform::Callback<> act) {
    auto button = ButtonManager::CreateButton(type, label, place, std::move(act));
    button->node().rect()->stretch();
    return button->button();
  };
  create(ButtonManager::Type::BlueM, "プロフィールへ", setBtnProfileRect,
         {this, [this] { onClickProfile(); }});
  allbtn = create(ButtonManager::Type::BlueLL, "すべて受け取る", setBtnAllGet,
                  {this, [this] { onClickAllRecieve(); }});
}

void View::createChoices() {
  auto master = Context::data().basedata();
  // The producer's range is 0 to 0, which would give one pass; the test for 0 skips it. Groups
  // that the master data does not know get no choice.
  for (const Kind& kind : kKinds)
    for (int group = kind.first; group != 0 && group <= kind.last; ++group) {
      auto idol = group < kUnitNumber ? master->GetCharaBase(group) : nullptr;
      auto unit = group > kUnitNumber ? master->GetCharaUnitBase(group - kUnitNumber) : nullptr;
      if (!idol && !unit) continue;
      auto cell = Manager::Create<CellRecordCharaContent>(CellcharaListItem,
                                                          {.root = setAchieveCharaRect->content()});
      auto button = idol ? cell->SetChara(*idol) : cell->SetUnit(*unit);
      button->onClick().add({this, [this, group] { select(group); }});
      choices[group] = cell;
    }
}

// ---------------------------------------------------------------- what is open

int View::GetTabNo() const { return selectTabNo + Argument::Idol; }

void View::SetOpeningTab(int openTab) {
  // Numbers outside the tabs open the nearest one. A tab that is already on returns early, as its
  // group is showing already.
  auto& tab = tabs[std::clamp(openTab - Argument::Idol, 0, TAB_CNT - 1)];
  if (tab->isOn()) return;
  tab->isPlaySe = false;
  tab->isOn(true);
}

void View::openTab(int index) {
  selectTabNo = index;
  const Kind& kind = kKinds[index];
  // A stored group may lie outside the range: 999 in the unit tab becomes 105, and with nothing
  // stored it is 101.
  if (kind.selected)
    selected_[index] = std::clamp(Preferences::read(kind.selected, kind.first), kind.first, kind.last);
  for (int i = 0; i < TAB_CNT; ++i) lists[i]->node().setActive(i == index);
  textAchieveChara->setText(kind.title);
  obiBase->setActive(kind.selected != nullptr);
  // Idols and units share one scroll content, so the choices of the other kind are hidden here.
  // For the producer no choice matches.
  for (auto& [group, cell] : choices) cell->node().setActive(has(kind, group));
  if (kind.scroll) {
    // The layout comes first because a normalized position is relative to the height of the
    // visible choices. Remaining momentum would move the list away from the restored place.
    rebuildLayout(*setAchieveCharaRect->content());
    setAchieveCharaRect->stopMovement();
    setAchieveCharaRect->setNormalizedPosition(1, Preferences::read(kind.scroll, 1.f));
  }
  showGroup();
}

// Reached from the choice cells, which are active just in the two tabs with preference keys, so
// the keys are not null here. Scrolling is saved at this moment, not while it happens.
void View::select(int group) {
  const Kind& kind = kKinds[selectTabNo];
  Sounds::Play(Sound::SE::SE_00_0001);
  selected_[selectTabNo] = group;
  Preferences::write(kind.selected, group);
  Preferences::write(kind.scroll, setAchieveCharaRect->normalizedPosition().y);
  showGroup();
}

void View::showHost() {
  int group = GetCharaNo();
  auto idol = selectTabNo == 0 ? Context::data().basedata()->GetCharaBase(group) : nullptr;
  host->node().setActive(idol != nullptr);
  if (idol) host->show(idol->alias);
  // The emblem's file name keeps the offset: group 103 loads img_logo_group_103.png. Group 0 hides
  // both host and emblem.
  bool isUnit = group > kUnitNumber;
  emblem->node().setActive(isUnit);
  if (isUnit)
    Util::Loader::Manager::LoadTexture("img_logo_group_" + std::to_string(group) + ".png", "Achievement",
                                       emblem);
}

// ---------------------------------------------------------------- its rows

void View::SetBadges(const Badges& reply) {
  tabs[0]->SetBadge(reply.is_chara_badge);
  tabs[1]->SetBadge(reply.is_unit_badge);
  tabs[2]->SetBadge(reply.is_produce_badge);
  for (auto& [group, cell] : choices) {
    // The unit list is searched for the number with its offset, such as 103, not for the bare unit
    // id.
    auto& list = group > kUnitNumber ? reply.badge_unit_list : reply.badge_chara_list;
    cell->SetBadge(std::ranges::find(list, group) != list.end());
  }
}

void View::SetRecordList(const Records& records, const std::vector<int>& received) {
  bool isSame = received.empty() && std::ranges::equal(records, recordList, looksLike);
  // The exchange stands first so that it runs on every call. It lets the first list through even
  // when it is empty and equals the initial one; otherwise the note for an empty group would not
  // appear.
  if (std::exchange(isFilled, true) && isSame) return;
  for (auto& cell : contents)
    if (cell) cell->node().remove();
  recordList = records;
  // Runs parallel to recordList: the same index means the same record, and a null entry is a row
  // not made yet.
  contents.assign(records.size(), {});
  showGroup();
  // Stamps go on after showGroup has made the rows. A received record of a group that is not open
  // has no row here and gets no stamp.
  for (std::size_t i = 0; i < contents.size(); ++i)
    if (contents[i] && std::ranges::find(received, recordList[i]->id) != received.end()) contents[i]->Stamp();
  if (!received.empty() && host->node().active()) host->living()->setExpression("laugh");
}

// Rows are made when their group is seen for the first time.
void View::showGroup() {
  int tab = GetTabNo(), group = GetCharaNo();
  bool hasAny = false, hasPrize = false;
  for (std::size_t i = 0; i < contents.size(); ++i) {
    auto& record = recordList[i];
    // The producer's rows are chosen by tab alone. Records of a tab number that matches none of
    // the three stay hidden.
    bool isShown = record->tab == tab && (tab == Argument::Producer || record->chara == group);
    if (isShown && !contents[i]) contents[i] = createCell(record);
    if (contents[i]) contents[i]->node().setActive(isShown);
    hasAny |= isShown;
    hasPrize |= isShown && isCleared(record);
  }
  noteText->node().setActive(isFilled && !hasAny);
  allbtn->setInteractable(hasPrize);
  for (auto& [number, cell] : choices) cell->SetCharaUnitCell(number == group);
  showHost();

  auto& list = lists[selectTabNo];
  rebuildLayout(*list->content());
  list->stopMovement();
  list->setNormalizedPosition(1, 1);
}

// Takes prefab and parent from the open tab, which fits because showGroup makes rows for that tab
// alone.
platform::Ref<CellRecordItemContent> View::createCell(const Record& record) {
  auto cell = Manager::Create<CellRecordItemContent>(CellRecordListItem[selectTabNo],
                                                     {.root = lists[selectTabNo]->content()});
  if (auto button = cell->SetRecordParameter(record))
    button->onClick().add({this, [this, record] {
                             Sounds::PlayOk();
                             (isCleared(record) ? onClickRecieve : onClickDitail)(record);
                           }});
  return cell;
}

}  // namespace Vexa::Scenes::Achievement::UI

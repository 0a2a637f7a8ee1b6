/*
 * Builds one row of idols for each unit and keeps logo, room, lamps and marks in step with the
 * page scroller. On the idols' screen Init comes first, then Setup, whose server reply leads to
 * build; Clear undoes it. For the decks SetDeckEditCharaList starts a routine that makes the rows
 * over several frames. Both ways fill _chara_id_list through Use, and the idols' indices count
 * along that list.
 */
#include "game/idols/unit_page.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/api/player/idol_info.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/idols/records.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "platform/animation/tween.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::CellCharacterItem)
KNOWN(Vexa::Scenes::IdolInfo::UI::Deckedititem)
KNOWN(Vexa::Scenes::IdolInfo::UI::UnitInfoView)

namespace Vexa::Scenes::IdolInfo::UI {

using HeadTitle = Common::UI::HeadTitle::Manager;
using Maker = QRVFW::uGUI::Manager;
using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

namespace {

// An index outside the list hides them all.
void showOnly(const std::vector<platform::Ref<platform::Node>>& all, int shown) {
  for (int i = 0; i < static_cast<int>(all.size()); ++i) all[i]->setActive(i == shown);
}

}  // namespace

void CellCharacterItem::setColor(int slot) {
  showOnly(line_color, slot);
  showOnly(guide_color, slot);
}

void CellCharacterItem::lightUp(int place) {
  // The lamps wait for the page to turn, then follow one another: place 2 starts after 0.25 + 2 *
  // 0.03 = 0.31 seconds and is fully lit at 0.46.
  constexpr float kTurning = 0.25f, kApart = 0.03f;
  lights->setAlpha(0);
  // Ends a run that is still going from an earlier turn, which would otherwise set the same alpha.
  platform::Tween::stop(node());
  platform::Tween::value(&node(), 0, 1,
                         {.seconds = 0.15f, .delay = kTurning + kApart * static_cast<float>(place)},
                         {this, [this](float light) { lights->setAlpha(light); }});
}

// ---------------------------------------------------------------- the pages

void UnitInfoView::awake() {
  // The arrows move the scroller and nothing else; update notices the new page number and does the
  // rest, just as for a finger.
  auto turn = [this](const platform::Ref<platform::Button>& arrow, bool next) {
    arrow->onClick().add({this, [this, next] {
                            Sound::Play(Vexa::Sound::SE::SE_00_0007);
                            next ? _page_scroll->PageNext() : _page_scroll->PagePrev();
                          }});
  };
  turn(arrowL, false);
  turn(arrowR, true);
}

platform::Ref<platform::Node> UnitInfoView::addRow() {
  auto row = Maker::Create(rowTemplate, {.root = ui_character_scroll});
  row->setActive(true);
  return charaObjList.emplace_back(row);
}

// Once all rows are there.
void UnitInfoView::showPages(int page) {
  // The new rows need their places before the scroller is reset and jumps to one of them.
  platform::rebuildLayout(*ui_character_scroll);
  _page_scroll->Reset();
  _page_scroll->SetPage(page);
  _page_scroll->Jump();
  // Sets _page at once, so that update doesn't take the opening page for a turn and fade it in.
  SetPage(page);
}

void UnitInfoView::SetPage(int page) {
  _page = page;
  auto& logos = viewData->logoList;
  // The list may be shorter than the page number, or hold null for this unit; the image is then
  // switched off.
  auto logo = page < static_cast<int>(logos.size()) ? logos[page] : nullptr;
  ui_unit_logo->setEnabled(logo != nullptr);
  ui_unit_logo->setTexture(logo);
  showOnly(ui_unit_line, page);
  showMarks();
  // The page can be set before its row exists; the lamps have nothing to light then.
  if (page >= static_cast<int>(charaObjList.size())) return;
  for (int place = 0; auto& idol : charaObjList[page]->componentsBelow<CellCharacterItem>())
    idol->lightUp(place++);
}

void UnitInfoView::update() {
  // A filled _chara_id_list also means that Use has set viewData, which is needed below.
  if (_chara_id_list.empty() || _page_scroll->PageMax() == 0 || _page_scroll->PageNum() == _page) return;
  int before = _page;
  SetPage(_page_scroll->PageNum());
  // Remembered in the shared data, so that the player finds the same page when he comes back.
  viewData->selectPage = _page;
  fadeFrom(before);
}

// While a page slides in, its room appears over that of the last one.
void UnitInfoView::fadeFrom(int page) {
  auto& room = ui_unit_line.at(_page);
  auto group = room->component<platform::CanvasGroup>();
  // Without a group to fade, the plain switch that SetPage made stands.
  if (!group) return;
  // SetPage has just hidden the old room; it is shown again beneath the new one, which becomes the
  // last sibling to be drawn over it.
  ui_unit_line.at(page)->setActive(true);
  room->setSiblingIndex(static_cast<int>(ui_unit_line.size()) - 1);
  platform::Tween::stop(*room);
  // The end reads _page then, not now: if the player has turned on meanwhile, the room of the
  // newer page is the one that stays.
  platform::Tween::value(room, 0, 1,
                         {.seconds = 0.25f, .onEnd = {this, [this] { showOnly(ui_unit_line, _page); }}},
                         {group.get(), [group](float alpha) { group->setAlpha(alpha); }});
}

// ---------------------------------------------------------------- the idols' screen

void UnitInfoView::Init(platform::Callback<SubState> onChange) {
  UISubView::Init(std::move(onChange));
  rootObj->setActive(false);
  ui_unit_logo->setEnabled(false);
  showOnly(ui_unit_line, 0);
  addButtons();
}

void UnitInfoView::addButtons() {
  using Common::UI::CommonButton::ButtonManager;
  // `open` gets the page at the time of the tap, so the same three buttons serve all units.
  auto add = [this](int place, const char* label, void (*open)(int page)) {
    auto button = ButtonManager::CreateButton(ButtonManager::Type::BlueM, label, btnBase.at(place),
                                              {this, [this, open] {
                                                 Sound::PlayOk();
                                                 open(_page);
                                               }});
    button->node().rect()->stretch();
  };
  // Pages count from 0 and units from 1: page 0 opens unit 1.
  add(0, "実績", [](int page) { Achievement::OpenUnit(page + 1); });
  add(1, "受賞履歴", [](int page) {
    using AwardsReceived::Argument;
    Manager::AddScene("AwardsReceived", std::make_shared<Argument>(Argument{Argument::Type::Unit, page + 1}));
  });
  // Page 2 asks for "unit_003".
  add(2, "ストーリー",
      [](int page) { Manager::ChangeScene("EpisodeChapter", "unit_00" + std::to_string(page + 1)); });
}

// Idols without base data are left out here by the same test as in addIdol and buildDecks, so that
// the list has one entry for each cell.
void UnitInfoView::Use(Data data) {
  viewData = std::move(data);
  _chara_id_list.clear();
  for (auto& unit : viewData->unitList)
    for (int id : unit.chara_id)
      if (Context::data().basedata()->GetCharaBase(id)) _chara_id_list.push_back(id);
}

void UnitInfoView::Setup(Data data) {
  Use(std::move(data));
  constexpr int kHelp = 15;
  rootObj->setActive(true);
  HeadTitle::Create({.title = titleTextKey.header,
                     .info = titleTextKey.description,
                     .back = {this,
                              [this] {
                                Sound::PlayCancel();
                                onBack();
                              }},
                     .help_id = kHelp});
  HeadTitle::Start();
  // The rows are made when the answer comes, not before, and also when the request fails: then
  // they just carry no marks.
  Connection::Http::Request(::HttpRequest::Chara::CharaUnitListRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Clear may have closed the page in the meantime, or an earlier
                               // answer may have built the rows already.
                               if (!rootObj->active() || !charaObjList.empty()) return;
                               // Comes before the marks, since markIdol looks for cells that must
                               // exist.
                               build();
                               if (!reply) return;
                               for (auto& news : reply->chara_badge_list) markIdol(news->chara_id);
                               // Unit numbers become pages: unit 1 is page 0.
                               for (auto& news : reply->recode_badge_list)
                                 newRecords_.insert(news->unit_id - 1);
                               for (auto& news : reply->story_badge_list)
                                 newStories_.insert(news->unit_id - 1);
                               // SetPage showed the marks during build, while these sets were
                               // still empty.
                               showMarks();
                               Common::UI::Footer::Manager::SetFootStatus(reply->foot);
                             }});
}

void UnitInfoView::Clear() {
  // A picture that arrives later finds the queue empty and asks for no other.
  portraits.clear();
  for (auto* pages : {&newIdols_, &newRecords_, &newStories_}) pages->clear();
  // The list is emptied before the rows go; an empty one also tells the next answer in Setup that
  // it has to build.
  for (auto& row : std::exchange(charaObjList, {})) row->remove();
  _page_scroll->Clear();
  rootObj->setActive(false);
  HeadTitle::Dispose();
}

void UnitInfoView::build() {
  for (auto& unit : viewData->unitList) {
    auto row = addRow();
    for (int id : unit.chara_id) addIdol(row, id, unit);
  }
  // A negative page opens the first one.
  showPages(std::max(viewData->selectPage, 0));
  loadPortrait();
}

void UnitInfoView::addIdol(const platform::Ref<Node>& row, int id, const GroupCharaList& unit) {
  auto idol = Context::data().basedata()->GetCharaBase(id);
  if (!idol) return;
  constexpr std::size_t kMost = 5;
  // The fewer idols, the wider the cells: five leave 0 free and take cellTemplate, four leave 1
  // and take widerCells[0]. Where no wider cell exists the last one is used, and more than five
  // count as five, so that the unsigned difference can't wrap.
  std::size_t free = kMost - std::min(unit.chara_id.size(), kMost);
  auto cell = Maker::Create<CellCharacterItem>(
      free == 0 ? cellTemplate : widerCells.at(std::min(free, widerCells.size()) - 1), {.root = row});
  cell->node().setActive(true);
  cell->setName(idol->name);
  cell->setColor(unit.color_index);
  portraits.push_back({cell->getImage(), "img_chara_" + idol->alias + "_l_00_0.png"});
  // Her index over all units, as OnClickChara expects it, not her place in the row.
  int index = static_cast<int>(std::ranges::find(_chara_id_list, id) - _chara_id_list.begin());
  cell->component<platform::Button>()->onClick().add({this, [this, index] {
                                                        Sound::PlayOk();
                                                        OnClickChara(index);
                                                      }});
}

// She has something new.
void UnitInfoView::markIdol(int id) {
  auto place = std::ranges::find(_chara_id_list, id) - _chara_id_list.begin();
  newIdols_.insert(GetSelectPage(static_cast<int>(place)));
  // Counts down through the cells in list order. With rows of five, place 7 passes the first row
  // and reaches 0 at the third cell of the second; below 0 it matches no more.
  for (auto& row : charaObjList)
    for (auto& cell : row->componentsBelow<CellCharacterItem>())
      if (place-- == 0) Common::UI::Footer::View::SetIconBadge(cell->node().find("mark"), true, 0);
}

// What is new on this page shows at the buttons; what waits on others at their dots, and at the arrow that
// leads there sooner.
void UnitInfoView::showMarks() {
  // Uses the sets as they are and switches marks off as well as on, so it can be called after
  // every change of page or news.
  auto mark = [](const platform::Ref<Node>& place, bool isNew) {
    Common::UI::Footer::View::SetIconBadge(place, isNew, 0);
  };
  int count = static_cast<int>(pageMarks.size());
  bool isNear[] = {false, false};  // to the left, to the right
  for (int page = 0; page < count; ++page) {
    bool isNew = newIdols_.contains(page) || newRecords_.contains(page) || newStories_.contains(page);
    bool isElsewhere = isNew && page != _page;
    mark(pageMarks[page], isElsewhere);
    // Steps to the right around the ring, up to half of it, belong to the right arrow. Of five
    // pages, seen from page 0, page 2 is 2 steps away and lights the right; page 3 is 3 away and
    // lights the left. With an even count the page just opposite goes to the right.
    if (isElsewhere) isNear[(page - _page + count) % count <= count / 2] = true;
  }
  for (std::size_t side = 0; side < arrowMarks.size(); ++side) mark(arrowMarks[side], isNear[side]);
  mark(recordMark, newRecords_.contains(_page));
  mark(storyMark, newStories_.contains(_page));
}

// One after the other, in the order in which they stand. One that can't be had is left out.
void UnitInfoView::loadPortrait() {
  if (portraits.empty()) return;
  // Copies, because the entry is popped before the next one is loaded.
  auto [image, name] = portraits.front();
  auto next = [this, image = image] {
    // An answer counts if its image is still first in the queue; one from before the queue was
    // emptied or refilled must not pop another's entry.
    if (portraits.empty() || portraits.front().image != image) return;
    portraits.pop_front();
    loadPortrait();
  };
  // Success and failure go on alike, so one missing picture doesn't hold up the rest.
  Util::Loader::Manager::LoadTexture(name, {}, image, {this, [next](const auto&) { next(); }}, {this, next});
}

// ---------------------------------------------------------------- who is chosen

void UnitInfoView::OnClickChara(int index) {
  // An index outside the list keeps the former choice, but her page is opened all the same.
  if (index >= 0 && index < static_cast<int>(_chara_id_list.size()))
    viewData->selectChara = _chara_id_list[index];
  // Stops the loading of further portraits, as the player leaves this page.
  portraits.clear();
  ChangeSubScene(SubState::IdolInfo);
}

void UnitInfoView::step(int way) {
  int count = static_cast<int>(_chara_id_list.size());
  if (count == 0) return;
  Sound::Play(Vexa::Sound::SE::SE_00_0007);
  auto chosen = std::ranges::find(_chara_id_list, viewData->selectChara);
  int index = static_cast<int>(chosen - _chara_id_list.begin());
  if (index == count && way > 0) index = -1;  // nobody was chosen: the first one is next
  // Adding count keeps the sum from going negative: of ten, one step back from 0 is (0 - 1 + 10) %
  // 10 = 9. With nobody chosen, a step back from the end gives the last one.
  index = (index + way + count) % count;
  // Moves the unit page along, so that it shows her unit on the way back.
  _page_scroll->SetPage(viewData->selectPage = GetSelectPage(index));
  OnClickChara(index);
}

// Adds up the sizes of the units until the index falls within one: with units of 5, 5 and 3, index
// 7 lies between 5 and 10, which is page 1. An index beyond them all gives page 0.
int UnitInfoView::GetSelectPage(int index) const {
  int first = 0;
  for (std::size_t page = 0; page < viewData->unitList.size(); ++page) {
    int count = static_cast<int>(viewData->unitList[page].chara_id.size());
    if (index >= first && index < first + count) return static_cast<int>(page);
    first += count;
  }
  return 0;
}

int UnitInfoView::GetSelectCharaID() const {
  // Before Use there is no data yet, which also counts as nobody.
  return viewData && viewData->selectChara ? viewData->selectChara : -1;
}

void UnitInfoView::ClearSelectChara() {
  if (viewData) viewData->selectChara = 0;
}

// ---------------------------------------------------------------- the decks

void UnitInfoView::SetupDeckEdit(platform::Callback<> done, const Logos& logos, const Groups& groups) {
  onDeckeditSetup = std::move(done);
  // Data of its own, so that the choices shared with the idols' screen stay untouched.
  viewData = std::make_shared<ViewData>();
  viewData->logoList = logos;
  Connection::Http::Request(::HttpRequest::Chara::CharaUnitListRequest::Create(),
                            {this, [this, groups](auto& reply, int, auto&) {
                               // The decks are built with or without a reply; it matters for the
                               // footer alone.
                               SetDeckEditCharaList(groups);
                               if (reply) Common::UI::Footer::Manager::SetFootStatus(reply->foot);
                             }});
}

void UnitInfoView::SetDeckEditCharaList(const Groups& groups) {
  // Needed when the list is set directly, without SetupDeckEdit.
  if (!viewData) viewData = std::make_shared<ViewData>();
  viewData->unitList = groups;
  // Fills _chara_id_list from the new groups.
  Use(viewData);
  stopRoutines();  // of a list that isn't complete yet
  for (auto& row : std::exchange(charaObjList, {})) row->remove();
  startRoutine(buildDecks());
}

// Holds a reference into viewData->unitList from frame to frame, so whoever replaces that list
// must stop this routine before it resumes.
platform::Routine UnitInfoView::buildDecks() {
  DeckeditItemList.clear();
  auto master = Context::data().basedata();
  for (auto& group : viewData->unitList) {
    auto row = addRow();
    for (int id : group.chara_id) {
      auto idol = master->GetCharaBase(id);
      if (!idol) continue;
      auto item = Maker::Create<Deckedititem>(cellTemplate, {.root = row});
      item->node().setActive(true);
      item->baseInit(static_cast<int>(group.chara_id.size()));
      item->setIdol(idol);
      item->setPresetIdolName(true, idol->unit_id, idol->name);
      DeckeditItemList.push_back(item);
    }
    // Ends the work of this frame after each unit, even one whose idols were all skipped.
    co_yield platform::Wait{};
  }
  // The scroller is set up when the last row stands, and the callback comes last, so that it finds
  // the items complete and the page in place.
  showPages(viewData->selectPage);
  onDeckeditSetup();
}

}  // namespace Vexa::Scenes::IdolInfo::UI

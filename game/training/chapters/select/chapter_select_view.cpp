/*
 * Builds the page of the chapter select from the list of groups: the months of the chosen tab, the
 * tickets of the chosen month and the scenery behind them. SetChapterList filters the groups and
 * AddTitle picks the month; later ClickMonth swaps the month and rebuilds the tickets. The months
 * share their indices with selectChapterList, and itemList shares its own with chapter_element, so
 * each pair has to be filled and cleared together. While isPlayingOpenEffect is set, taps on the
 * arrows, the mask, the banner, the months and the ticket to the next month are dropped.
 */
#include "game/training/chapters/select/chapter_select_view.h"

#include "framework/core/time.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/training/calendar/talk_board.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/training/chapter_goal.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::View)

namespace Vexa::Scenes::Training::ChapterSelect {

namespace Strips = ::Vexa::Common::UI;
using platform::Callback;
using platform::Ref;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using TutorialFlags = Tutorial::Manager;

static constexpr int kMainChapters = 1;
static constexpr int kRankB = 3, kRankS = 5;

// ---------------------------------------------------------------- the frame of the screen

void View::bind(const Ref<platform::Button>& button, Callback<> View::* action) {
  // The member is read at the tap and not here, so a callback that is assigned after Setup still
  // counts.
  button->onClick().add({this, [this, action] {
                           if (!isPlayingOpenEffect) (this->*action)();
                         }});
}

void View::Setup() {
  bind(btnArrowL, &View::onClickArrowL);
  bind(btnArrowR, &View::onClickArrowR);
  bind(btnMask, &View::onClickMask);
  banner->onClickBanner = {this, [this] {
                             if (!isPlayingOpenEffect) onClickBanner();
                           }};
  banner->onClickArrow = {this, [this] {
                            if (!isPlayingOpenEffect) banner->OnClickBannerArrow();
                          }};
  months.scrollRect = monthScroll;
}

void View::setHeader(const MonthScenery::Background& bg_view, int chapterGroup) {
  // Indexed by tab; one outside 1 to 3 takes the blank entry instead of reading past the end.
  static constexpr const char* kTabs[] = {"", "メインチャプター", "イベントチャプター", "強化チャプター"};
  constexpr int kHelp = 11;
  Strips::HeadTitle::Manager::Create(
      {.title = "チャプター選択",
       .info = kTabs[chapterGroup >= 1 && chapterGroup <= 3 ? chapterGroup : 0],
       .back = {this, [this] { headerReturnAction(); }},
       .help_id = kHelp});
  Strips::HeadTitle::Manager::Start();
  Strips::Footer::Manager::Create(Strips::Footer::Manager::NowTab::None);
  Strips::Footer::Manager::Start();
  scenery.setBackground(bg_view);
}

void View::headerReturnAction() {
  Sound::PlayCancel();
  // Back to the event page only while that event still runs. An end_tm of 0 leads to the
  // categories even when the player came from there.
  int event = getEventID();
  if (fromEventPage && event > 0 && end_tm != 0 && QRVFW::Common::Time::Manager::clientTime() < end_tm)
    QRVFW::Scene::Manager::ChangeSceneNoReturn("EventTop", platform::Array<int>{event, 1, 0, 0});
  else
    QRVFW::Scene::Manager::ChangeSceneNoReturn("ChapterSelect.Category");
}

void View::destroy() {
  Strips::Header::Manager::Dispose();
  Strips::HeadTitle::Manager::Dispose();
  Strips::Footer::Manager::Dispose();
}

// ---------------------------------------------------------------- months

void View::SetChapterList(const Groups& groups) {
  chapterGroup = groups;
  selectChapterList.clear();
  for (auto& group : groups) {
    if (!group || group->tab != selectChapterGroup || group->chapter_list.empty()) continue;
    // A group whose first entry is missing or is_skip gets no month; AddTitle relies on that when
    // it reads chapter_list[0].
    if (auto& first = group->chapter_list[0]; first && !first->is_skip()) selectChapterList.push_back(group);
  }
  banner->show(selectChapterList);
  // The order matters: AddTitle sets selectMonthId, which AddChapter reads, and AddNext adds a
  // column to the count that AddChapter has set.
  AddTitle();
  AddChapter();
  AddNext();
  showScenery();
}

static bool isNew(const ChapterGroup& group) {
  return std::ranges::any_of(group.chapter_list,
                             [](auto& chapter) { return chapter && chapter->is_open && chapter->is_new; });
}

// One that was begun and never cleared is no longer new.
static bool isToDo(const ChapterGroup& group) {
  return std::ranges::any_of(group.chapter_list, [](auto& chapter) {
    return chapter && chapter->is_open && chapter->max_clear_rank < kRankB;
  });
}

void View::AddTitle() {
  monthRoot->setActive(true);
  months.Close();
  int fresh = -1, wanted = -1, toDo = -1;
  for (int i = 0; auto& group : selectChapterList) {
    addMonth(*group, i);
    // Months that aren't open are passed over in the choice, though month 0 remains the last
    // resort.
    if (group->chapter_list[0]->is_open) {
      if (fresh < 0 && isNew(*group)) fresh = i;
      if (toDo < 0 && isToDo(*group)) toDo = i;
      if (group->id == targetgroupID) wanted = i;
    }
    ++i;
  }
  for (auto& arrow : {btnArrowL, btnArrowR}) arrow->node().setActive(selectChapterList.size() > 1);
  int first = targetgroupID != -1 ? wanted : fresh >= 0 ? fresh : toDo;
  selectMonthId = monthArrowID = defaultMonthID = std::max(first, 0);
  if (selectChapterList.empty()) return;
  months.monthItemViewList[selectMonthId]->frameActive(true);
}

void View::addMonth(const ChapterGroup& group, int index) {
  // A missing entry fails the test, so a month with a gap in its list doesn't count as cleared.
  auto all = [&](auto is) {
    return std::ranges::all_of(group.chapter_list, [&](auto& chapter) { return chapter && is(*chapter); });
  };
  auto hasAllGoals = [](const Chapter& chapter) {
    return std::ranges::all_of(chapter.mission_info,
                               [](auto& goal) { return !goal || !goal->complete || goal->is_get; });
  };
  bool isCleared = all([](auto& chapter) { return chapter.max_clear_rank >= kRankB; });
  bool isComplete =
      all([&](auto& chapter) { return chapter.max_clear_rank >= kRankS && hasAllGoals(chapter); });
  auto month = MonthItemView::Create(monthList);
  month->Setup(group, index, isCleared, isComplete, isNew(group));
  month->onClickDecide = {this, [this](int id, bool isPlaySE) {
                            if (!isPlayingOpenEffect) ClickMonth(id, isPlaySE);
                          }};
  months.monthItemViewList.push_back(month);
}

int View::getMonth(const std::string& name) const {
  auto month = std::ranges::find(selectChapterList, name, [](auto& group) { return group->name; });
  // Without a match this is the number of months, an index that ClickMonth turns away.
  return static_cast<int>(month - selectChapterList.begin());
}

void View::ClickMonth(int id, bool isPlaySE) {
  if (id == selectMonthId || id < 0 || id >= static_cast<int>(selectChapterList.size())) return;
  // The old frame goes first, while selectMonthId still names it.
  months.monthItemViewList[selectMonthId]->frameActive(false);
  months.monthItemViewList[id]->frameActive(true);
  selectMonthId = monthArrowID = id;
  if (isRootSelectWindowOpen) RootSelectWindowClose();
  months.show(id);
  AddChapter();
  AddNext();
  if (isPlaySE) Sound::Play(Vexa::Sound::SE::SE_00_0001);
  showScenery();
}

void View::onClickArrow(int step) {
  int last = static_cast<int>(months.monthItemViewList.size()) - 1;
  if (last < 0) return;
  // At either end the month stays as it is, yet the sound still plays: with 6 months, a step of 1
  // from month 5 gives 5 again.
  monthArrowID = std::clamp(monthArrowID + step, 0, last);
  int month = monthArrowID;
  months.monthItemViewList[month]->ClickDecide(false);
  Sound::Play(Vexa::Sound::SE::SE_00_0007);
  months.show(month);
}

void View::showScenery() {
  if (selectChapterList.empty()) return;
  auto& month = *selectChapterList[selectMonthId];
  scenery.show(month.bg, TutorialFlags::IsTutorial() ? "bgm_01_0007" : month.bgm);
}

void View::setUpDefaultMonthID() {
  scenery.allow();
  // Returns at once if that month is already shown; then only the call above takes effect.
  ClickMonth(defaultMonthID, true);
}

// ---------------------------------------------------------------- tickets

std::vector<std::vector<View::ChapterRef>> View::Arrange(const ChapterGroup& group) {
  std::vector<std::vector<ChapterRef>> columns;
  for (auto& chapter : group.chapter_list) {
    if (!chapter) continue;
    // Places count from 1; what lies before is put at the edge.
    std::size_t x = std::max(chapter->x, 1), y = std::max(chapter->y, 1);
    // Grown as needed, so gaps hold null: a lone chapter at x 3, y 2 gives three columns, the
    // first two empty and the third with null above it. A second chapter at the same place
    // replaces the first.
    if (columns.size() < x) columns.resize(x);
    if (columns[x - 1].size() < y) columns[x - 1].resize(y);
    columns[x - 1][y - 1] = chapter;
  }
  return columns;
}

void View::clearChapters() {
  for (auto& item : itemList)
    if (item) item->Close();
  // The ticket to the next month isn't in itemList; it goes with its column here.
  for (auto& column : itemHolder)
    if (column) column->remove();
  itemList.clear(), itemHolder.clear(), chapter_element.clear();
}

NodeRef View::addColumn() {
  return itemHolder.emplace_back(Manager::Create(columnPrefab, {.root = chapterList, .group = GroupName}));
}

void View::AddChapter() {
  clearChapters();
  about->setActive(false);
  if (selectChapterList.empty()) return;
  auto columns = Arrange(*selectChapterList[selectMonthId]);
  bool hasNextMonth = selectMonthId + 1 < static_cast<int>(selectChapterList.size());
  std::size_t rows = 1;
  for (std::size_t c = 0; c < columns.size(); ++c) {
    auto column = addColumn();
    for (std::size_t r = 0; r < columns[c].size(); ++r) {
      // Has to come before the push: addItem takes the size of itemList as the ticket's index, and
      // that index also finds the chapter in chapter_element. The last column leads on only if
      // another month follows.
      auto item = addItem(columns[c][r], column, c + 1 < columns.size() || hasNextMonth);
      item->setIndex(static_cast<int>(c), static_cast<int>(r));
      itemList.push_back(item);
      chapter_element.push_back(columns[c][r]);
    }
    rows = std::max(rows, columns[c].size());
  }
  // This also scrolls back to the first cell, so a new month starts at its beginning.
  scrollRect->setItemCount(static_cast<int>(columns.size()), static_cast<int>(rows));
  blockItem(-1);
  presentOnlyOne();
}

// Beside the main chapters, one that has its page for itself shows its picture, what it is about and what
// it pays.
void View::presentOnlyOne() {
  constexpr float kHeight = 356, kAboveBanner = 206;
  // Items that only keep a place count too: a single chapter at y 2 makes two items and isn't
  // presented. Nor is one that is still closed, since it has no itemView.
  if (selectChapterGroup == kMainChapters || itemList.size() != 1 || !itemList[0]->itemView) return;
  auto* ticket = itemList[0]->node().rect();
  ticket->setSizeDelta({ticket->sizeDelta().x, banner->node().active() ? kAboveBanner : kHeight});
  auto base = chapter_element[0]->chapBase();
  about->setActive(base && !base->summary.empty());
  if (base) aboutText->setText(base->summary);
  // Walks a copy, as the removals may change the list of children itself.
  for (auto* old : std::vector(aboutGoal->children())) old->remove();
  auto goals =
      AdvConditionInfo::ConvertList(chapter_element[0]->mission_info, chapter_element[0]->chapter_id);
  if (goals.empty()) return;
  if (auto goal = Manager::Create<UI_cell_chapter_goal>("Prefabs/UI/Adv/ui_cell_chapter_goal",
                                                        {.root = aboutGoal, .group = GroupName}))
    goal->setParam(goals[0]);
}

View::ItemRef View::addItem(const ChapterRef& chapter, const NodeRef& column, bool leadsOn) {
  if (!chapter)  // it only keeps the place
    return Manager::Create<ChapterItem>("Prefabs/Scenes/Training/ChapterSelect/UI/cell_chapter_no_item",
                                        {.root = column, .group = GroupName});
  int k = static_cast<int>(itemList.size());
  if (chapter->is_open) return addOpenItem(*chapter, column, k, leadsOn);
  auto item = ChapterSubItemView::Create(column);
  item->Setup(*chapter, k);
  item->onClickDecide = {this, [this](int k) { OnClickCloseBlock(k); }};
  return item;
}

View::ItemRef View::addOpenItem(const Chapter& chapter, const NodeRef& column, int k, bool leadsOn) {
  bool isMain = chapter.type() == 1, isStory = chapter.tab() == kMainChapters;
  // A chapter that waits in PendingOpenings starts closed, so that ChapterOpen_Init can open it in
  // view.
  auto item = ChapterItemView::Create(PendingOpenings::isOpenPrepare(chapter.chapter_id), column);
  // The arrow needs all three: a chapter of type 1, in tab 1, and something to lead to.
  item->Setup(selectChapterGroup, isMain, isMain && isStory && leadsOn, k);
  showRank(*item, chapter);
  item->setText(chapter);
  if (isStory) {
    item->SetProduceMemberIcon(chapter.chara_column());
    if (chapter.baloon) item->SetBalloon(chapter.baloon);
  }
  if (chapter.is_new)
    if (auto mark = Manager::Create("Prefabs/UI/Common/ui_icon_new", {.root = item->root_null_ui_icon_new}))
      mark->find("bg/txt")->component<platform::Text>()->setText("new");
  item->onClickDecide = {this, [this](int k) { OnClickBlock(k); }};
  return item;
}

void View::showRank(ChapterItemView& item, const Chapter& chapter) {
  static constexpr const char* kRanks[] = {"",  // from 1
                                           "ui_icon_rank_D",
                                           "ui_icon_rank_C",
                                           "ui_icon_rank_B",
                                           "ui_icon_rank_A",
                                           "ui_icon_rank_S"};
  int rank = chapter.max_clear_rank;
  item.setRankIconType(true);
  // Rank 0 ends here with the small form, so no stamp is loaded.
  if (rank == 0) return item.smallActive(chapter);
  item.largeActive(chapter);
  bool hasMiniGame = chapter.mgm_border != nullptr;
  // With a mgm_border the stamp shows the rank: 4 gives ui_icon_rank_A. Without one, or with a
  // rank beyond 5, the picture is ui_icon_mission.
  item.setRankIconType(hasMiniGame);
  item.loadIconImage(
      GetSprite(hasMiniGame && rank >= 1 && rank <= kRankS ? kRanks[rank] : "ui_icon_mission"));
}

void View::AddNext() {
  // With 3 months, index 2 is the last and gets no such ticket; nor does a tab other than the main
  // one.
  if (selectChapterGroup != kMainChapters || selectMonthId + 1 >= static_cast<int>(selectChapterList.size()))
    return;
  auto item = ChapterEndItemView::Create(endPrefab, addColumn());
  item->Setup(selectChapterGroup);
  item->onClick({this, [this] {
                   if (isPlayingOpenEffect) return;
                   Sound::PlayOk();
                   ClickMonth(selectMonthId + 1, true);
                 }});
  // The extra column has to be counted, or the scroll index would be clamped one column before it.
  scrollRect->addNext();
}

void View::blockItem(int k) {
  // The counter starts at 0, so a k of -1 matches none and takes the frame off all of them.
  for (int i = 0; auto& item : itemList) item->activeBlockItem(i++ == k);
}

Ref<ChapterItemView> View::getItem(int chapterID) const {
  Ref<ChapterItemView> found;
  // Closed chapters and mere places have no itemView and are passed over; if an ID occurs twice,
  // the last one wins.
  for (auto& item : itemList)
    if (item && item->itemView && item->itemView->chapterID == chapterID) found = item->itemView;
  return found;
}

// ---------------------------------------------------------------- hints

void View::setTalkTips(const platform::Shared<::HttpRequest::Util::SvDecoBaloon>& balloon, float time,
                       float wait) {
  constexpr float kTime = 10, kWait = 30;
  auto talk = Calendar::UI::Talk::View::Create(GroupName, talkRoot);
  if (!talk) return;
  talk->SetText(balloon->file, balloon->mes);
  // The tip renews itself: when this one is over, its board is removed and a new one follows with
  // 10 and 30 seconds, whatever the first times were. The round ends when no board can be made.
  talk->EntryTips({this,
                   [this, talk, balloon] {
                     if (talk) talk->node().remove();
                     setTalkTips(balloon, kTime, kWait);
                   }},
                  time, wait);
}

void View::tutorialButtonSet() {
  using Guide = Tutorial::GuideSystem::Manager;
  // The first one that is still to do; the prologue has been played by then.
  auto toDo = std::ranges::find_if(chapter_element, [](auto& chapter) {
    return chapter && chapter->is_open && chapter->max_clear_rank == 0;
  });
  // Falls back on the first ticket when none is left to do. The index fits itemList too, since
  // both lists are filled together.
  std::size_t first = toDo == chapter_element.end() ? 0 : toDo - chapter_element.begin();
  if (!TutorialFlags::IsTutorial()) {
    constexpr int kGuide = QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_SELECT;
    if (Guide::IsNowGuideActive(kGuide) && first < itemList.size())
      Guide::SetTargetTransform("arrow1", &itemList[first]->node());
    return;
  }
  auto button = first < itemList.size() ? itemList[first]->getButton() : nullptr;
  // An item that only keeps a place has no button, and an empty page has no item at all.
  if (!button) return;
  Guide::SetOnClickButton("button1", button);
  Guide::SetTargetTransform("arrow1", button->node().find("with_balloon"));
}

}  // namespace Vexa::Scenes::Training::ChapterSelect

#pragma once

#include "game/training/chapters/chapter_info_window.h"
#include "game/training/chapters/detail/chapter_detail_window.h"
#include "game/training/chapters/detail/item_window.h"
#include "game/training/chapters/select/chapter_scroll_rect.h"
#include "game/training/chapters/select/event_banner.h"
#include "game/training/chapters/select/month_item.h"
#include "game/training/chapters/select/month_scenery.h"
#include "game/training/chapters/select/pending_openings.h"
#include "game/training/common/scene_base.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The chapters of a tab: a strip of months, and the tickets of the selected one. A tap on a ticket leads
// through two windows into the chapter. Taps do nothing until openEffectEnd.
class View final : public Training::Scene::ViewBase {
 public:
  FIELDS_AFTER(ViewBase, monthRoot, monthList, monthScroll, chapterList, scrollRect, columnPrefab, endPrefab,
               btnArrowL, btnArrowR, btnMask, banner, talkRoot, about, aboutText, aboutGoal)
  using Groups = ::HttpRequest::Records<ChapterGroup>;
  using ChapterRef = platform::Shared<Chapter>;
  using ItemRef = platform::Ref<ChapterItem>;
  using Flags = ::HttpRequest::Records<::HttpRequest::Tutorial::SvTutorialFlag>;

  static inline platform::Ref<View> instance;
  static platform::Ref<View> Create() {
    return CreateOnce<View>("Prefabs/Scenes/Training/ChapterSelect/chapter_select_ui", GroupName);
  }
  void Setup();
  void setHeader(const MonthScenery::Background& bg_view, int chapterGroup);

  // ---- what is shown

  // Builds the tab anew.
  void SetChapterList(const Groups& groups);
  void OnClickChangeChapter() { SetChapterList(Groups(chapterGroup)); }
  void ClickMonth(int id, bool isPlaySE);
  void onClickArrow(int step);
  // The place of the first month of that name; the number of months when there is none.
  int getMonth(const std::string& name) const;
  int getDefaultMonthID() const { return defaultMonthID; }
  int getSelectedMonthID() const { return selectMonthId; }
  int getChapterGroup() const { return selectChapterGroup; }
  int getEventID() const { return banner->eventID(); }
  platform::Ref<ChapterItemView> getItem(int chapterID) const;
  platform::Ref<ChapterScrollRect> getScroll() const { return scrollRect; }

  int selectChapterGroup = 1;  // the tab: 1 main, 2 event, 3 strengthening chapters
  int targetgroupID = -1;      // the month to begin with; -1: the first one with something new
  bool fromEventPage = false;
  std::int64_t end_tm = 0;  // of that event, by the client's clock
  Flags tuto_up;            // told by the list; they count from the player's next decision on

  // ---- chapters that open

  void setUpDefaultMonthID();  // they have opened: back to where the player wanted to be
  void openEffectEnd() { isPlayingOpenEffect = false; }
  void tutorialButtonSet();
  // An idol says something; after a while again.
  void setTalkTips(const platform::Shared<::HttpRequest::Util::SvDecoBaloon>& balloon, float time,
                   float wait);

  // ---- the way into a chapter

  void OnClickBlock(int k) { tapItem(k, true); }
  void OnClickCloseBlock(int k) { tapItem(k, false); }
  void RootSelectWindowClose();
  void OnClickDecide(const ChapterRef& chapter);
  // Asks the server to begin it, and goes there.
  void SkipDeckScene(int chapter_id);
  void headerReturnAction();

  platform::Callback<int> onClickChapter;  // it shall begin
  platform::Callback<bool> onOpenWindow;
  platform::Callback<> onClickMask, onClickArrowL, onClickArrowR, onClickBanner;

  void update() override { scenery.update(); }
  void destroy() override;

  // The chapters of a month by their places, column by column; null where there is none.
  static std::vector<std::vector<ChapterRef>> Arrange(const ChapterGroup& group);

 private:
  void bind(const platform::Ref<platform::Button>& button, platform::Callback<> View::* action);
  void AddTitle();
  void AddChapter();
  void AddNext();
  void presentOnlyOne();
  void addMonth(const ChapterGroup& group, int index);
  void clearChapters();
  NodeRef addColumn();
  ItemRef addItem(const ChapterRef& chapter, const NodeRef& column, bool leadsOn);
  ItemRef addOpenItem(const Chapter& chapter, const NodeRef& column, int k, bool leadsOn);
  void showRank(ChapterItemView& item, const Chapter& chapter);
  void showScenery();
  void blockItem(int k);

  void tapItem(int k, bool enabled);
  void RootSelectWindowOpen(int k, bool enabled);
  void OnClickItemAbout(const Chapter& chapter);
  static void OnClickSummary(const std::string& summary);
  void begin(const ::HttpRequest::Adv::ChapterStartResponse& reply);
  void tellTutorial();
  platform::Routine bindGuideLater(platform::Ref<RootSelectWindow> window);

  NodeRef monthRoot, monthList, chapterList, columnPrefab, endPrefab, talkRoot, about, aboutGoal;
  TextRef aboutText;
  platform::Ref<platform::ScrollView> monthScroll;
  platform::Ref<ChapterScrollRect> scrollRect;
  platform::Ref<platform::Button> btnArrowL, btnArrowR, btnMask;
  platform::Ref<EventBanner> banner;
  MonthScenery scenery;

  Groups chapterGroup;                                            // all that the server lists
  std::vector<platform::Shared<ChapterGroup>> selectChapterList;  // the months of the tab
  MonthItemViewHolder months;
  int selectMonthId = 0, defaultMonthID = 0, monthArrowID = 0;

  std::vector<NodeRef> itemHolder;          // the columns
  std::vector<ItemRef> itemList;            // the tickets, and below
  std::vector<ChapterRef> chapter_element;  // the chapter of each; null for a place without one

  platform::Ref<DeckSelect::Menu::CapterInfo::View> chapterInfoView;
  platform::Ref<ItemWindow::View> itemWindowView;
  bool isRootSelectWindowOpen = false;
  bool isPlayingOpenEffect = true;
  bool isStarting = false;  // the server is being asked
};

}  // namespace Vexa::Scenes::Training::ChapterSelect

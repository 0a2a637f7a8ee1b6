/*
 * Tests the story's windows by what the reader can see and tap: the answers of a choice, the
 * album's route list and the conversation log, along with the replay that fills the log for an
 * earlier day. The fixtures build the window and boil its state down to a short string, so that
 * one comparison covers content, order and result. Time passes only by running frames.
 */
#include "framework/core/thread_pool.h"
#include "framework/ui/testing/screen_test.h"
#include "game/data/auto_play.h"
#include "game/story/script/script_manager.h"
#include "game/story/windows/choice_frame2.h"
#include "game/story/windows/route_select.h"
#include "game/story/windows/text_log.h"
#include "game/story/windows/text_log_cells.h"
#include "game/story/windows/text_log_creater.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/templates/templates.h"
#include "platform/values/base64.h"
#include "platform/values/gzip.h"

namespace Vexa::Scenes::Drama {
namespace {

// ---------------------------------------------------------------- answers

class ChoiceTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The frame is made from a small template written here, and gets its Init before a test opens
  // any answers.
  ChoiceTest() {
    std::shared_ptr<platform::Node> window;
    platform::Templates::read("choice", R"(<node name="choice" namespace="Vexa.Scenes.Drama">
        <ChoiceFrame2 gridRoot="grid"/>
        <node name="grid" width="640" height="400"><VerticalLayout spacing="20"/></node></node>)",
                              [&](auto made) { window = std::move(made); });
    choice = QRVFW::uGUI::Manager::Create<ChoiceFrame2>(platform::Ref<platform::Node>(window.get()));
    choice->Init();
  }
  // The auto mode lives in a shared instance and would otherwise leak into the next test.
  ~ChoiceTest() override { Training::ADVAutoPlayManager::Instance().isAutoPlay = false; }

  bool open(std::vector<int> ids, std::vector<int> read = {}, bool isArchive = false) {
    ChoiceFrame2::ChoiceArg arg{.selectedIDs = std::move(read), .isStoryArchive = isArchive};
    // The label holds the id, so a test can press an answer by it. The ids are moved away only
    // after this loop.
    for (int id : ids) arg.textList.push_back("answer " + std::to_string(id));
    arg.idList = std::move(ids);
    choice->node().setActive(true);
    return choice->SetChoiceFrames(arg);
  }
  // Those that can be tapped, from the first on.
  std::string usable() {
    // One mark for each cell: "-2-" means three answers of which only the second can be tapped.
    std::string found;
    for (auto& cell : choice->node().componentsBelow<ChoiceFrameChild>())
      found += cell->button->interactable() ? std::to_string(cell->select_id) : "-";
    return found;
  }
  // Counts 30 frames to the second, rounded: 0.6 s are 18 frames.
  void seconds(float time) { frames(static_cast<int>(time * 30 + 0.5f)); }

  platform::Ref<ChoiceFrame2> choice;
};

// The first press comes before the guard time is over and is lost. After 0.6 s "answer -1" counts,
// and "answer 7" is too late. The choice is reported as made somewhere between 1.1 and 1.3 s after
// the tap, and the answer outlives Close.
TEST_F(ChoiceTest, CountsOneTapAfterTheGuardAndKeepsTheAnswer) {
  ASSERT_TRUE(open({-1, 7}));  // any number may be an id
  press("answer 7");
  seconds(0.6f);
  press("answer -1");
  press("answer 7");
  seconds(1.1f);
  EXPECT_FALSE(choice->IsChoiced());
  seconds(0.2f);
  EXPECT_TRUE(choice->IsChoiced());
  choice->Close();
  EXPECT_EQ(choice->ChoiceID(), -1);
  EXPECT_EQ(*choice->ChoiceText(), "answer -1");

  // The next set reports its own ids.
  ASSERT_TRUE(open({4}));
  seconds(0.6f);
  press("answer 4");
  // The id is known right after the tap, without the wait that IsChoiced needs.
  EXPECT_EQ(choice->ChoiceID(), 4);
}

// In the archive only answers read before can be tapped, but if none of the set was read, all of
// them can. An empty set doesn't open at all.
TEST_F(ChoiceTest, NeverLeavesTheReaderWithoutAnAnswer) {
  EXPECT_FALSE(open({}));
  EXPECT_FALSE(choice->IsOpen());
  EXPECT_TRUE(open({1, 2, 3, 4, 5}));
  EXPECT_EQ(usable(), "12345");
  open({1, 2, 3}, {2}, true);
  EXPECT_EQ(usable(), "-2-");
  open({1, 2}, {9}, true);
  EXPECT_EQ(usable(), "12") << "none of these was read";
  // Hidden to look at the picture, it comes back.
  choice->node().setActive(false);
  // A frame passes while hidden, and the set must still take an answer afterwards.
  frames(1);
  choice->node().setActive(true);
  seconds(0.6f);
  press("answer 2");
  EXPECT_EQ(choice->ChoiceID(), 2);
}

TEST_F(ChoiceTest, TheAutoModeAnswersAsBefore) {
  Training::ADVAutoPlayManager::Instance().isAutoPlay = true;
  struct {
    std::vector<int> read;
    bool isArchive;
    int answer;
  } const cases[] = {{{}, false, 1}, {{2}, false, 2}, {{9}, false, -1}, {{2}, true, -1}};
  // With nothing read the first answer is taken, and with 2 read, that one. An id outside the set,
  // or the archive, leaves -1, no answer.
  for (auto& [read, isArchive, answer] : cases) {
    open({1, 2}, read, isArchive);
    seconds(0.8f);
    EXPECT_EQ(choice->ChoiceID(), answer);
  }
}

// ---------------------------------------------------------------- routes of the album

class RouteTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // What the reader is offered, and where it leads.
  std::string offered(const SwitchTable& table, const std::vector<int>& read) {
    // Returns each title followed by "|", then the tag that tapping the first item reported. The
    // callback writes to a local, so the window is disposed of before this returns.
    auto window = UI::RouteSelectDialog::View::Create();
    std::string way;
    window->Setup(table, read, platform::Callback<const std::string&>::always([&](auto& tag) { way = tag; }));
    std::string found;
    for (auto& item : window->node().componentsBelow<UI::RouteSelectDialog::RouteSelectItem>(true))
      found += textAt(item->node(), "title") + "|";
    // The flag has to agree with the cells that were really made.
    EXPECT_EQ(window->hasSelectableRoute(), !found.empty());
    if (auto button = window->node().componentBelow<UI::RouteSelectDialog::RouteSelectItem>(true))
      button->node().componentBelow<platform::Button>(true)->click();
    window->Dispose();
    return found + way;
  }
};

TEST_F(RouteTest, OffersWhatWasRead) {
  SwitchTable routes{{"before", {{"1", {"1", "a", 11}}}}, {"Else", {{"", {"", "b", 21}}}}};
  // The keys mix upper and lower case on purpose, since switch and ranks are compared without
  // regard to it.
  SwitchTable ranks{
      {"ChapterRank",
       {{"s", {"s", "top", 1}}, {"A", {"A", "a", 2}}, {"b", {"b", "b", 3}}, {"C", {"C", "c", 4}}}}};
  // The unread first switch still takes number 1.
  EXPECT_EQ(offered(routes, {21}), "ルート2|b");
  EXPECT_EQ(offered(routes, {}), "");
  EXPECT_EQ(offered(ranks, {3}), "クリアランクB|b");
  // A read A opens B, though unread, and merges with S into one entry that leads to S's tag. C
  // stays out, and the next check shows that reading C alone offers nothing.
  EXPECT_EQ(offered(ranks, {2}), "クリアランク\nS・A|クリアランクB|top");
  EXPECT_EQ(offered(ranks, {4}), "");
}

// ---------------------------------------------------------------- the log

class LogTest : public QRVFW::uGUI::ScreenTest {};

// Handing over the same two records twice must leave two cells; a third record adds one more.
TEST_F(LogTest, AddsOnlyWhatIsNew) {
  auto log = UI::TextLog::View::Create();
  auto cells = [&] { return log->node().componentsBelow<UI::TextLog::TextLogContentBase>(true).size(); };
  std::vector<TextLogData> records(2);
  records[0].text = "おはよう。";
  records[1].type = TEXTTYPE::_SELECT;
  records[1].selectTexts["行く"] = true;
  records[1].selectTexts["待つ"] = false;
  log->SetLogData(records);
  log->SetLogData(records);
  EXPECT_EQ(cells(), 2u);
  records.push_back({.type = TEXTTYPE::_MONO, .text = "静かだ。"});
  log->SetLogData(records);
  EXPECT_EQ(cells(), 3u);
  std::string answers;
  for (auto& line : log->node().componentsBelow<UI::TextLog::SelectChild>(true))
    answers += textAt(line->node(), "txt") + "|";
  EXPECT_EQ(answers, "行く|<color=#757575ff>待つ</color>|");
}

// Saves a small script as the server would send it, then replays it with given answers and
// compares the whole log as one string.
TEST_F(LogTest, TellsAgainWhatWasRead) {
  platform::ScratchData data;
  platform::Node::create("pool")->add<QRVFW::Thread::ThreadPool>();
  frames(1);
  // An answer, a route and a jump; the last block leads back to the first.
  const char* story =
      R"(text\tA1\t汐音\tどちら？\nchoicetext\t\tsea\t海\t11\thill\t丘\t12\n\ntag\tsea\ntext\tA1\t汐音\t海。\n\n)"
      R"(tag\thill\nvoice\tv1\tup\ntext\tPLAYER\t\t丘。\nswitch\trank\ttop\tS\t31\trank\tlow\tC\t32\n\n)"
      R"(tag\ttop\ntext\tA1\t汐音\t上。\n\ntag\tlow\ntext\tA1\t汐音\t下。\njump\tstart\n\ntag\tstart\njump\thill)";
  auto store = ScriptManager::Get();
  // In the raw string \t and \n are still two characters each; reading the JSON turns them into
  // tabs and line breaks.
  store->save(7, platform::toBase64(
                     platform::gzip(R"({"chapter_id":7,"list":[{"type":1,"id":2,"index":3,"script":")" +
                                    std::string(story) + "\"}]}")));
  // The store works in the background, so frames run until it is done, with a limit that keeps a
  // stuck store from hanging the test.
  for (int i = 0; i < 1000 && store->isRunning(); ++i) {
    platform::Outside::waitForWork(1);
    frames(1);
  }
  ::HttpRequest::Adv::SvAdvReadBlock read;
  read.type = 1, read.id = 2, read.index = 3;
  // Answer 12 leads to "hill", and switch id 32 from there to "low".
  read.cho = std::vector{12}, read.swt = std::vector{32};
  std::string told;
  for (auto& record : TextLogCreater::CreateLog(read)) {
    told += record.text + std::to_string(static_cast<int>(record.type));
    for (auto& [answer, isChosen] : record.selectTexts) told += answer + (isChosen ? "!" : "");
    for (auto& [sheet, cue] : record.voices) told += sheet + cue;
    told += "|";
  }
  // The digits are TEXTTYPE values: 4 a choice, 0 another speaker, 2 a thought. After "low" comes
  // "start", which says nothing and leads back to "hill"; that was seen, so the walk ends.
  EXPECT_EQ(told, "4海丘!|どちら？0|丘。2v1up|下。0|");
  read.index = 4;
  EXPECT_TRUE(TextLogCreater::CreateLog(read).empty());
}

}  // namespace
}  // namespace Vexa::Scenes::Drama

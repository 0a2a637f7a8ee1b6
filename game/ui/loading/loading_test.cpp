/*
 * Tests the tips, the pages of units and the choice of view for given figures. The fixture sets up
 * the scene manager and the loader, then fills the master data with three tips and eighteen idols
 * but no logos or photo cards, so the whole screens are ready without waiting for a picture. The
 * first two tests drive one screen directly, while the last feeds figures to the loader's views
 * and lists which of them are active.
 */
#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/loader.h"
#include "game/data/base_data_manager.h"
#include "game/data/context.h"
#include "game/ui/loading/loader_screens.h"
#include "platform/files/testing/scratch_data.h"
#include "platform/ui/canvas.h"

namespace Vexa {
namespace {

using platform::Callback;
using platform::Node;
using platform::Ref;
using UI = QRVFW::uGUI::Manager;

class LoadingTest : public QRVFW::uGUI::ScreenTest {
 protected:
  LoadingTest() {
    openWindow();
    Node::create("scenes")->add<QRVFW::Scene::Manager>();
    QRVFW::Scene::Manager::Initialize("Vexa.Scenes");
    boot->add<QRVFW::Ab::Manager>();
    boot->add<Util::Loader::Manager>();
    fill();
  }

  void fill() {
    HttpRequest::BaseData::SvBaseData master;
    auto tip = [&](int id, int type, const char* title, const char* text, int rank = 1) {
      auto message = std::make_shared<HttpRequest::Util::SvLoadingMessageBase>();
      message->id = id, message->type = type, message->rank = rank;
      message->title = title, message->message = text;
      master.LoadingMessage.push_back(message);
    };
    // The break is written as a backslash and an n, two characters, which the screen turns into a
    // line break.
    tip(3, 1, "フォトの育て方",
        "同じフォトを重ねると、レベルの上限が上がります。\\nまずは好きな一枚から始めてみましょう。");
    tip(5, 1, "APの回復", "APは時間がたつと少しずつ回復します。");
    // Needs level 99, while a player without data counts as level 1, so this one must not turn up.
    tip(7, 1, "まだ早い話", "", 99);
    const char* names[] = {"浜名 汐音",   "栗原 つづみ", "墨田 硯",     "雪村 こだま", "若竹 ささら",
                           "炭谷 燈吾",   "黒瀬 かがり", "紅林 つむじ", "橘 こはぜ",   "蜂谷 なのか",
                           "古市 まめた", "麦野 こむぎ", "青柳 はっか", "宵宮 とばり", "海老沢 えんじ",
                           "羽黒 よすが", "銀屋 ほうき", "桃瀬 ぺだる"};
    const char* aliases[] = {"a1", "a2", "a3", "a4", "a5", "b1", "b2", "b3", "b4",
                             "c1", "c2", "c3", "c4", "d1", "d2", "d3", "e1", "e2"};
    // The ids run from 1 to 18, the same that the first screen's pages list. The letter of an
    // alias follows the unit: a for 1 to 5, b for 6 to 9 and so on.
    for (int i = 0; i < 18; ++i) {
      auto idol = std::make_shared<HttpRequest::Chara::SvCharaBase>();
      idol->id = i + 1, idol->name = names[i], idol->alias = aliases[i];
      master.Character.push_back(idol);
      auto group = std::make_shared<HttpRequest::Chara::SvCharaGroupBase>();
      group->id = i + 1, group->name_sub = "いつも早起き";
      master.CharacterGroup.push_back(group);
    }
    Context::data().basedata()->merge(master);
  }
  // Declared before boot, so it is there earlier and goes later than the node that carries the
  // managers.
  platform::ScratchData data;
  Ref<Node> boot = Node::create("boot");
};

TEST_F(LoadingTest, TheFullScreenTurnsThroughTheTipsForThePlayersLevel) {
  auto view = UI::Create<Common::UI::DownloadFull::View>("Prefabs/UI/Loading/ui_loading_full_screen");
  auto title = [&] { return view->node().find("tip/title")->component<platform::Text>()->text(); };
  view->SetStatus(1);
  EXPECT_TRUE(view->IsInitialized());  // a player without photo cards waits for none
  view->Entry();
  frames(15);
  picture("loading_full");

  std::vector<std::string> seen{title()};
  // Two tips fit, so two taps lead back to the start whichever came first at random: 3, 5, 3 or 5,
  // 3, 5. That is why the order of the titles is left open.
  for (int i = 0; i < 2; ++i) {
    platform::InputFeed::tap({600, 300});
    frames(3);
    seen.push_back(title());
  }
  EXPECT_EQ(seen[0], seen[2]);
  EXPECT_THAT((std::vector{seen[0], seen[1]}), testing::UnorderedElementsAre("フォトの育て方", "APの回復"));
}

TEST_F(LoadingTest, TheFirstScreenShowsAUnitAPage) {
  auto view = UI::Create<Common::UI::DownloadFirst::View>("Prefabs/UI/Loading/ui_loading_first_full_screen");
  view->SetStatus();
  EXPECT_TRUE(view->IsInitialized());  // no logo is offered
  view->Entry();
  view->DownloadView()->SetStatus(0.63f, 0.9f, "フォト画像");
  auto idols = [&] {
    std::string names;
    for (Node* item : view->node().find("idols")->children())
      names += item->find("name")->component<platform::Text>()->text() + " ";
    return names;
  };
  // Left from the first page wraps to the last, unit 5, with idols 18 and 17 in that order. One
  // more gives unit 4 with 15, 14 and 16.
  view->OnClickLeftArrow();
  EXPECT_EQ(idols(), "桃瀬 ぺだる 銀屋 ほうき ");
  view->OnClickLeftArrow();
  EXPECT_EQ(idols(), "海老沢 えんじ 宵宮 とばり 羽黒 よすが ");
  // Two steps right pass unit 5 and wrap to unit 1, which has five idols. Exactly five children
  // also means that the old page was removed.
  view->OnClickRightArrow();
  view->OnClickRightArrow();
  frames(15);
  picture("loading_first");
  EXPECT_EQ(view->node().find("idols")->children().size(), 5u);
}

TEST_F(LoadingTest, EachKindOfWorkHasItsOwnView) {
  using Util::Loader::LoadFigures;
  using Util::Loader::Manager;
  Manager::SetupDownloadView();
  // Shows one set of figures, lets the animations run for 15 frames and names the active views in
  // a fixed order. A view counts as soon as its node is active, even if it is still transparent.
  auto seen = [](const LoadFigures& figures) {
    Util::Loader::views().show(figures);
    frames(15);
    std::string names;
    for (const char* name : {"ui_loading", "ui_loading_dl_showing", "ui_loading_full_screen"})
      if (auto view = Node::any(name); view && view->activeInTree()) names += std::string(name) + " ";
    return names;
  };
  // Switched off, the loader can't send its own figures in between.
  boot->component<Manager>()->setEnabled(false);  // the figures are ours
  EXPECT_EQ(seen({.busy = true}), "ui_loading ");
  auto mark = Node::any("ui_loading")->find("plate")->component<platform::CanvasGroup>();
  // The mark's node is active at once but its plate fades in late, so the alpha tells what the
  // player sees: not yet after 15 frames, but after 30.
  auto isSeen = [&] { return mark && mark->alpha() > 0.9f; };
  EXPECT_FALSE(isSeen()) << "nobody needs it for a moment's wait";
  frames(15);
  EXPECT_TRUE(isSeen());
  picture("loading_mark");
  // The mark is still up here and must make way for the panel in a single call.
  EXPECT_EQ(seen({.all = 0.42f, .category = 0.8f, .part = 12, .parts = 58, .busy = true, .downloads = true}),
            "ui_loading_dl_showing ");
  picture("loading_panel");
  EXPECT_EQ(seen({.finished = true}), "");

  bool started = false;
  Manager::StartDownloadScene(Callback<>::always([&] { started = true; }));
  // With no picture to wait for, the routine runs through to the callback inside the call, without
  // a frame going by.
  EXPECT_TRUE(started);
  // The panel lies over the whole screen, so both are active.
  EXPECT_EQ(seen({.busy = true, .downloads = true}), "ui_loading_dl_showing ui_loading_full_screen ");
  EXPECT_EQ(seen({.finished = true}), "");

  // Comes after the screen has ended, because ending one turns both views on again.
  Manager::EnableLoadingView(false);
  EXPECT_EQ(seen({.busy = true}), "");
  Manager::StartDownloadScene({}, false);
  // Ends the screen but doesn't release it, so its node must still be found, until the explicit
  // release removes it.
  Manager::EndDownloadScene(false);
  EXPECT_TRUE(Node::any("ui_loading_full_screen")) << "kept for the next download";
  Manager::RelaeaseDownloadScene();
  EXPECT_FALSE(Node::any("ui_loading_full_screen"));
}

}  // namespace
}  // namespace Vexa

/*
 * Checks on screen after screen that one press of the back key takes back one step. The state of a
 * screen is the set of controls that can be pressed, as reachable() finds it; undoes() records it
 * before each tap and compares it after each press. visit() jumps straight to a scene, and
 * leavesFor() expects a single press to lead out of it. Guides of a first visit are closed
 * beforehand, since they would take the first press.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/story_game.h"
#include "game/data/context.h"
#include "game/data/handover.h"
#include "platform/audio/cue_sheet.h"
#include "platform/ui/controls/selectable.h"
#include "server/dice.h"

namespace {

using Controls = std::set<std::string>;
using Way = std::vector<const char*>;

// The device's back key closes the topmost thing, and only that.
class BackKeyTest : public StoryGame {
 protected:
  static constexpr int kChapter = 100201;

  BackKeyTest() {
    server::dice.seed(7);  // no surprise on the first days
    start();
    frames(60);
    backKey(40);  // the page of the day
  }

  // All that a finger could press now, but for the banners, which change by themselves.
  static Controls reachable() {
    Controls found;
    // A control counts if the topmost hit at its own place lies within it. A window in front
    // therefore removes what it covers from the set, and closing it brings the same set back.
    for (auto& control : platform::Node::any("UI")->componentsBelow<platform::Selectable>()) {
      if (!control->node().activeInTree() || !control->isInteractable()) continue;
      auto hits = platform::EventSystem::hitTest(platform::EventSystem::screenPoint(control->node()));
      std::string path = control->node().path();
      if (!hits.empty() && hits.front().node->isBelow(control->node()) && path.find("banners") == path.npos)
        found.insert(std::move(path));
    }
    return found;
  }
  // Each tap opens something, each press takes the last one back.
  static void undoes(std::initializer_list<Way> ways) {
    // For a way of two taps, the list holds the state before the first and the state before the
    // second. The first press must bring back the latter, the second press the former, and the
    // size of the list tells which tap is being undone.
    for (const Way& way : ways) {
      std::vector<Controls> before;
      for (const char* what : way) {
        before.push_back(reachable());
        ASSERT_TRUE(taps({what}));
        frames(60);
        // A tap without effect would leave nothing to close, and the press meant for it would act
        // on the screen beneath.
        EXPECT_NE(reachable(), before.back()) << what << " opens nothing";
      }
      for (; !before.empty(); before.pop_back()) {
        backKey(40);
        waitsFor("its end", [] { return !scene().empty(); });
        ASSERT_THAT(reachable(), testing::ContainerEq(before.back())) << "after " << way[before.size() - 1];
      }
    }
  }
  static void visit(const char* id) {
    QRVFW::Scene::Manager::ChangeScene(id);
    comes(id);
    frames(100);
  }
  // By one press.
  static void leavesFor(const char* id) {
    backKey(40);
    comes(id);
    frames(60);
  }
};

TEST_F(BackKeyTest, AroundHome) {
  undoes({{"links/info/btn"}, {"ui_home_top/look"}});
  visit("MainMenu");
  undoes({{"text:オプション"}, {"text:ヘルプ"}, {"text:サポート"}, {"text:データチェック"}});
  leavesFor("Home");
  visit("Gallery");
  undoes({{"ui_cell_gallery_movie/middle", "text:再生"}});
  leavesFor("Home");
  for (const char* goals : {"Mission", "Achievement"}) {
    visit(goals);
    if (Driver::tappable("text:閉じる")) backKey(40);  // the guide
    undoes({{"text:詳細"}});
    leavesFor("Home");
  }

  visit("UserProf");
  backKey(40);  // the guide of the first visit
  ASSERT_TRUE(taps({"text:引き継ぎ\nID確認"}));
  frames(40);
  undoes({{"password/button/ui_btn_m_white/btn_anim_root", "password/set/ui_btn_m_blue/btn_anim_root"},
          {"birthday/set/ui_btn_m_white/btn_anim_root"}});
  ASSERT_TRUE(taps({"text:推しフォト"}));
  frames(40);
  undoes({{"text:全画面表示"}, {"photos/2"}});
  leavesFor("Home");

  visit("Film");
  leavesFor("Home");
  visit("MiniGame.MGTest");
  leavesFor("Home");
  // Leaving the game by the back key has to release its cue sheet too, not just change the scene.
  EXPECT_FALSE(platform::CueSheets::find("bs_01")) << "its music is still there";
}

TEST_F(BackKeyTest, BeforeAShow) {
  visit("MiniGame.MGModeSelect");
  backKey(40);  // the guide
  undoes({{"doors/live", "buttons/about/ui_btn_m_white/btn_anim_root"},
          {"doors/live", "buttons/drops/ui_btn_m_white/btn_anim_root"}});
  ASSERT_TRUE(taps({"doors/live", "go/ui_btn_sp_blue/btn_anim_root"}) && comes("MiniGame.MGDeck"));
  frames(200);
  undoes({{"ui_icon_special_appeal/body"},
          {"btn_menu", "null01/ui_co_btn_menu/btn"},
          {"ui_CharFrameBase_item/tap", "skills/1/ui_skill_icon_item"},
          {"text:おすすめ"}});
  leavesFor("MiniGame.MGModeSelect");
}

TEST_F(BackKeyTest, InAChapter) {
  using namespace ::HttpRequest::Adv;
  visit("Training.ChapterSelect");
  undoes({{"text:太鼓のないまつり", "member/guest"},
          {"text:太鼓のないまつり", "summary/ui_btn_l_white/btn_anim_root"}});

  enterChapter(kChapter);
  alter("ChapterHome.do", [](std::string reply) {
    constexpr std::string_view kOff = R"("enable_auto":false)";
    if (auto at = reply.find(kOff); at != reply.npos) reply.replace(at, kOff.size(), R"("enable_auto":true)");
    return reply;
  });
  // The scene is entered directly, without the calendar before it. So the day is begun by a
  // request, and its deck and the handover are set by hand before visit().
  auto unitDay = ask<ChapterEventStartRequest>(1);
  auto& user = Vexa::Context::data().userdata();
  user.SetChapterCharaColumn(unitDay->deck_edit->chara_column);
  user.SetChapterFreeDeck(unitDay->deck_edit->free_deck);
  Vexa::Scenes::Training::MemberProduce::HandOver::Begin(unitDay, kChapter);
  visit("Training.MemberProduce");
  undoes({{"columns/2", "null_02_ui_btn_m_white/btn_anim_root"},
          {"columns/2", "null_card_s_ui_02/card"},
          {"change/5"}});
  // Ends on the server the day begun above, so that the calendar loaded next goes on from the day
  // after it.
  ask<ChapterEventEndRequest>();

  user.SetCurrentChapter(kChapter);
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Training.ChapterLoading");
  comes("Training.Calendar");
  frames(100);
  undoes({{"text:AUTO設定"},
          {"text:メンバーを決める日"},
          {"btn_menu", "text:チャプター\n情報"},
          {"btn_menu", "text:アイドル\n情報"},
          {"btn_menu", "text:チャプター\n終了"}});

  enterDay();
  // The player is asked for first, because there may be none yet while the scene loads.
  waitsFor("a line", [] { return player() && engine().IsTextActive(); });
  frames(60);
  undoes({{"DramaScene/hide"},
          {"btn_menu", "null01/ui_co_btn_menu/btn"},
          {"btn_menu", "null02/ui_co_btn_menu/btn"}});

  // Reads whole days and returns to the calendar until the day just entered brings a lesson. That
  // day is left unread, and the next wait taps through its opening until a learner can be chosen.
  for (; !Day::res->data->lesson; enterDay()) read(true), goHome();
  waitsFor("the lesson", [] {
    if (Driver::tappable("txt_tap")) taps({"txt_tap"});
    return Driver::tappable(learner()).has_value();
  });
  frames(60);
  undoes({{"state/detail/ui_btn_s_white_02/btn_anim_root"}, {"about/help"}});
}

}  // namespace

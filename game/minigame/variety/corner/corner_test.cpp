/*
 * Plays corners from their prefabs, with made-up idols and fed taps. open() builds a show that
 * waits under the curtain, goesTo() taps on until a mode is reached, and the tests then look at
 * the components, or set their fields themselves where chance would get in the way. frames() lets
 * time pass, so its counts have to outlast the delays in CornerAction and the others.
 */
#include <gmock/gmock.h>

#include "framework/scene/manager.h"
#include "framework/ui/testing/screen_test.h"
#include "game/chara/sd_character.h"
#include "game/common/sound.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/variety/corner/corner_action.h"
#include "game/minigame/variety/corner/direct_action.h"
#include "platform/render/camera.h"
#include "platform/templates/templates.h"
#include "platform/values/random.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {
namespace {

using testing::ElementsAre;
using testing::Pair;
using Mode = CornerAction::Mode;
using Param = Common::MGCharcterParam;

// Holds the parts of the show that open() has built, so that a test can read and change them. A
// test may call open() again for other idols once it has removed show, idols, corner and the game
// node.
class CornerTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The curtain is down before the first corner. Idol i has the id i + 1, and a role that favours `types[i]`.
  void open(const std::vector<int>& types) {
    using QRVFW::uGUI::Manager;
    auto game = platform::Node::create("game");
    game->add<QRVFW::Scene::Manager>();
    game->add<Context>();
    Context::firstScene.clear();
    Util::Sound::Player::initSoundPlayer(platform::Node::create("sounds"));
    addMasterData(R"({"Character":[{"id":1,"unit_id":1,"name":"浜名 汐音","first_name":"汐音"},
      {"id":2,"unit_id":1,"name":"栗原 つづみ","first_name":"つづみ"},{"id":3,"unit_id":1,"name":"墨田 硯","first_name":"硯"},
      {"id":4,"unit_id":1,"name":"雪村 こだま","first_name":"こだま"},{"id":5,"unit_id":1,"name":"若竹 ささら","first_name":"ささら"}]})");
    const std::string folder = "Prefabs/Scenes/MiniGame/MG02/";
    show = Manager::Create<UI::MG02SceneManager>(folder + "MG02SceneManager");
    idols = show->charaManager = Manager::Create<MG02CharaManager>(folder + "MG02CharacterManager");
    corner = show->cornerScene = Manager::Create<MG02CornerScene>(folder + "Corner/MG02CornerScene");
    action = corner->GetCornerAction();
    show->CharacterNum = static_cast<int>(types.size());
    for (int i = 0; i < show->CharacterNum; ++i) {
      auto idol = std::make_shared<MG02CharacterData>();
      idol->mMGCharcterParam->Initialize(i, i, 0, {10, 20, 30, 0}, types[i], {}, {}, 0, 1);
      idols->AddCharData(idol);
      auto figure = platform::Node::create("figure")->add<Vexa::Common::SDCharacter>();
      figure->mCharId = i + 1;
      idols->SetCharaData(figure, {}, i);
    }
    frames(2);
    show->OnChangeMode(UI::eModeType::Corner, UI::eModeType::Opening);
    frames(1);
  }
  void tap() {
    platform::InputFeed::tap({667, 40});
    frames(12);
  }
  // Gives up after 30 taps and then returns false. It looks only between taps, twelve frames
  // apart, so it suits modes that last, such as SelectIdol or End, and may miss Evaluation, which
  // lasts one frame.
  bool goesTo(Mode mode) {
    for (int i = 0; i < 30 && action->mode != mode; ++i) tap();
    return action->mode == mode;
  }
  Param& param(int slot) { return *idols->Item(slot)->mMGCharcterParam; }
  std::vector<float> passions() {
    std::vector<float> found;
    for (int i = 0; i < show->CharacterNum; ++i) found.push_back(param(i).GetPassion());
    return found;
  }

  platform::Ref<UI::MG02SceneManager> show;
  platform::Ref<MG02CharaManager> idols;
  platform::Ref<MG02CornerScene> corner;
  platform::Ref<CornerAction> action;
};

// With as many idols as can come, each corner is introduced by another one, who isn't offered.
TEST_F(CornerTest, PlaysAsManyCornersAsThereAreIdolsAtMostThree) {
  // Two idols can be called only twice, so they get two corners; five still get three.
  for (auto& [types, corners] :
       {std::pair{std::vector{3, 5}, 2}, {std::vector{3, 5, 6}, 3}, {std::vector{3, 3, 5, 5, 6}, 3}}) {
    open(types);
    EXPECT_EQ(show->curtainText->text(), "第１コーナー開始");
    EXPECT_TRUE(show->curtainFilter->node().active());
    for (int i = 0; i < corners; ++i) {
      ASSERT_TRUE(goesTo(Mode::SelectIdol));
      EXPECT_FALSE(show->curtainFilter->node().active());
      EXPECT_FALSE(action->directionManager->of(corner->GetSelectIndex()));
      int offered = 0;
      for (auto& page : action->directionManager->direction) offered += page->node().active();
      EXPECT_EQ(offered, types.size() - 1);
      // The plates are enabled only once the pages have had their 0.35 seconds.
      frames(12);
      action->SelectCharaWithButton(0);
      // The mode stays at End under the curtain, so the next round taps through the curtain and
      // the next introduction.
      ASSERT_TRUE(goesTo(Mode::End));
    }
    EXPECT_EQ(show->curtainText->text(),
              corners == 2 ? "第２コーナー終了\nアピールチャンス" : "第３コーナー終了\nアピールチャンス");
    // A set drops doubles, so its size falls short if somebody was called twice.
    std::set<int> called(corner->selectedCharaIndexList.begin(), corner->selectedCharaIndexList.end());
    EXPECT_EQ(called.size(), corners);
    tap();
    EXPECT_EQ(show->currentMode, UI::eModeType::AppealChance);
    // The next round builds all of it anew, and a search by name must not find an old node then.
    for (auto part : {&show->node(), &idols->node(), &corner->node()}) part->remove();
    platform::Node::any("game")->remove();
    frames(1);
  }
}

// Neither whom the host calls nor whom the player sends, and each has her plate below her.
TEST_F(CornerTest, WhoStepsForwardHidesNobody) {
  // Plates count from the middle of the screen, the camera from its edge. Neighbours in a plain
  // row of plates are 208 apart; 195 is the least that is accepted after two idols have stepped
  // forward.
  constexpr float kMiddle = platform::kScreenSize.x / 2, kRoom = 195;
  for (int number = 2; number <= 5; ++number) {
    open(std::vector<int>(number, 3));
    ASSERT_TRUE(goesTo(Mode::Introduction));
    auto camera = idols->node().find("camera")->component<platform::Camera>();
    // One number for both: with three idols, 5 means that 1 is called and 2 is sent. All ordered
    // pairs come up, and those of an idol with herself are skipped.
    for (int pair = 0; pair < number * number; ++pair) {
      int called = pair / number, sent = pair % number;
      if (called == sent) continue;
      // Puts them back into the row, so that each pair starts alike.
      corner->SetCharacterActive(true);
      action->StepForward(called, false);
      frames(12);
      action->StepForward(sent, true);
      frames(12);
      std::set<float> seen;
      for (int i = 0; i < number; ++i) {
        float x = camera->worldToScreen(idols->GetCharaObj(i)->position()).x - kMiddle;
        EXPECT_NEAR(show->GetCharaIconManager()->Item(i)->node().parent()->localPosition().x, x, 3);
        seen.insert(x);
      }
      // The set sorts them from left to right, so neighbours can be compared below; two at the
      // same spot would make it too small.
      ASSERT_EQ(seen.size(), number);
      for (auto one = seen.begin(), two = std::next(one); two != seen.end(); ++one, ++two)
        EXPECT_GE(*two - *one, kRoom) << number << ": " << called << " " << sent;
    }
    for (auto part : {&show->node(), &idols->node(), &corner->node()}) part->remove();
    platform::Node::any("game")->remove();
    frames(1);
  }
}

// What is wanted always works; what isn't, as often as its page says.
TEST_F(CornerTest, APickWorksAsItsPageSays) {
  open({3, 5, 6, 1});
  ASSERT_TRUE(goesTo(Mode::SelectIdol));
  std::set<Performance> offered;
  std::map<int, int> picked, worked;
  for (int i = 0; i < 1500; ++i) {
    // Each of the three is wanted 500 times, and the pages are made anew each time, since their
    // chances depend on it.
    action->mainRequest = static_cast<Performance>(i % 3);
    action->SetDirectionObject();
    for (auto& page : action->directionManager->direction) {
      if (page->charaIndex < 0) continue;
      EXPECT_EQ(page->performance, performanceOf(param(page->charaIndex).mCharType));
      EXPECT_EQ(page->proValue == 100, page->performance == action->mainRequest);
      offered.insert(page->performance);
      // Set directly instead of by SelectChara(), which would leave SelectIdol and take no further
      // pick.
      action->selectCharaNo = page->charaIndex;
      action->JudgeSuccess();
      ++picked[page->proValue];
      worked[page->proValue] += action->isSuccess;
    }
  }
  EXPECT_GE(offered.size(), 2u);
  // Chance stays in play, hence five points to either side: pages that say 30 may work in 25 to 35
  // of 100 picks.
  for (auto& [chance, times] : picked) EXPECT_NEAR(worked[chance] * 100.0 / times, chance, 5);

  // The one whom the host has called has no page.
  action->SelectChara(-1);
  EXPECT_EQ(action->mode, Mode::SelectIdol);
  // Without a page her chance is 0 and her performance falls back to Talk, which is why the first
  // talk of FailedList is expected below.
  action->SelectChara(corner->GetSelectIndex());
  EXPECT_FALSE(action->isSuccess);
  frames(20);
  EXPECT_EQ(action->talkManager->MessageList, action->talkManager->FailedList);
  EXPECT_EQ(action->talkManager->listIndex, 0);
}

TEST_F(CornerTest, PassionAndScore) {
  open({3, 5, 6});
  ASSERT_TRUE(goesTo(Mode::SelectIdol));
  int called = corner->GetSelectIndex(), sent = (called + 1) % 3, other = (called + 2) % 3;
  action->selectCharaNo = sent;
  // Passion adds up: 0.3 for OK, then 0.6 more for Excellent.
  for (auto [result, passion] :
       {std::pair{CornerAction::Reaction::OK, 0.3f}, {CornerAction::Reaction::Excellent, 0.9f}}) {
    action->result = result;
    action->PassionUp();
    EXPECT_FLOAT_EQ(passions()[called], passion);
    EXPECT_FLOAT_EQ(passions()[sent], passion);
    EXPECT_EQ(passions()[other], 0);
  }

  struct Case {
    float passion, ability;
    int score;
  };
  // 7.9 counts as 7, and full passion adds 3.5, cut to 3; 0.4 adds 0.7, which is cut to 0; 0.8
  // adds 20 to 100; and 0.2 is raised to 1.
  for (auto& [passion, ability, score] : {Case{1, 7.9f, 10}, {0.4f, 7, 7}, {0.8f, 100, 120}, {0, 0.2f, 1}}) {
    for (int number = 0; number < 3; ++number) {
      action->cornerCount = number;
      // The other abilities are emptied, so that a score taken from the wrong corner's ability
      // shows.
      param(1).mParamater = {};
      param(1).mParamater[CornerAction::sParamTbl[number]] = ability;
      param(1).mParamater[Param::PASSION] = passion;
      action->AddScore();
      EXPECT_EQ(idols->Item(1)->mScore(), score) << passion << " " << ability;
    }
  }
}

// Viewers write from the request to the talk's end, and never over one another.
TEST_F(CornerTest, TheWallIsReadable) {
  open({3, 5, 6});
  auto& wall = *action->talkManager->audienceCommentManager;
  for (int i = 0; i < 20 && !wall.createComment; ++i) tap();
  ASSERT_TRUE(wall.node().activeInTree());
  int seen = 0, wanted = 0;
  for (int i = 0; i < 600; ++i) {
    frames(1);
    for (auto& comment : wall.AudienceCommentList) {
      // Indices rise by one with each comment, so this takes each of them once, and seen ends as
      // their number.
      if (comment->index < seen) continue;
      seen = comment->index + 1;
      wanted += comment->text->text() == wall.RequestComment.at(static_cast<int>(wall.mainRequest)).comment;
    }
    for (auto& one : wall.AudienceCommentList)
      for (auto& two : wall.AudienceCommentList) {
        // Both positions are of the middles, so two comments are clear of each other from half the
        // sum of their widths.
        float apart = two->node().localPosition().x - one->node().localPosition().x;
        if (one != two && one->row == two->row) {
          ASSERT_GE(std::abs(apart), (one->node().rect()->width() + two->node().rect()->width()) / 2);
        }
      }
  }
  EXPECT_GT(seen, 12);
  EXPECT_GT(wanted, seen / 2);
  ASSERT_TRUE(goesTo(Mode::SelectIdol));
  EXPECT_TRUE(wall.AudienceCommentList.empty());
  EXPECT_FALSE(wall.node().active() || wall.createComment);
}

TEST_F(CornerTest, ViewersTellWhatTheyThoughtOfIt) {
  openWindow();
  open({3, 5, 6});
  auto& wall = *action->talkManager->audienceCommentManager;
  ASSERT_TRUE(goesTo(Mode::SelectIdol));
  frames(15);
  action->SelectCharaWithButton(0);
  for (int i = 0; i < 20 && !wall.createComment; ++i) tap();
  frames(60);
  picture("variety_wall");
  ASSERT_FALSE(wall.AudienceCommentList.empty());
  // Whether it worked is left to chance, so the expected side is read from isSuccess. A request
  // still among them would fail too.
  for (auto& comment : wall.AudienceCommentList)
    EXPECT_TRUE(std::ranges::any_of(wall.ResponseComment, [&](auto& said) {
      return comment->text->text() == (action->isSuccess ? said.SuccessComment : said.FailedComment);
    })) << comment->text->text();
}

// What the viewers have asked for works, whoever does it; anything else works as her page has said.
TEST_F(CornerTest, InTheKitchenThePlayerChoosesWhatSheDoes) {
  using Reaction = CornerAction::Reaction;
  open({3, 5, 6});
  // Replaces the talks that SetSceneManager took; with these the kitchen opens.
  action->talkManager->take(4);
  auto& kitchen = *action->kitchen;
  for (bool isAsked : {true, false}) {
    ASSERT_TRUE(goesTo(Mode::SelectIdol));
    frames(15);
    action->SelectCharaWithButton(0);
    // Overrides what chance has decided, so that only the kitchen can turn it into a success.
    action->isSuccess = false, action->result = Reaction::OK;
    // The drum isn't turned in either round, and what it then stands at counts as Talk: wanted in
    // the first round, not in the second.
    action->mainRequest = isAsked ? Performance::Talk : Performance::Knowledge;
    frames(30);
    ASSERT_TRUE(kitchen.node().active());
    EXPECT_FALSE(action->talkManager->node().active());
    if (isAsked)
      press("決定");
    else
      frames(305);  // nothing is pressed in time
    frames(3);
    EXPECT_EQ(textAt(kitchen.node(), "drum/txt"), isAsked ? "Excellent" : "OK");
    EXPECT_EQ(action->isSuccess, isAsked);
    EXPECT_EQ(action->result, isAsked ? Reaction::Excellent : Reaction::OK);
    frames(40);
    EXPECT_FALSE(kitchen.node().active());
    EXPECT_EQ(action->mode, Mode::TalkIdol);
  }
}

TEST_F(CornerTest, ATapTooManyChoosesNobody) {
  open({3, 5, 6});
  ASSERT_TRUE(goesTo(Mode::Introduction));
  // The pages come up while these taps and the three below go on. The plates are enabled only 0.35
  // seconds later, so none of the taps may pick anybody.
  while (action->mode == Mode::Introduction) {
    platform::InputFeed::tap({667, 120});  // where a page will lie
    frames(2);
  }
  for (int i = 0; i < 3; ++i) {
    platform::InputFeed::tap({667, 120});
    frames(2);
  }
  EXPECT_EQ(action->mode, Mode::SelectIdol);
  frames(15);
  auto page = action->directionManager->direction[1];
  platform::InputFeed::tap(platform::EventSystem::screenPoint(page->node()));
  frames(3);
  EXPECT_EQ(action->mode, Mode::SelectDirection);
  EXPECT_EQ(action->selectCharaNo, page->charaIndex);
}

TEST_F(CornerTest, DoubtsComeAndGo) {
  open({3, 5, 6});
  ASSERT_TRUE(goesTo(Mode::SelectIdol));
  auto gripes = platform::Node::any("thoughts")->component<IdolGripeManager>();
  // Perhaps nobody had doubts in this round, and then it is hidden.
  gripes->node().setActive(true);
  for (auto& [slots, places] :
       {std::pair{std::vector{1}, std::set{0}}, {std::vector{0, 2}, std::set{1, 2}}}) {
    // Marks 100 apart make the place readable from x: 200 is mark 2.
    for (int i = 0; i < 3; ++i)
      gripes->positionList[i]->setLocalPosition({100.f * static_cast<float>(i), 0, 0});
    gripes->OnInitialize(idols, slots);
    std::set<int> seen;
    // Each step lasts a whole CHANGE_TIME, so the balloon is there in one and gone in the next;
    // eight appearances let two idols take turns.
    for (int i = 0; i < 16; ++i) {
      frames(1, IdolGripeManager::CHANGE_TIME);
      EXPECT_EQ(gripes->balloon->active(), i % 2 == 0);
      seen.insert(platform::nearest(gripes->balloon->localPosition().x / 100));
    }
    EXPECT_EQ(seen, places);
  }
}

// A talk without them would bring no passion and no score.
TEST_F(CornerTest, EveryProgrammeHasItsTalks) {
  // Keeps, for each talk, the lines whose speaker comes after ZoomUp in the enum, so the check
  // relies on that order.
  auto events = [](const Programme::Talks& talks) {
    std::vector<std::vector<Speaker>> found;
    for (auto& talk : talks) {
      found.emplace_back();
      for (auto& line : talk->ParamList)
        if (line.speaker > Speaker::ZoomUp) found.back().push_back(line.speaker);
    }
    return found;
  };
  // Order counts: Evaluated stands before the viewers write again, and the score comes last.
  std::vector<std::vector<Speaker>> asks(3, {Speaker::RequestCommentStart}),
      pays(3, {Speaker::Evaluated, Speaker::RequestCommentStart, Speaker::AddScore});
  for (int id = 1; id <= 4; ++id) {
    auto made = platform::Templates::create("Prefabs/Scenes/MiniGame/MG02/Corner/Talk/programme_" +
                                            std::to_string(id));
    auto programme = made->component<Programme>();
    EXPECT_EQ(events(programme->IntroductionList), asks);
    EXPECT_EQ(events(programme->TalkList), pays);
    EXPECT_EQ(events(programme->FailedList), pays);
    // The wall looks a request up by the number of its performance, so each entry must stand at
    // its own.
    for (int i = 0; i < 3; ++i)
      EXPECT_EQ(programme->RequestComment.at(i).performance, static_cast<Performance>(i));
  }
}

TEST_F(CornerTest, AFlickTurnsTheDrum) {
  using Choice = DirectActionManager::Choice;
  openWindow();
  open({3, 5, 6});
  tap();
  auto drum = platform::Node::any("kitchen")->component<DirectActionManager>();
  // Its own steps would otherwise go on beside the drum.
  action->setEnabled(false);
  drum->node().setActive(true);
  drum->OnInitialize(action);
  frames(1);
  auto text = [&](const char* path) { return textAt(drum->node(), path); };
  EXPECT_EQ(text("counter/txt"), "あと10秒");
  struct Case {
    platform::Vec2 from, way;
    int frames;
    Choice choice;
  };
  constexpr platform::Vec2 kDrum(520, 100), kBeside(60, 100);
  // Each case starts where the last one ended. The drum begins at B, and three bad flicks leave it
  // there; then it goes to C, stays there at the second flick since it doesn't run round, comes
  // back to B, goes to A and stays there.
  for (auto& [from, way, steps, choice] : {Case{kDrum, {0, 60}, 3, Choice::B},
                                           {kDrum, {0, 20}, 3, Choice::B},    // too short
                                           {kBeside, {0, 60}, 3, Choice::B},  // not on it
                                           {kDrum, {0, 60}, 66, Choice::B},   // too slow
                                           {kDrum, {0, 60}, 3, Choice::C},
                                           {kDrum, {0, 60}, 3, Choice::C},
                                           {kDrum, {0, -60}, 3, Choice::B},
                                           {kDrum, {0, -60}, 3, Choice::A},
                                           {kDrum, {0, -60}, 3, Choice::A}}) {
    platform::InputFeed::drag(from, from + way, steps);
    frames(steps + 2);
    EXPECT_EQ(drum->choice, choice);
    EXPECT_EQ(text("drum/txt"), DirectActionManager::FlipText[static_cast<int>(choice)]);
  }
  frames(30);
  picture("variety_kitchen");
  drum->OnSetResultText(CornerAction::Reaction::Good);
  // The time has to stand still once a result is shown.
  float left = drum->selectTime;
  frames(5);
  EXPECT_EQ(text("drum/txt"), "Good");
  EXPECT_EQ(drum->selectTime, left);
  EXPECT_FALSE(drum->node().find("drum/up")->active() || drum->node().find("drum/down")->active());
}

}  // namespace
}  // namespace Vexa::Scenes::MiniGame::MG02::Corner

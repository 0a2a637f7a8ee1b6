/*
 * Checks the lesson from the choice of an idol to the windows that tell what came of it.
 * LessonTest fills the global stores with a few idols and photos and hands out small server
 * records, and its tests call single parts directly. LessonFrameTest builds on it and drives a
 * whole LessonFrame by taps. As views move on through animations and timers, the tests run frames
 * until a condition holds or a limit is reached. The stores outlive a test, so the fixture empties
 * them at its end.
 */
#include <gmock/gmock.h>

#include "framework/core/time.h"
#include "framework/json/record.h"
#include "framework/ui/testing/screen_test.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/testing/game_cameras.h"
#include "game/data/auto_play.h"
#include "game/data/testing/master_data.h"
#include "game/lesson/bonus_view.h"
#include "game/lesson/daily_result_view.h"
#include "game/lesson/effect_skill_list.h"
#include "game/lesson/lesson_frame.h"
#include "game/lesson/parameter_up.h"
#include "game/lesson/skill_appeal_get.h"
#include "game/ui/training/resource_db.h"
#include "platform/templates/templates.h"

namespace Vexa::Scenes::Drama {
namespace {

using namespace ::HttpRequest;
using platform::Node;
using platform::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using UiManager = QRVFW::uGUI::Manager;

template <class T>
platform::Shared<T> read(const std::string& json) {
  return QRVFW::Common::Json::readRecord<T>(json);
}

// Five idols of whom the player has photos 11 to 15, each with a skill.
class LessonTest : public QRVFW::uGUI::ScreenTest {
 protected:
  // The data has gaps on purpose of the tests below: photo 14 has no skills, link skill 3 names an
  // idol 99 who doesn't exist, and only boost types 1 and 7 are known.
  LessonTest() : ScreenTest(makeGameCameras) {
    auto boot = Node::create("boot");
    boot->add<QRVFW::Common::Time::Manager>();
    boot->add<Util::Loader::Manager>();
    addMasterData(R"({
      "Character":[{"id":1,"alias":"a1","name":"汐音","like_param":1},{"id":2,"alias":"a2","name":"つづみ","like_param":3},
                   {"id":3,"alias":"a3","name":"硯"},{"id":4,"alias":"a4","name":"こだま"},{"id":5,"alias":"a5","name":"ささら"}],
      "Card":[{"id":11,"name":"朝","rarity":3,"param":[0,9,9,9,9,9,9],"skill_list":[{"id":111,"text":"歌が伸びる","icon":"s"}]},
              {"id":12,"name":"昼","rarity":5,"param":[0,9,9,9,9,9,9],"skill_list":[{"id":121},{"id":122}]},
              {"id":13,"name":"夕","rarity":4,"param":[0,9,9,9,9,9,9],"skill_list":[{"id":131}]},
              {"id":14,"name":"夜","rarity":3,"param":[0,9,9,9,9,9,9]}],
      "CardLv":[{"rarity":3,"lv":1,"rate":1000},{"rarity":4,"lv":1,"rate":1000},{"rarity":5,"lv":1,"rate":1000}],
      "CharacterSkill":[{"id":7,"name":"朝の声"},{"id":8,"name":"夜の声"}],
      "LinkSkill":[{"id":3,"name":"潮風","rarity":2,"minigame_type":1,"minigame_id":1,"chara1":1,"chara3":3,"chara5":99}],
      "Minigame":[{"id":50,"name":"うた","type":1,"program_id":1,"cast1":"一","cast2":"二","cast3":"三","cast4":"四","cast5":"五"}],
      "MinigameType":[{"type":1,"name":"ライブ","para":[false,true,true,false,false,true,false]}],
      "LessonType":[{"type":2,"name":"歌","anime":2,"para":[0,3,0,0,0,1,0],"gadget":[{"k":2,"v":"nothing","i":1}]}],
      "ChapterBoostType":[{"id":1,"name":"一"},{"id":7,"name":"七"}]})");
    // Master data only describes idols and photos; these records make them the player's own. Photo
    // 99, used in day(), gets none and so counts as not owned.
    for (int id = 1; id <= 5; ++id)
      CharaData::update(read<Chara::SvChara>("{\"id\":" + std::to_string(id) + "}"));
    for (int id = 11; id <= 14; ++id)
      CardData::update(read<Card::SvCard>("{\"base_id\":" + std::to_string(id) + ",\"lv\":1}"));
  }
  // Auto play and the stores are global. Left as they are, they would reach into the next test,
  // which might then close its windows by itself.
  ~LessonTest() override {
    Training::ADVAutoPlayManager::Instance().isAutoPlay = false;
    Training::Scene::ResourceDB::Close();
    CharaData::DataClear();
    CardData::DataClear();
  }

  // Idol 3 leads in score, but is the partner and can't be chosen.
  static platform::Shared<Adv::SvAdvChapterEvent> day(int pair = 0) {
    // Idols 1 and 2 share a score of 900, so that something other than the score must decide
    // between them. Target 77 and card 99 exist nowhere and have to be dropped. A pair of 0 means
    // a lesson without a partner.
    return read<Adv::SvAdvChapterEvent>(
        R"({"sub_text":"波止場","boost":{"item":[1],"card_skill":[]},"lesson":{"type":2,"pair":)" +
        std::to_string(pair) + R"(,"start_text":"歌う","chara_list":[
      {"chara_id":1,"score":900,"up_param":[5,30,0,0,0,12,0],"card_list":[{"card_id":11,"skill_id":[111],"tgt":[2,77,1]},{"card_id":99,"skill_id":[1]}]},
      {"chara_id":2,"score":900,"up_param":[0,20],"up_chara":[4],"card_list":[{"card_id":12,"skill_id":[121,122]}],"sp_disp":[{"k":2,"v":"1.5"}]},
      {"chara_id":3,"score":990,"exclusion":true},
      {"chara_id":4,"score":100,"card_list":[]},
      {"chara_id":5,"score":100}]}})");
  }
  static Records<Adv::SvAdvChara> unit() {
    return {read<Adv::SvAdvChara>(R"({"chara":[1],"card":[-1,11],"cond":4})")};
  }
  static platform::Shared<Adv::SvAdvMinigameBorder> border() {
    return read<Adv::SvAdvMinigameBorder>(
        R"({"minigame_id":50,"border_b":500,"border_a":800,"border_s":1000})");
  }
  static Lesson::Minigame game() { return Context::data().basedata()->GetMinigameBase(50); }
  // Looks before each frame and once more after the last, so a condition that already holds costs
  // no frame, and one that comes true in the very last frame still counts.
  template <class Condition>
  static bool comes(Condition isThere, int most = 600) {
    while (most-- > 0 && !isThere()) frames(1);
    return isThere();
  }
  static std::vector<std::string> texts(const Node& node) {
    std::vector<std::string> all;
    // Empty and inactive texts are left out, so a comparison covers just what a player could read,
    // in the order of the nodes.
    for (auto& text : node.componentsBelow<platform::Text>())
      if (!text->text().empty() && text->isActive()) all.push_back(text->text());
    return all;
  }
};

// ---------------------------------------------------------------- who can be chosen

TEST_F(LessonTest, CandidatesStandAroundTheFirst) {
  // The list runs from 1 to 5. The first idol takes the middle, and the others go in turn to her
  // right and left: 2 right, 3 left, 4 right, 5 left.
  auto idols = Lesson::MakeCandidates(*day()->lesson, unit(), game());
  std::vector<int> order;
  for (auto& idol : idols) order.push_back(idol.CharaId);
  EXPECT_THAT(order, ElementsAre(5, 3, 1, 2, 4));
  auto& first = idols[2];
  EXPECT_EQ(first.cast_name, "一");
  // Her up_param is 5, 30, 0, 0, 0, 12, 0. Entry 0 isn't a parameter and zeros are dropped, which
  // leaves types 1 and 5.
  ASSERT_EQ(first.UpParam.size(), 2u);
  EXPECT_EQ(first.UpParam[1].type, 5);
  ASSERT_EQ(first.CardAndSkillList.size(), 1u);  // the player doesn't have the other
  // The targets were 2, 77 and 1; no idol has the id 77.
  EXPECT_THAT(first.CardAndSkillList[0].tgtIdolList, ElementsAre(2, 1));
  EXPECT_EQ(first.condition, 4);
  EXPECT_TRUE(first.isFavourite(1));
  EXPECT_EQ(idols[3].GetPairBonusRate(), "1.5");

  // With equal scores the skills decide; the partner doesn't count.
  EXPECT_EQ(idols[static_cast<std::size_t>(Lesson::Recommended(idols))].CharaId, 2);
  // With the skills level too, idol 1 at place 2 is preferred to idol 2 at place 3.
  idols[3].skill_count = idols[2].skill_count;
  EXPECT_EQ(idols[static_cast<std::size_t>(Lesson::Recommended(idols))].CharaId, 1);
  EXPECT_EQ(Lesson::Recommended({}), -1);
}

TEST_F(LessonTest, StarsTellHowManyPhotosHelp) {
  struct Case {
    std::vector<int> skills;  // of each photo
    int badge;
  };
  // The badge is no plain count of photos: having none gives 2, like one photo with a skill, while
  // one photo without skills gives 0.
  for (auto& expected :
       std::vector<Case>{{{}, 2}, {{1}, 2}, {{0}, 0}, {{1, 0}, 1}, {{1, 2, 0}, 3}, {{1, 1, 1}, 4}}) {
    Lesson::ChoiceCharaData idol;
    // Only the number of skills matters here, so the ids are all 0 and there is no card.
    for (int count : expected.skills)
      idol.CardAndSkillList.push_back({nullptr, std::vector<int>(static_cast<std::size_t>(count)), {}});
    EXPECT_EQ(Lesson::CellChara::View::BadgeOf(idol), expected.badge) << expected.skills.size();
  }
}

TEST_F(LessonTest, RarePhotosComeFirst) {
  std::vector<Lesson::CardAndSkill> photos;
  for (int id : {11, 12, 13, 14}) photos.push_back({CardData::getByBaseId(id), {1}, {}});
  // The last photo loses its skill and must drop out. The others have rarities 3, 5 and 4, so
  // their indexes come back as 1, 2, 0.
  photos.back().SkillIdList.clear();
  EXPECT_THAT(Lesson::SkillCutin::View::GetPhotoRarityOrder(photos), ElementsAre(1, 2, 0));
}

TEST_F(LessonTest, PhotosMoveOnAsTheNextOnesCome) {
  using Slot = Lesson::SkillCutin::MoveCell::View;
  // Holds the template read below, which has to stay alive while the loop copies it.
  std::vector<std::shared_ptr<Node>> kept;
  // A slot made by hand with just the nodes that its cell refers to.
  platform::Templates::read("slot",
                            "<node namespace='Vexa.Scenes.Drama.Lesson.SkillCutin'><Animator/>"
                            "<MoveCell.View root_anim='.' skill_card_base='card'/><node name='card'/></node>",
                            [&](std::shared_ptr<Node> root) { kept.push_back(std::move(root)); });
  ASSERT_EQ(kept.size(), 1u);
  constexpr int kLast = 2;
  // The first one goes furthest.
  for (auto [id, step] : {std::pair(0, "03"), {1, "02"}, {kLast, "01"}}) {
    // The step follows from the distance to the last slot: of three, id 0 plays 03, id 1 plays 02
    // and id 2 plays 01.
    auto slot = Node::copy(kept[0].get(), UiManager::Root())->component<Slot>();
    int entered = 0;
    slot->SetStatus(id, kLast, {CardData::getByBaseId(11), {111}, {}});
    slot->Entry({slot.get(), [&] { ++entered; }});
    std::string played;
    // The animator also passes through states that aren't steps, so the last name beginning with 0
    // is kept rather than the state at the end.
    for (int i = 0; i < 60; ++i, frames(1))
      if (auto now = slot->component<platform::Animator>()->current().name; now.starts_with("0"))
        played = now;
    EXPECT_EQ(played, step);
    EXPECT_EQ(entered, 1);
  }
}

// ---------------------------------------------------------------- the lesson

// Nothing can be loaded here: neither idols nor voices, props, controllers or effects.
class LessonFrameTest : public LessonTest {
 protected:
  LessonFrameTest() {
    // The frame hands over next and goes on when it is called. A listener that forgot it would
    // leave the lesson waiting.
    frame->OnClickIdol.add({frame.get(), [this](platform::Callback<> next) {
                              ++told;
                              next();
                            }});
  }
  // Waits until the top view is active and then a little longer, so that taps meet a view that has
  // come in. Without a game the border is null and there is no goal.
  void open(int pair = 0, bool hasGame = true) {
    frame->node().setActive(true);
    frame->SetChoiceFrames(day(pair), unit(), hasGame ? border() : nullptr);
    ASSERT_TRUE(comes([&] { return frame->getLessonTop()->node().active(); }));
    frames(15);
  }
  // The index is a place in the row and not an idol's id: places 0 to 4 hold idols 5, 3, 1, 2 and
  // 4.
  void tap(int index) {
    frames(12);
    frame->getLessonTop()->GetSelectFrame(index)->SelectBtn()->click();
  }
  // Gives an empty reference when no mask is there, which the tests use to see that it was taken
  // away.
  static Ref<Training::Calendar::UI::MaskView> mask() {
    return UiManager::Root()->componentBelow<Training::Calendar::UI::MaskView>();
  }
  // Members are made after the base class, which sets up the screen, and before the constructor's
  // body, which adds the listener to this frame.
  Ref<LessonFrame> frame = UiManager::Create<LessonFrame>("Prefabs/Scenes/Drama/LessonFrame");
  int told = 0;
};

TEST_F(LessonFrameTest, TheSecondTapDecides) {
  open();
  EXPECT_EQ(frame->ChoiceCharaID(), -1);
  tap(1);  // the partner
  EXPECT_EQ(frame->ChoiceCharaID(), -1);
  tap(3);
  EXPECT_EQ(frame->ChoiceCharaID(), 2);
  // Idol 2 is chosen, and her up_chara names 4, so the frame of idol 4 must show that she gains as
  // well.
  EXPECT_TRUE(frame->getLessonTop()->GetFrameByCharaId(4)->node().find("rises")->active());
  tap(2);
  EXPECT_EQ(frame->ChoiceCharaID(), 1);
  // A tap elsewhere takes the choice back, so the next tap on the same idol only chooses her
  // again.
  frame->OnClickOtherTap();
  EXPECT_EQ(frame->ChoiceCharaID(), -1);
  tap(2);
  frame->getLessonTop()->GetSelectFrame(2)->SelectBtn()->click();
  EXPECT_EQ(told, 1);
  // The decision has fallen, and a further click must not tell the story a second time.
  frame->getLessonTop()->GetSelectFrame(2)->SelectBtn()->click();
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(comes([&] { return frame->IsChoiced(); }));
  frame->Close();
  frame->End();
  EXPECT_EQ(frame->ChoiceCharaID(), 1);  // the story asks later
}

TEST_F(LessonFrameTest, TwoLessonsOfOneStoryPlayToTheirEnd) {
  // The same frame is used twice, so nothing of the first lesson may linger. The first round has a
  // partner, a goal and, at place 3, idol 2 with skills and a pair bonus; the second has no
  // partner and no goal, and idol 4 at place 4 has no photos.
  for (auto [pair, hasGame, idol] : {std::tuple(3, true, 3), {0, false, 4}}) {
    SCOPED_TRACE(pair);
    open(pair, hasGame);
    tap(idol);
    tap(idol);
    EXPECT_TRUE(comes([&] { return frame->IsChoiced(); }));
    frames(2);
    EXPECT_FALSE(mask());
    frame->Close();
    frame->End();
  }
  EXPECT_EQ(told, 2);
}

// Counts the frames from the deciding tap to the end, with 900 as the limit for a lesson that
// hangs. Tapping in each frame can't make it instant, as growth and practice accept taps only
// after two seconds. If the whole took 400 frames, the tapped one must stay under 300.
TEST_F(LessonFrameTest, TapsLeadThroughItSooner) {
  auto length = [this](bool taps) {
    open();
    tap(3);
    tap(3);
    int passed = 0;
    for (; !frame->IsChoiced() && passed < 900; ++passed, frames(1))
      if (taps && mask()) mask()->OnTapEvent();
    frame->Close();
    frame->End();
    return passed;
  };
  int whole = length(false);
  EXPECT_LT(whole, 900);
  EXPECT_LT(length(true), whole * 3 / 4);
}

TEST_F(LessonFrameTest, WithoutCandidatesTheStoryGoesOn) {
  frame->node().setActive(true);
  // A lesson without a chara_list has nobody to choose. It must be over at once, without a single
  // frame, and still tell the story exactly once.
  frame->SetChoiceFrames(read<Adv::SvAdvChapterEvent>(R"({"lesson":{"type":2}})"), {}, nullptr);
  EXPECT_TRUE(frame->IsOpen() && frame->IsChoiced());
  EXPECT_EQ(told, 1);
}

// ---------------------------------------------------------------- what came of it

TEST_F(LessonTest, ResultHasARowForEachWhoChanged) {
  // Idol 1 gets a row for her parameters, idol 2 likewise, and idol 5 for a condition that went
  // from 1 to 2. Idol 4 stays at 2 and gets none. Entry 0, where idol 1 goes from 0 to 9, isn't
  // shown.
  auto panel = DailyResultView::Create(true);
  panel->SetData(
      {read<Adv::SvAdvCharaUpParam>(R"({"chara_id":1,"old_param":[0,1,1,1],"new_param":[9,4,1,8]})"),
       read<Adv::SvAdvCharaUpParam>(R"({"chara_id":2,"old_param":[0,1,1,1],"new_param":[0,1,6,1]})")},
      {read<Adv::SvAdvMgmConditionUp>(R"({"chara_id":1,"old_cond":2,"cond":2})"),
       read<Adv::SvAdvMgmConditionUp>(R"({"chara_id":4,"old_cond":2,"cond":2})"),
       read<Adv::SvAdvMgmConditionUp>(R"({"chara_id":5,"old_cond":1,"cond":2})")});
  auto rows = panel->node().componentsBelow<DailyResultIdolParamCell>(true);
  ASSERT_EQ(rows.size(), 3u);
  for (auto& row : rows) EXPECT_EQ(row->node().find("back")->rect()->width(), 240);
  EXPECT_THAT(texts(rows[0]->node()), ElementsAre("+3", "+7"));
  EXPECT_THAT(texts(rows[1]->node()), ElementsAre("+5"));
  // Only her condition changed, so the row has no numbers.
  EXPECT_THAT(texts(rows[2]->node()), IsEmpty());

  int ended = 0;
  auto lent = Node::create("gauge", UiManager::Root());
  // The gauge is only lent to the panel, and ReturnItem must put it back below its former parent.
  panel->AddObj(lent);
  panel->StartEntry({panel.get(), [&] { ++ended; }});
  frames(20);
  panel->component<platform::Button>()->click();
  // The second click comes while the panel is already closing and mustn't report the end again.
  panel->component<platform::Button>()->click();
  frames(20);
  EXPECT_EQ(ended, 1);
  panel->ReturnItem();
  EXPECT_EQ(lent->parent(), UiManager::Root());
}

TEST_F(LessonTest, AutoModeClosesResults) {
  // With the end button disabled the click can't close the panel, so within the 40 frames only
  // auto mode can. The callback refers to a local variable, and so the panel is removed before the
  // function returns.
  auto closes = [](DailyResultView& panel) {
    bool isClosed = false;
    panel.DisableEndButton();
    panel.StartEntry({&panel, [&] { isClosed = true; }});
    panel.component<platform::Button>()->click();
    frames(40);
    panel.node().remove();
    return isClosed;
  };
  auto& autoPlay = Training::ADVAutoPlayManager::Instance();
  auto page = [](auto data) {
    auto panel = DailyResultView::Create(false);
    panel->SetData(data);
    return panel;
  };
  EXPECT_FALSE(closes(*page(PrizeData::List())));
  autoPlay.isAutoPlay = true;
  EXPECT_TRUE(closes(*page(PrizeData::List())));
  using Type = Training::ADVAutoPlayManager::AutoPlayType;
  // This kind of page doesn't follow auto mode alone; the player's setting for it must be on as
  // well.
  for (bool on : {false, true}) {
    autoPlay.setAutoPlayType(Type::SKIP_MEMBER_PRODUCE, on);
    EXPECT_EQ(closes(*page(std::vector{1, 2, 99})), on);
  }
}

TEST_F(LessonTest, SkillsAreToldOneAfterTheOther) {
  using UI::SkillAppealGet::View;
  auto skill = [](int id, int old, int lv) {
    return read<Chara::SvCharaSkillGet>("{\"old_lv\":" + std::to_string(old) +
                                        R"(,"skill":{"chara_id":1,"max_lv":5,"id":)" + std::to_string(id) +
                                        ",\"lv\":" + std::to_string(lv) + "}}");
  };
  auto name = [](View& view) { return textAt(view.node(), "root/name/txt"); };
  int ended = 0;
  // The list belongs to the second skill, the first has none. Photo 11 appears twice but counts
  // once, so the text names one photo and adds one other.
  auto photos = read<Adv::SvAdvCharaSkillTarget>(R"({"card_id":[11,11,12]})");
  auto view = View::Create({skill(7, 0, 1), skill(8, 0, 1)}, {nullptr, photos},
                           platform::Callback<>::always([&] { ++ended; }));
  view->Play();
  // Five frames are enough only if the view doesn't wait for a voice.
  ASSERT_TRUE(comes([&] { return view->state() == View::State::STAY; }, 5));  // her voice can't be had
  EXPECT_EQ(name(*view), "朝の声");
  EXPECT_EQ(textAt(view->node(), "root/skill/photo_name"), "");
  view->TapScreen();
  EXPECT_EQ(name(*view), "夜の声");
  EXPECT_TRUE(textAt(view->node(), "root/skill/photo_name").ends_with("　ほか1枚"));
  // This tap doesn't end the view yet; it takes one more.
  view->TapScreen();
  EXPECT_EQ(ended, 0);
  view->TapScreen();
  frames(20);
  EXPECT_EQ(ended, 1);

  Training::ADVAutoPlayManager::Instance().isAutoPlay = true;
  // Level 4 becomes 5 of at most 5, and the title must say so even before Play.
  auto mastered = View::Create(skill(7, 4, 5), nullptr, platform::Callback<>::always([&] { ++ended; }));
  EXPECT_EQ(textAt(mastered->node(), "root/skill_title/main"), "アイドルスキルレベルＭＡＸ！");
  mastered->Play();
  // Nobody taps here. Auto mode has to end the view, and ended goes from 1 to 2.
  EXPECT_TRUE(comes([&] { return ended == 2; }, 90));

  auto appeal =
      View::Create(read<Chara::SvCharaLinkSkillGet>(R"({"old_lv":1,"skill":{"id":3,"lv":2,"max_lv":5}})"),
                   "第1話", platform::Callback<>::always([&] { ++ended; }));
  // The names are those of idols 3 and 1, in this order; 99 is unknown and left out.
  EXPECT_EQ(textAt(appeal->node(), "root/appeal_info/names"), "「硯」＋「汐音」のスペシャルアピール獲得");
  appeal->Play();
  EXPECT_EQ(appeal->state(), View::State::STAY);
}

TEST_F(LessonTest, ExperienceFillsLevelByLevel) {
  using UI::SkillAppealGet::View;
  // The bar lacks 20 points to level 2 and then fills to 70 of 200, together the 90 gained. Steps
  // of 3 points fit this: 7 for the first stretch and 24 for the second. The value shown is what
  // is still needed, 200 - 70 = 130.
  auto gain = read<Chara::SvCharaSkillGet>(
      R"({"old_lv":1,"old_exp":80,"old_max_exp":100,"add_exp":90,"skill":{"id":7,"chara_id":1,"lv":2,"exp":70,"max_exp":200,"max_lv":5}})");
  auto view = View::Create(gain, nullptr, {});
  view->SetDataCommon(*gain);
  int steps = 0;
  // The gauge is moved by hand rather than by frames, so the steps can be counted; the limit of
  // 100 ends a gauge that never gets there.
  for (; view->isNowGaugeAnimation && steps < 100; ++steps) view->UpdateExpGaugeAnimation(false);
  EXPECT_EQ(steps, 7 + 24);
  EXPECT_EQ(textAt(view->node(), "root/exp/value"), "130");
  EXPECT_EQ(textAt(view->node(), "root/skill_info/level/value"), "2");
}

// ---------------------------------------------------------------- windows

TEST_F(LessonTest, WindowListsTheSkillsThatWorked) {
  using namespace Result::EffectSkillList;
  // The last argument picks the idol. Idol 2 has photo 12 with two skills; idol 1 has photo 11
  // with one, and her card 99 isn't owned and gets no row.
  auto window = View::Create(day()->lesson->chara_list, {}, 2);
  auto rows = window->node().componentsBelow<EffectSkillPhoto>(true);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->getSkillRoot()->children().size(), 2u);
  auto single = View::Create(day()->lesson->chara_list, {}, 1);
  rows = single->node().componentsBelow<EffectSkillPhoto>(true);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->getSkillRoot()->children().size(), 2u);  // the second one is empty
  EXPECT_FALSE(View::Create({}, {}, 1)->node().componentBelow<EffectSkillPhoto>(true));
}

TEST_F(LessonTest, BonusesAreListedAndSummedUp) {
  using namespace Lesson::Top;
  auto boost = read<Adv::SvAdvBoostInfo>(
      R"({"card_skill":[{"cid":11,"sid":111}],"total":[{"k":1,"v":5},{"k":4,"v":9},{"k":7,"v":3}],
      "cparam":[{"chara_id":2,"boost":[0,10,0,10,10,10,10]}]})");
  auto window = BonusView::Create({}, boost, Vexa::Sound::SE::SE_00_0002);
  // The pointer only tells the lambda which T to count and is never read. One frame runs first, so
  // that the page opened by the last press is there.
  auto count = [&]<class T>(T*) {
    frames(1);
    return window->node().componentsBelow<T>().size();
  };
  EXPECT_EQ(count((BonusInfoView*)nullptr), 1u);
  press("合計");
  // The totals have the kinds 1, 4 and 7, but no name is known for 4, which leaves two.
  EXPECT_EQ(count((BonusTotalParam*)nullptr), 2u);
  press("つづみ");
  EXPECT_EQ(count((TotalParamRoot*)nullptr), 3u);
  press("ボーナス");
  press("合計");
  EXPECT_EQ(count((BonusChara*)nullptr), 2u);
}

TEST_F(LessonTest, PhotoFlashesUpForFourSeconds) {
  auto effect = Node::create("effect");
  Node::create("null_card", Node::create("anim_root", effect));
  auto card = UiManager::Create<UI::ParameterUpCard>("Prefabs/UI/Adv/ui_parameter_up_card");
  card->SetObject(effect, 11);
  ASSERT_TRUE(card->node().componentBelow<Common::UI::CardImage::View>());
  // The two checks lie on either side of 120 frames, which are four seconds at 30 frames a second.
  frames(115);
  EXPECT_TRUE(card->node().active());
  frames(10);
  EXPECT_FALSE(card->node().active());
}

TEST_F(LessonTest, BadgeOfAnIdolShowsWhatFits) {
  auto badge = UiManager::Create<UI::ParameterUpChara>("Prefabs/UI/Adv/ui_parameter_up_chara");
  bool ended = false;
  badge->SetData(
      *read<Adv::SvAdvCharaUpParam>(R"({"chara_id":1,"old_param":[0,0,0,0,0],"new_param":[9,1,2,3,4]})"),
      {badge.get(), [&] { ended = true; }});
  // Setting the data alone keeps the badge hidden; playAnime brings it out.
  EXPECT_FALSE(badge->node().active());
  badge->playAnime();
  // Entry 0 with its 9 isn't a parameter, and of the four that rose only the first three have
  // room.
  EXPECT_THAT(texts(badge->node()), ElementsAre("1", "2", "3"));
  EXPECT_TRUE(comes([&] { return ended; }, 60));
}

}  // namespace
}  // namespace Vexa::Scenes::Drama

/*
 * Fills the shared mini-game state with a made-up unit of five and lets each button set off one
 * effect on it. show() prepares everything the buttons use: first the play's data in MGContext,
 * then the idols with their skills, then their models, the icon bar and the skill manager. The
 * buttons only read or change these objects and put most of what they create below `effects`.
 * destroy() releases what was loaded through static calls.
 */
#include "game/minigame/common/viewer/parts_page.h"

#include "game/common/common_load.h"
#include "game/data/context.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/effects/score_effect.h"
#include "game/minigame/common/effects/special_appeal.h"
#include "game/minigame/common/icons/passion_production.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/skills/rating_effect.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/common/windows/reward_window.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MGParts::Scene)
KNOWN(Vexa::Scenes::MGParts::View)

namespace Vexa::Scenes::MGParts {

using namespace Common;
using platform::Node;
using platform::Ref;
using P = MGCharcterParam;

namespace {

constexpr int kProgram = 101, kIdols = 5, kStageClothes = 100;
// The index is the place in the unit and the value the character's id, so the second place belongs
// to character 4.
constexpr int kPlaces[kIdols] = {1, 4, 2, 5, 3};  // who stands where

}  // namespace

// ---------------------------------------------------------------- a play that never begins

void View::show() {
  // Leaves before the stage is created, so nothing but the label changes.
  if (!Context::data().basedata()->hasMinigameBase()) return label->setText("nobody has logged in");
  stage_ = platform::Templates::create("Prefabs/Scenes/MiniGame/Test/FilmSet");
  figures = stage_->find("figures")->component<Vexa::Common::SDLoadManager>();
  film = stage_->find("film")->component<MGRenderTexCharacter>();
  auto& play = MGContext::data();
  // With the flag off the play isn't part of a chapter, and LeaveGame() would go back to the
  // choice of games.
  play.SetAdvFlg(false, {}, false);
  play.SetGameId(kProgram);
  std::vector<MGUseCharaData> unit;
  // The values differ from place to place so that the icons do too: condition falls from 4 to 0,
  // and passion goes from 1 over 0.58 down to 0.22. The first main score rises from 420 to 540
  // while the third falls from 510 to 350.
  for (int i = 0; i < kIdols; ++i)
    unit.push_back({.charId = kPlaces[i],
                    .mainUpScore = {420 + 30 * i, 380, 510 - 40 * i},
                    .subUpScore = 160,
                    .condition = 4 - i,
                    .passion = i == 0 ? 1 : 0.7f - 0.12f * static_cast<float>(i)});
  play.SetMGUseCharDataList(unit);
  game->InitCommonGameData();

  idols->Init();
  for (int i = 0; i < kIdols; ++i) {
    auto idol = std::make_shared<MGCharData>();
    idol->mCharaId = unit[i].charId;
    // The character number passed here counts from zero, unlike charId. `i % 3 ? 1 : 5` gives 5 to
    // places 0 and 3 and 1 to the others.
    idol->mMGCharcterParam->Initialize(unit[i].charId - 1, i, i + 1, unit[i].GetGameUseScore(), i % 3 ? 1 : 5,
                                       "", {}, 0, game->mPassionMax);
    idols->AddCharData(idol);
    // giveSkills() reads the idol's stand and character numbers, so it comes after Initialize().
    giveSkills(*idol->mMGCharcterParam);
  }
  std::vector<Vexa::Common::CharaModelData> models;
  // Each request hands its finished model to the idol at the same index. `i` is captured by value,
  // since the callback may run when the loop is long over. OnLink() and OnFilmed() depend on these
  // models.
  for (int i = 0; i < kIdols; ++i)
    models.push_back({.modelId = kStageClothes,
                      .charId = unit[i].charId,
                      .posId = i,
                      .parent = &figures->node(),
                      .act = {this, [this, i](auto& idol) { idols->Item(i)->mCharaManager = idol; }}});
  figures->GroupLoadData(models);
  SPAppealCutIn::PreLoad(play.GetCharIdList());
  icons->Initializ(idols, 1, {}, game->mPassionMax);
  game->CharaIconManager = icons;
  skills->Initializ(game, idols);
  game->AutoUI = make("Prefabs/UI/MG/ui_auto_play_display_MG")->component<MGAutoPlay>();
  game->MenuButton = MGMenuButton::Create(game);
  MGEffectLoad::DownLoadAsset();
  ScoreEffect::LoadData();
  MGResultEffect::Initialize();
}

void View::giveSkills(P& idol) {
  // The skill gets one record for each rank from 1 to 3, stored at rank - 1. They differ only in
  // id and rarity.
  HttpRequest::Records<MGSkillData::Base> bases(3);
  for (int rank = 1; rank <= 3; ++rank) {
    auto base = std::make_shared<MGSkillData::Base>();
    base->id = rank, base->rarity = rank, base->name = "潮風のアンコール",
    base->text = "全員の歌唱力がアップ";
    base->fire_rate = 100, base->fire_target = 3, base->fire_count = 2;
    base->type = 4, base->val_a = 10;
    bases[rank - 1] = base;
  }
  idol.mSkillData = {std::make_shared<MGSkillData>(idol.mStandNo % 3, idol.mCharaNo, 12, bases)};
}

// These are static and don't end with the page's own members, so each is released by hand before
// the base class cleans up.
void View::destroy() {
  MGMenuButton::Dispose();
  MGResultEffect::Dispose();
  ScoreEffect::Dispose();
  SPAppealCutIn::Dispose();
  DebugView::destroy();
}

Ref<Node> View::make(const char* path) { return platform::Templates::create(path, effects); }

// ---------------------------------------------------------------- one after the other

void View::OnPassion() {
  auto& play = MGContext::data();
  // Created below "behind" and not through make(), which would put it below `effects`.
  platform::Templates::create("Prefabs/Scenes/MiniGame/Common/PassionProduction", node().find("behind"))
      ->component<MGPassionProduction>()
      ->Entry(icons, play.GetConditionList(), play.GetPassionList(), game->mPassionMax);
}

void View::OnChoose() {
  icons->mIsEnable = true;
  for (auto& icon : icons->mMGCharaIconList) {
    icon->node().setActive(true);
    icon->BtnOn();
  }
  // Shows several states at once: a caution on the third icon, which is also the chosen one, and a
  // preview of 40 percent of the passion maximum on the second.
  icons->Item(2)->ShowCaution();
  icons->Item(1)->DrawPreGauge(true, game->mPassionMax * 0.4f);
  icons->CharaSelect(2);
}

void View::OnBuffs() {
  for (int i = 0; i < kIdols; ++i) {
    auto& idol = *idols->Item(i)->mMGCharcterParam;
    // A buff is given only when the number of its type isn't above the idol's index, so later
    // places get at least as many as earlier ones. Pressing the button again adds them once more.
    for (int type : {P::PARAM1, P::PARAM3, P::PASSION})
      if (type <= i) idol.AddBuff(std::make_shared<P::BuffData>(type, P::BuffType::MUL, nullptr, 0.2f));
    icons->Item(i)->AddTention("");
  }
}

void View::OnScore() {
  auto score = game->_GetScore(idols->mMGCharData, P::PARAM1);
  std::vector<ScoreEffect::Data> data;
  auto gauge = effects->find("gauge");
  // The score's lists are read by the same index as the icons, so both have to keep the unit's
  // order. Numbers start 120 above an icon and end at the gauge.
  for (int i = 0; i < kIdols; ++i)
    data.push_back({.mPos = icons->Item(i)->node().position() + platform::Vec3(0, 120, 0),
                    .mEndPos = gauge->position(),
                    .mNum = score.basescore[i],
                    .mNumSub = score.subscore[i],
                    .mNumPassion = score.passionscore[i],
                    .mNumSkill = score.skillscore[i],
                    .mBaseIconImage = game->GetParamIconImage(1),
                    .mSubIconImage = game->GetParamIconImage(6)});
  auto effect = make("Prefabs/Scenes/MiniGame/Common/ScoreEffect")->component<ScoreEffect>();
  effect->SetEffectNull(gauge);
  effect->SetNumberRoot(effects);
  // The label shows the total only when the effect calls back with it.
  effect->SetData(std::move(data), score.total,
                  {this, [this](int total) { label->setText(std::to_string(total)); }});
}

void View::OnRating() {
  using Type = MGResultEffect::EffectType;
  // The five presses go through the effect types 0 to 4; the first three pass true for the flag
  // and the last two false.
  MGResultEffect::ShowEffetc(static_cast<Type>(rating_), effects, effects, rating_ < 3,
                             MGSkillEffect::EffectType::Live);
  // After 4 comes 0 again.
  rating_ = (rating_ + 1) % 5;
}

void View::OnSkill() { skills->CheckAction(MGSkillManager::TriggerType::PART_SINGER); }

void View::OnAppeal() {
  auto window = make("Prefabs/UI/MG/MG_SpAppeal_window02")->component<MGSpAppealWindow>();
  auto skill = std::make_shared<HttpRequest::Chara::SvLinkSkillBase>();
  skill->name = "みんなの灯台", skill->rarity = 1, skill->score_value = 60, skill->value_up = 5;
  skill->chara1 = 1, skill->chara2 = 2, skill->chara3 = 3;
  window->SetData(icons, 1, 4, skill);
  constexpr float kNamed = 4, kShown = 8;
  // Both waits start now, so the score pops up after 4 seconds and the window leaves 4 seconds
  // after that, not 8.
  startRoutine(
      MiniGameDataManager::WaitSeconds(kNamed, {window.get(), [window] { window->PopScore(14820); }}));
  startRoutine(MiniGameDataManager::WaitSeconds(kShown, {window.get(), [window] { window->Out(); }}));
}

void View::OnWipe() {
  auto wipe = make("Prefabs/Scenes/MiniGame/Common/SpecialAppealWipe");
  auto animator = wipe->component<platform::Animator>();
  auto receiver = wipe->component<SPWipe::AnimReceiver>();
  // The wipe drives itself: the end of "In" triggers "Out", and the end of "Out" removes the node.
  // Both callbacks are set before "In" is triggered, so neither end can be missed.
  receiver->onInEnd = {this, [animator] { animator->setTrigger("Out"); }};
  receiver->onOutEnd = {this, [wipe] { wipe->remove(); }};
  animator->setTrigger("In");
}

// The unit's small idols come from the server.
void View::OnLink() {
  // Runs once the prefab has been loaded and works on a copy below `effects`, so the loaded node
  // itself stays unchanged.
  auto perform = [this](const Ref<Node>& cutIn) {
    auto appeal = Node::copy(cutIn, effects);
    HttpRequest::Chara::SvLinkSkillBase skill;
    skill.chara1 = 1, skill.chara2 = 2;
    appeal->component<SPAppealCutIn>()->SetCharaData(
        skill, idols, {}, {}, {this, [this, appeal] {
                                 // The models go back below `figures` before the cut-in is
                                 // removed; one that still hung below it would be removed with it.
                                 // Passing false keeps their local placement instead of their
                                 // place in the world.
                                 for (auto& idol : idols->mMGCharData)
                                   idol->mCharaManager->node().setParent(&figures->node(), false);
                                 appeal->remove();
                               }});
  };
  MGCommonLoad<Node>("link_cutin_005.prefab", {}, {this, perform});
}

void View::OnFilmed() {
  std::vector<Ref<Vexa::Common::SDCharacter>> unit;
  // Takes the models that the callbacks in show() have stored, so the group must have been loaded
  // before.
  for (auto& idol : idols->mMGCharData) unit.push_back(idol->mCharaManager);
  film->SetCharacterData(unit, "Reaction.controller");
  film->ShowChar(0, CharReactionType::Good, 0, "");
  auto picture = node().find("picture")->component<platform::RawImage>();
  // The picture shows the texture into which the film set draws the idols, and is switched on only
  // after it has one.
  picture->setTexture(film->GetTexture());
  picture->node().setActive(true);
}

void View::OnRewards() { UI::RewardItemWindow::View::Create(kProgram); }

}  // namespace Vexa::Scenes::MGParts

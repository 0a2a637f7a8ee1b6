/*
 * Leads the play from the last cut to the results. Steps that take time leave the state parked,
 * and the callback of an animation, a wait or a routine sets the next one. playClimax polls the
 * game until it ends, filmClimax has the pictures made, and checkAppeal opens the appeal's window
 * after a success before the pictures are shown. That window, spAppealTitle, later decides whether
 * scoreAppeal runs; filmNum and filmCnt lead through the pictures. lastWord and writeResult gather
 * what the results need.
 */
#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/filming/photographing.h"
#include "platform/templates/templates.h"

// The climax: cheers for the idols, pictures of what they made of it, and the special appeal if it succeeds.
namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

using Common::SPWipe::AnimReceiver;
using Cue = Vexa::Sound::SE_MINIGAME;
using Sounds = Util::Sound::Player;
using platform::Routine;
using platform::Templates;
using platform::Wait;

// ---------------------------------------------------------------- on the way there

void MGPhotographing::directorSpeaks() {
  if (actionManager->TimeLineData) actionManager->TimeLineData->node().remove();
  Sounds::Play(Cue::SE_20_0085);
  auto& director = actionManager->Director;
  director->SetText(Director::kNextLine);
  actionManager->ScoreGauge()->component<platform::Animator>()->setTrigger("out");
  actionManager->CharaIconManager->component<platform::Animator>()->setTrigger("out");
  director->node().setActive(true);
  auto leave = [this] { directorLeaves({this, [this] { state = eState::ClimaxInit; }}); };
  auto goOn = [this, leave] {
    actionManager->Director->SetText(Director::kNextLine);
    wait(1, {this, leave});
  };
  // The first line stands for 2.5 seconds and the second for one. ClimaxInit comes only when the
  // director's exit has ended, not when it begins.
  wait(2.5f, {this, goOn});
}

void MGPhotographing::directorLeaves(platform::Callback<> left) {
  auto& director = *actionManager->Director;
  // The director leaves twice, here and after lastWord, so onEnd is replaced for each exit. It is
  // set before the trigger that leads to it.
  director.onEnd = {this, [this, left] {
                      actionManager->Director->node().setActive(false);
                      left();
                    }};
  director.Anim()->setTrigger("onOut");
}

// ---------------------------------------------------------------- the game

void MGPhotographing::ClimaxSceneInit() {
  constexpr int kWidth = 1334, kHeight = 750, kSamples = 4, kFiveCheers = 203;
  world_->setActive(true);
  // The camera draws the idols into a texture, which the UI then shows. The target has to be set
  // before the next step reads it back.
  charaRenderCamera->setTarget(platform::Texture::makeTarget(kWidth, kHeight, true, kSamples));
  charaRenderTex->setTexture(charaRenderCamera->target());
  charaRenderTex->setEnabled(true);
  if (actionManager->MenuButton)
    actionManager->MenuButton->SetInteractable(Common::MGMenuButton::eButtonType::Auto, true);
  // The game is prepared before the banner exists, since the banner's callback activates its node.
  apChanceAct->OnInitialize(actionManager->CharaIconManager, this);
  // One matching item is enough. The flag is only ever raised here, so a value set earlier stays.
  for (auto& item : MGContext::data().UseItemList)
    if (item && item->effect_type == kFiveCheers) isFiveBullet = true;
  Sounds::PlayBGM(Util::Sound::BGM_ID::bgm_01_0017);
  Sounds::Play(Cue::SE_20_0079);

  auto banner = Templates::create("Prefabs/UI/MG/ui_SpecialAppealEntry", root)
                    ->component<Common::MGSpecialAppealEntry>();
  banner->SetText("みんなにエールを届けよう！");
  banner->onOutEnd = {this, [this] {
                        // This is bound before the node becomes active, so that the game finds it
                        // in place from its first frame.
                        apChanceAct->SetSDAnimAct = {this, [this] { SetCharAnimStateId(); }};
                        apChanceAct->node().setActive(true);
                        wait(0.5f, {this, [] { Sounds::Play(Cue::SE_20_0110); }});
                      }};

  for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry) {
    if (!idol) continue;
    auto base = Context::data().basedata()->GetCharaBase(idol->mCharId);
    auto& controllers = actionManager->ClimaxAnimatorAry;
    // motion_id counts from 1, so 3 picks controller 2. A motion_id of 0 becomes -1 and then a
    // huge unsigned number, which the bounds check below turns into controller 0, the one for
    // idols without base data too.
    std::size_t nature = base ? base->motion_id - 1 : 0;
    idol->node().setParent(modelRoot, false);
    idol->LoadController(controllers[nature < controllers.size() ? nature : 0]);
    idol->node().setActive(false);
  }
  bindClimaxFilm();
}

void MGPhotographing::SetCharAnimStateId() {
  auto ids = MGContext::data().GetCharIdList();
  // The index in the list of ids is also the position of the idol, so both have to keep the same
  // order. A missing idol or a disabled animator is passed over.
  for (std::size_t i = 0; i < ids.size(); ++i)
    if (auto idol = MGContext::data().SDCharaData()[static_cast<int>(i)];
        idol && idol->mAnimator && idol->mAnimator->enabled())
      idol->mAnimator->setInteger("charId", ids[i]);
}

void MGPhotographing::playClimax() {
  apChanceAct->OnUpdate();
  if (!apChanceAct->IsEnd) return;
  // Leaving AppealChance at once keeps the next frame from filming the climax a second time while
  // the timeline is still being made.
  state = eState::Wait;
  // After a failure the pictures are taken in low tension; developClimax ends it when they are
  // done.
  if (!apChanceAct->IsSuccess) MGContext::data().SDCharaData().ChangeLowTension(true);
  // slowDown left the strips at a twentieth of their speed.
  setFilmSpeed(1);
  filmClimax();
}

// ---------------------------------------------------------------- its pictures

void MGPhotographing::filmClimax() {
  auto& idols = MGContext::data().SDCharaData();
  // The idols still hang below world_, so they have to be taken out before it is hidden, or they
  // would vanish with it.
  idols.ResetPearent();
  idols.ActiveAll();
  world_->setActive(false);
  charaRenderTex->setEnabled(false);
  TimelineManagerActionTiny::Make(actionManager->climaxTimeline, {}, {this, [this](auto& cuts) {
                                                                        climaxCuts_ = cuts;
                                                                        startRoutine(developClimax());
                                                                      }});
}

// Without pictures the play goes on.
Routine MGPhotographing::developClimax() {
  if (climaxCuts_) {
    std::vector<Node> figures;
    // A missing idol still takes up a slot, so that the others keep their positions among the
    // actors.
    for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry)
      figures.push_back(idol ? idol->mBase : Node());
    climaxCuts_->SetActors(figures);
    // Rendering goes on over several frames. m_result is read only after IsRenderEnd() agrees.
    climaxCuts_->GetRenderTextures();
    while (!climaxCuts_->IsRenderEnd()) co_yield Wait{};
    ClimaxFilm()->SetPictures(climaxCuts_->m_result);
    // The film can't show more pictures than it has places: six pictures and five places give 5.
    // With 0, showClimax leaves the film out.
    filmNum = static_cast<int>(std::min(climaxCuts_->m_result.size(), ClimaxFilm()->cutAry.size()));
    cutTextAry = climaxCuts_->m_subtitle;
    constexpr float kLower = 118;  // there are no icons below
    rootCutText->setLocalPosition({0, -kLower, 0});
    // The cuts are only hidden here; destroy() removes them.
    climaxCuts_->node().setActive(false);
  }
  MGContext::data().SDCharaData().ChangeLowTension(false);
  saLabel->setActive(true);
  actionManager->SpAppealWipeAnim->setTrigger("Out");
  // The wipe's exit moves the state on, not the end of the rendering, so the appeal's window
  // doesn't open behind the wipe.
  actionManager->SpAppealWipeAnim->component<AnimReceiver>()->onOutEnd = {
      this, [this] {
        if (actionManager->mBaseData) Sounds::PlayBGM(actionManager->mBaseData->bgm);
        state = eState::SpAppealCheck;
      }};
}

void MGPhotographing::checkAppeal() {
  // After a failure spAppealTitle stays empty, which endClimaxPictures takes as the sign that
  // there is no appeal to score.
  if (!apChanceAct->IsSuccess) return showClimax();
  auto& skill = actionManager->spSkillBase;
  auto& chosen = MGContext::data().GetUseSpAppeal();
  spAppealTitle = Templates::create("Prefabs/UI/MG/MG_SpAppeal_window02", spAppealTitleNull)
                      ->component<Common::MGSpAppealWindow>();
  spAppealTitle->SetData(actionManager->CharaIconManager, skill->id, chosen ? chosen->lv : 1, skill);
  constexpr float kNamed = 3;  // seconds; its banner would cover the pictures and what is said in them
  wait(kNamed, {this, [this] { showClimax(); }});
}

void MGPhotographing::showClimax() {
  if (filmNum == 0) return endClimaxPictures();
  ClimaxFilm()->node().setActive(true);
  showClimaxText();
}

void MGPhotographing::bindClimaxFilm() {
  auto& film = *ClimaxFilm();
  // One handler serves both events: the first picture arrives with the film's entry, the later
  // ones with a cut's entry.
  film.onEndEntry = film.onEndCutEntry = {this, [this] { nextClimaxPicture(); }};
  film.onPlayCutSE = {this, [this] {
                        Sounds::Play(Cue::SE_20_0111);
                        showClimaxText();
                      }};
}

void MGPhotographing::showClimaxText() {
  // A picture without a subtitle of its own leaves the caption as it is.
  if (filmCnt < std::ssize(cutTextAry)) SetCutText(cutTextAry[filmCnt]);
}

void MGPhotographing::nextClimaxPicture() {
  constexpr float kSeen = 3;  // seconds
  // The count goes up as soon as a picture is in, so the sound of the next cut already finds the
  // next subtitle. With three pictures, counts 1 and 2 call for another cut, and 3 ends the film
  // once the last picture has been seen.
  ++filmCnt;
  auto next = [this] {
    if (filmCnt < filmNum) return ClimaxFilm()->Anim()->setTrigger("cut_entry");
    endClimaxPictures();
  };
  wait(kSeen, {this, next});
}

void MGPhotographing::endClimaxPictures() {
  SetCutText("");
  state = spAppealTitle ? eState::SpAppealResult : eState::ClimaxLast;
}

// ---------------------------------------------------------------- the special appeal

void MGPhotographing::scoreAppeal() {
  constexpr int kAppealOfTwo = 1;
  // Whatever can't be staged as it should be is an appeal of all.
  if (actionManager->spSkillBase->rarity == kAppealOfTwo && actionManager->spAppealCutIn)
    startRoutine(stageCutIn());
  else
    startRoutine(addAppealScore({this, [this] { state = eState::ClimaxLast; }}));
}

Routine MGPhotographing::addAppealScore(platform::Callback<> ended) {
  constexpr int kAppealIcon = 4, kBalls = 5;
  co_yield Wait{.seconds = 0.5f};
  auto gauge = actionManager->ScoreGauge();
  // directorSpeaks sent the gauge out before the climax, so it has to come back before points can
  // fly to it.
  gauge->component<platform::Animator>()->setTrigger("entry");
  constexpr float kScoreAt = -60;  // its name stood higher
  spAppealTitleNull->setLocalPosition({0, kScoreAt, 0});
  // The score is kept in a member because lastWord and writeResult need it after this routine has
  // ended.
  saScore = spAppealTitle->PopScore(gauge->mScoreTo);
  co_yield Wait{.seconds = 1};
  MG00::Score::Balls balls;
  balls.push_back({.mPos = spAppealTitle->node().position(), .mEndPos = gauge->ScoreNull()->position()});
  gauge->AddScore(std::move(balls), saScore, {}, kBalls, false, kAppealIcon, 0);
  co_yield Wait{.seconds = 4};
  // The window is tested again, as it may have gone during the waits.
  if (spAppealTitle) spAppealTitle->Out();
  ended();
}

Routine MGPhotographing::stageCutIn() {
  co_yield Wait{.seconds = 1.5f};
  auto& idols = MGContext::data().SDCharaData();
  idols.ResetPearent();
  idols.ActiveAll();
  auto cutIn = platform::Node::copy(actionManager->spAppealCutIn, spAppealCutInNull);
  // Both the cut-in and the score have to be over.
  auto end = [this, left = std::make_shared<int>(2)] {
    // The count is shared because the lambda is copied into two callbacks; with a count of its
    // own, each copy would stop at 1. Whichever part ends second sets the state, in either order.
    if (--*left == 0) state = eState::ClimaxLast;
  };
  platform::Callback<> hidden;
  platform::Callback<> score(this, [this, end] { startRoutine(addAppealScore({this, end})); });
  auto leave = [cutIn, end] {
    // This comes before the removal, which would take along any idol still below the cut-in.
    MGContext::data().SDCharaData().ResetPearent();  // they stood before its cameras
    cutIn->remove();
    end();
  };
  cutIn->component<Common::SPAppealCutIn>()->SetCharaData(*actionManager->spSkillBase,
                                                          actionManager->CharaIconManager->mCharaManager,
                                                          hidden, score, {this, leave}, idols.SDCharaDataAry);
}

// ---------------------------------------------------------------- the end

void MGPhotographing::lastWord() {
  // The outcome is read from the game now, while the director has the last word; writeResult only
  // passes it on.
  SpecialAppealData.isSuccess = apChanceAct->IsSuccess;
  auto filled = apChanceAct->PassionGauge()->GetPassionAmount();
  SpecialAppealData.passion.assign(filled.begin(), filled.end());
  SpecialAppealData.yellCnt = apChanceAct->ClimaxGame()->YellCnt;
  SpecialAppealData.score = saScore;
  Sounds::Play(Cue::SE_20_0079);
  actionManager->Director->SetText(Director::kNextLine);
  actionManager->Director->node().setActive(true);
  wait(1, {this, [this] { directorLeaves({this, [this] { state = eState::End; }}); }});
}

void MGPhotographing::writeResult() {
  // update calls this right before OnToResult, so the results are complete when the play moves on
  // to them. Without an appeal, saScore was never set by addAppealScore and goes out with its
  // initial value.
  auto& result = MGContext::data().resultScoreData;
  result.spAppealScore = actionManager->SpAppealScore = saScore;
  result.totalScore = 0;
  actionManager->DeepResultData.photoList = ResultPhotoDataList;
  actionManager->DeepResultData.specialAp = SpecialAppealData;
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing

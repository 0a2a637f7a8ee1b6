/*
 * Drives the filming as a state machine and builds its films. update acts on the current state
 * once a frame; steps that run once first switch to another state, and a callback sets the one
 * after. PhotoSceneInit creates the back film, whose entry brings the slate, whose end lets the
 * cuts begin. From then on the events bound in bindCutFilm lead through the cuts. When the cut
 * film has left, slowDown brakes the strips and the director leads over to the climax.
 */
#include "game/minigame/drama/filming/photographing.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "platform/core/clock.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGPhotographing::MGPhotographing)

namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing {

using Cue = Vexa::Sound::SE_MINIGAME;
using Sounds = Util::Sound::Player;
using platform::Clock;
using platform::Templates;

namespace {

constexpr const char* kBackFilm = "Prefabs/UI/MG/ui_MGAct_CutChange";
constexpr const char* kCutFilm = "Prefabs/UI/MG/ui_MGAct_Cut_01";
constexpr const char* kCaption = "Prefabs/UI/MG/ui_MGAct_text_base";
constexpr const char* kSlate = "Prefabs/UI/MG/ui_MGAct_kachin";
constexpr const char* kClimaxFilm = "Prefabs/UI/MG/ui_MGAct_Cut_Climax01";

}  // namespace

// ---------------------------------------------------------------- from beginning to end

void MGPhotographing::awake() {
  world_ = platform::Node::copy(worldPrefab);
  // The world stays hidden until ClimaxSceneInit, as the cuts don't need its idols or its camera.
  world_->setActive(false);
  modelRoot = world_->find("idols");
  charaRenderCamera = world_->componentBelow<platform::Camera>(true);
}

void MGPhotographing::destroy() {
  if (climaxCuts_) climaxCuts_->node().remove();
  if (!world_) return;
  // The idols go on to other screens.
  for (auto& idol : MGContext::data().SDCharaData().SDCharaDataAry)
    if (idol && idol->node().isBelow(*world_)) MGContext::data().SDCharaData().ResetPearent();
  // This comes last, because whatever is still below the world goes with it.
  world_->remove();
}

void MGPhotographing::OnInitialize(int) {
  bgImage->setTexture(actionManager->GameThumbnail);
  bgImage->setEnabled(actionManager->GameThumbnail != nullptr);
  ResultPhotoDataList.clear();
  actionManager->CharaIconManager->component<platform::Animator>()->setTrigger("out");
  // update does nothing until this is set, so actionManager has to be assigned before OnInitialize
  // but not before the first frame.
  isInitialzed = true;
}

void MGPhotographing::update() {
  if (!isInitialzed) return;
  switch (state) {
    case eState::PhotographingInit:
      // The state changes before the call, so the scene is built only once.
      state = eState::BGFilmFadeIn;
      PhotoSceneInit();
      break;
    case eState::FilmRollToSlowly: slowDown(); break;
    case eState::DirectorfadeIn:
      state = eState::Wait;
      actionManager->startRoutine(actionManager->BlurIn({this, [this] { directorSpeaks(); }}));
      break;
    case eState::ClimaxInit:
      state = eState::AppealChance;
      ClimaxSceneInit();
      break;
    case eState::AppealChance: playClimax(); break;
    case eState::SpAppealCheck:
      // The order matters: without pictures, checkAppeal can get to endClimaxPictures at once,
      // which sets the next state. Setting ClimaxCutStart afterwards would overwrite it, and the
      // play would stand still.
      state = eState::ClimaxCutStart;
      checkAppeal();
      break;
    case eState::SpAppealResult:
      state = eState::Wait;
      scoreAppeal();
      break;
    case eState::ClimaxLast:
      state = eState::Wait;
      lastWord();
      break;
    case eState::End:
      state = eState::Wait;
      writeResult();
      actionManager->OnToResult();
      break;
    default:  // something else moves on
      break;
  }
}

void MGPhotographing::wait(float seconds, platform::Callback<> act) {
  startRoutine(MiniGameDataManager::WaitSeconds(seconds, std::move(act)));
}

// ---------------------------------------------------------------- the films

void MGPhotographing::PhotoSceneInit() {
  timer = 0;
  Common::ScoreEffect::LoadData();
  actionManager->CharaIconChangeParent();
  Sounds::Play(Cue::SE_21_0112);

  backFilmObj = Templates::create(kBackFilm, rootFilmActionBase);
  backFilmObj->component<AnimationReceiver>()->onEndBackFilmEntry = {this, [this] { showSlate(); }};
  backFilmAnimator = backFilmObj->componentsBelow<platform::Animator>(true);
  // Left in the list, it would make slowDown brake the whole film. The list must have at least
  // this one entry.
  backFilmAnimator.erase(backFilmAnimator.begin());  // its own; the others are the strips

  filmActionObj = Templates::create(kCutFilm, rootFilmActionBase);
  // The film stays hidden until beginCuts, so that its animation doesn't start behind the slate.
  filmActionObj->setActive(false);
  filmAnimReceiver = filmActionObj->component<AnimationReceiver>();
  // This is a copy, so the manager's own list keeps its length. Resizing drops surplus pictures
  // and fills up with null, which the poster then replaces: three pictures for five places leave
  // two posters.
  auto pictures = actionManager->CutSceneFilmAry;
  pictures.resize(filmAnimReceiver->cutAry.size());
  // Better the drama's poster than a dark place.
  std::ranges::replace(pictures, nullptr, actionManager->GameThumbnail);
  filmAnimReceiver->SetPictures(pictures);
  filmAnimReceiver->SetPoster(actionManager->GameThumbnail);

  cutTextObj = Templates::create(kCaption, rootCutText);
  cutText = cutTextObj->descendant("Text")->component<platform::Text>();
  cutTextShadow = cutTextObj->descendant("TextShadow")->component<platform::Text>();
  cutText->setText("");
  cutTextShadow->setText("");
  paramList = actionManager->ProgramParamAry;
  // The film is still inactive here, so none of its events can come before its handler.
  bindCutFilm();
}

void MGPhotographing::showSlate() {
  kachinkoObj = Templates::create(kSlate, rootKachinkoObj);
  auto slate = kachinkoObj->component<KachinkoData>();
  slate->OnInit(actionManager->GameId);
  auto clap = [this, slate] {
    Sounds::Play(Cue::SE_20_0105);
    slate->anim->setTrigger("isEnd");
  };
  // The slate reports twice. onEvent leads to the clap half a second later, and the clap's trigger
  // sends the slate to its end; onEnd then begins the cuts.
  slate->onEvent = {this, [this, clap](int) { wait(0.5f, {this, clap}); }};
  slate->onEnd = {this, [this](int) { beginCuts(); }};
}

void MGPhotographing::beginCuts() {
  if (actionManager->mBaseData) Sounds::PlayBGM(actionManager->mBaseData->bgm);
  kachinkoObj->setActive(false);
  actionManager->ScoreGauge()->component<platform::Animator>()->setTrigger("entry");
  actionManager->CharaIconManager->component<platform::Animator>()->setTrigger("entry");
  // From here the film's own events lead on, beginning with the entry that calls nextCut for the
  // first time.
  filmActionObj->setActive(true);
}

// The film's animation leads through the cuts.
void MGPhotographing::bindCutFilm() {
  auto& film = *filmAnimReceiver;
  film.onEntryFilm = {this, [this] {
                        sceneParam->component<platform::Animator>()->setTrigger("entry");
                        // endCut has already raised sceneCnt when a later cut comes in, so this is
                        // the icon of the new cut, not of the one just scored.
                        sceneParam->paramIcon->setSprite(actionManager->GetParamIconImage(paramId()));
                      }};
  film.onEndEntry = {this, [this] { nextCut(); }};
  film.onPlayCutSE = {this, [] { Sounds::Play(Cue::SE_20_0111); }};
  film.onChangeText = {this, [this] {
                         auto& texts = actionManager->PhotoCutTextAry;
                         // A cut beyond the list has no caption, since nextCut has hidden the
                         // former one.
                         if (sceneCnt < std::ssize(texts)) SetCutText(texts[sceneCnt]);
                       }};
  film.onEndCutEntry = {this, [this] { scoreCut(); }};
  film.onEndOut = {this, [this] {
                     sceneParam->component<platform::Animator>()->setTrigger("out");
                     filmActionObj->setActive(false);
                     // The film goes out when endCut sets cut_out after the last cut.
                     state = eState::FilmRollToSlowly;
                   }};
}

void MGPhotographing::slowDown() {
  constexpr float kLength = 1.5f, kSlowest = 0.95f;  // seconds; the share of the speed that goes
  // timer holds the share of the speed already lost, which is why PhotoSceneInit sets it to 0.
  // After half a second it is about 0.33 and the strips run at 0.67; after 1.425 seconds it stops
  // at 0.95. The strips thus keep creeping at 0.05 until playClimax restores them.
  timer += Clock::delta() / kLength;
  if (timer >= kSlowest) {
    timer = kSlowest;
    state = eState::DirectorfadeIn;
  }
  setFilmSpeed(1 - timer);
}

void MGPhotographing::setFilmSpeed(float speed) {
  for (auto& strip : backFilmAnimator)
    if (strip) strip->speed = speed;
}

void MGPhotographing::SetCutText(const std::string& text) {
  // An empty text hides the caption and leaves the old words in it, unseen until the next text
  // replaces them.
  cutTextObj->setActive(!text.empty());
  if (!text.empty()) cutText->setText(text);
}

const platform::Ref<AnimationReceiver>& MGPhotographing::ClimaxFilm() {
  // The film is made hidden on first use and then kept, so the handlers, the pictures and
  // showClimax all deal with the same one.
  if (!climaxFilm) {
    auto film = Templates::create(kClimaxFilm, rootClimaxFilm);
    film->setActive(false);
    climaxFilm = film->component<AnimationReceiver>();
  }
  return climaxFilm;
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGPhotographing

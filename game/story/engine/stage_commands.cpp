/*
 * Carries out the script lines that change what is seen behind and over the characters. A command
 * reads its cells, finds what it acts on, and passes the change to a manager, a tween or an
 * animator, which finishes it over the next frames. Skip mode shortens this: focus jumps to its
 * goal, waves are left out, and moves and images are told not to take their time. Most commands
 * share the camera node and its parts made in AwakeEngine. fade and movie also leave notes for the
 * engine in end_, m_bTapSkipEnable and waitLeft_.
 */
#include "framework/ui/manager.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/common/event_receiver.h"
#include "game/common/loader.h"
#include "game/data/handover.h"
#include "game/story/engine/positions.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/depth_of_field.h"
#include "game/story/stage/flip_image.h"
#include "game/story/stage/object_move.h"
#include "game/ui/movie/movie_canvas.h"
#include "game/ui/parts/fade_mask.h"
#include "platform/animation/tween.h"
#include "platform/templates/templates.h"
#include "platform/values/strings.h"

// Backgrounds, the camera, fades, and what lies over the stage.

namespace Vexa::Scenes::Drama {

using platform::Log;
using platform::Tween;
using Vexa::Common::Animation::EventReceiver;
using Day = Training::Event::HandOver;
using Dof = VexaDepthOfField::EffectType;

// ---------------------------------------------------------------- backgrounds

std::string ScriptEngine::bgName(const ScriptLine& line) {
  // Only bglesson looks at the day; any other line names its background in the first cell.
  if (!line.is("bglesson")) return line[1];
  // The links are tested from the outside in, since any of them may be missing. Without a lesson
  // the fixed name below is used.
  bool hasLesson = Day::res && Day::res->data && Day::res->data->lesson;
  return hasLesson ? Day::res->data->lesson->bg : "0030_0_on";
}

void ScriptEngine::bg(const ScriptLine& line) {
  constexpr float kCrossFade = 1.5f;
  std::string name = bgName(line);
  if (name.empty()) return;
  auto seconds = line.number(2);
  // An empty cell and a written 0 differ: without a number the comparison is false and SetBg gets
  // 0, a written 0 becomes 1.5 seconds, and 2 stays 2.
  if (seconds == 0) seconds = kCrossFade;
  // A name has to be in bgPrefabMap before its line runs. Otherwise the old background stays and
  // the message tells a still from a background.
  if (!bgPrefabMap.contains(name))
    return Log::error(
        (line.is("still") ? "SetStill:cant find preload still data:" : "背景Prefabがロードできていません:") +
        name);
  bgManager->SetBg(name, seconds.value_or(0));
  bgCameraObject->setActive(true);
}

void ScriptEngine::colorbg(const ScriptLine& line) {
  std::size_t cell = 2;
  if (line.is(1, "on"))
    singleColorBG->componentBelow<platform::Image>(true)->setColor(readColour(line, cell));
  // The colour is set before the node is switched on, so the old one isn't seen. A word other than
  // on or off changes nothing.
  if (line.is(1, "on") || line.is(1, "off")) singleColorBG->setActive(line.is(1, "on"));
}

// ---------------------------------------------------------------- the camera

void ScriptEngine::camera(const ScriptLine& line) {
  std::size_t cell = 1;
  // A line without a readable place puts the camera back at the origin of the stage.
  bgCameraObject->setLocalPosition(readPlace(line, cell, kStagePlaces).value_or(Vec3(0)));
}

void ScriptEngine::dof(const ScriptLine& line) {
  if (!bgCameraDOF) return Log::error("can't get DOF component of camera");
  // Every first cell but "off" switches the effect on, also a number. A plain on or off ends here
  // and leaves distance and scale as they are.
  bgCameraDOF->SetEffect(line.is(1, "off") ? Dof::NONE : Dof::DOF);
  if (line.is(1, "on") || line.is(1, "off")) return;
  float distance = bgCameraDOF->focalDistance(), scale = bgCameraDOF->scale();
  // A cell without a number keeps the present value, so a line can change distance or scale alone.
  float toDistance = line.number(1).value_or(distance), toScale = line.number(2).value_or(scale);
  float seconds = line.number(3).value_or(0);
  // Here the delay in the fourth cell doesn't count: with 0 seconds and a delay of 2, the values
  // change at once.
  if (seconds <= 0 || isSkipMode()) {
    bgCameraDOF->SetFocalDistance(toDistance);
    bgCameraDOF->SetScale(toScale);
    return;
  }
  Tween::Options linear{
      .seconds = seconds, .ease = platform::Ease::Linear, .delay = line.number(4).value_or(0)};
  auto lens = bgCameraDOF;
  // Both tweens share the same options, so distance and scale start and arrive together.
  Tween::value(bgCameraObject, distance, toDistance, linear,
               {this, [lens](float now) { lens->SetFocalDistance(now); }});
  Tween::value(bgCameraObject, scale, toScale, linear, {this, [lens](float now) { lens->SetScale(now); }});
}

void ScriptEngine::colorfilter(const ScriptLine& line) {
  if (!bgCameraDOF) return Log::error("can't get DOF component of camera");
  if (line.is(1, "on")) {
    std::size_t cell = 2;
    bgCameraDOF->SetColorFilter(readColour(line, cell));
    bgCameraDOF->enableColorFilter(true);
    // readColour has moved cell past the colour, so this looks at the word behind it.
    bgCameraDOF->SetEffect(line.is(cell, "sepia") ? Dof::SEPIA : Dof::COLOR);
  } else if (line.is(1, "off")) {
    // dof sets its type through the same SetEffect, so this also ends a depth of field that was
    // on.
    bgCameraDOF->SetEffect(Dof::NONE);
    bgCameraDOF->enableColorFilter(false);
  }
}

// ---------------------------------------------------------------- what moves and fades

platform::Ref<platform::Node> ScriptEngine::GetTargetObject(const std::string& name) const {
  // The fixed words come first, so a model with one of these names can't be reached. An unknown
  // name is logged and gives an empty reference, which the caller has to test.
  if (name == "text") return window_.base;
  if (name == "frame") return memoirFrame;
  if (name == "camera") return bgCameraObject;
  if (auto model = GetCharaModelBase(name)) return &model->node();
  Log::error("Script Error:[*.target] unknown target - " + name);
  return {};
}

void ScriptEngine::move(const ScriptLine& line) {
  auto target = GetTargetObject(line[1]);
  if (!target) return;
  bool isWindow = line[1] == "text" || line[1] == "frame";
  std::size_t cell = 2;
  // Windows and stage have units of their own, hence two tables of places. Time, delay and easing
  // are counted from where readPlace leaves cell, so they must be read after it.
  auto place = readPlace(line, cell, isWindow ? kWindowPlaces : kStagePlaces);
  ObjectMoveManager::Instance().Move({.tgtObj = target,
                                      .pos = place.value_or(Vec3(0)),
                                      .time = line.number(cell).value_or(0),
                                      .delay = line.number(cell + 1).value_or(0),
                                      .easeType = line[cell + 2],
                                      .isSkip = isSkipMode()});
}

void ScriptEngine::fade(const ScriptLine& line) {
  auto type = line.is("fadeout") ? ADVFadeMask::FADETYPE::_OUT : ADVFadeMask::FADETYPE::_IN;
  float delay = readNumber(line, 1), seconds = readNumber(line, 2);
  std::size_t cell = 3;
  platform::Color colour = readColour(line, cell);
  // Unless the line says "on" behind the colour, the window isn't kept at the end of the block. A
  // text line later in the same block sets this to true again.
  end_.keepsWindow = line.is(cell, "on");
  const std::string& mask = line[cell + 1];
  // The camera clears to the same colour, so places that no background covers match the fade.
  if (auto camera = bgCameraObject->component<platform::Camera>()) camera->setBackground(colour);
  if (mask.empty())
    fadeMask->SetFadeMask(type, delay, seconds, colour);
  else
    fadeMask->SetTransitionMask(type, delay, seconds, colour, mask);
}

void ScriptEngine::wave(const ScriptLine& line) {
  // A wave would hold up the story, so skip mode doesn't start one.
  if (isSkipMode()) return;
  if (line.is(1, "text"))
    startWave(window_.base, "Animations/Scenes/Drama/Common/TextWindowAnimator", line[2]);
  if (line.is(1, "bg"))
    startWave(bgCameraObject, "Animations/Scenes/Drama/Common/ObjectWaveAnimator", line[2]);
}

// The animator is there for as long as it moves something: the story waits for it.
void ScriptEngine::startWave(const Ref<Node>& target, const char* controller, const std::string& state) {
  auto animator = target->component<platform::Animator>();
  // An animator already on the node is taken over instead of adding a second. For the text window
  // this is not the one that plays "scale_in": that sits on a node below and outlives the wave.
  if (!animator) animator = target->add<platform::Animator>();
  animator->setController(controller);
  animator->play(state);
  // A state that isn't playing would never report its end, so the animator is removed at once.
  if (!animator->current().isName(state)) {
    Log::error("Script Error:[wave] unknown state - " + state);
    return animator->remove();
  }
  auto receiver = EventReceiver::Of(animator);
  receiver->onEnd = {this, [animator, receiver](int) {
                       animator->remove();
                       receiver->remove();
                     }};
}

// ---------------------------------------------------------------- what lies over the stage

void ScriptEngine::image(const ScriptLine& line) {
  if (line.is(1, "on")) flipImgManager->FlipImage(line[2], line[3], isSkipMode());
  if (line.is(1, "off")) flipImgManager->DeleteImage(line[2], isSkipMode());
}

void ScriptEngine::frame(const ScriptLine& line) {
  const std::string &name = line[2], path = "Prefabs/UI/Adv/" + name;
  // The lookup makes an empty entry for a new name, so both branches can work on it. A second "on"
  // for a frame already shown does nothing.
  Ref<Node>& shown = dispFrameMap[name];
  if (line.is(1, "on") && !shown) {
    if (platform::Templates::exists(path))
      shown = QRVFW::uGUI::Manager::Create(path, {.root = nullEventFrame, .group = GroupName});
    if (!shown) Log::error("ファイルが存在しないフレーム名です:" + name);
  } else if (line.is(1, "off")) {
    if (shown)
      shown->remove();
    else
      Log::error("既に削除済みか、読み込まれていないフレームファイルです:" + name);
    // The emptied entry lets a later "on" make the frame anew.
    shown = {};
  }
}

void ScriptEngine::movie(const ScriptLine& line) {
  using Loader = Util::Loader::Manager;
  auto entry = Loader::Store::GetData(platform::lowerCase(line[1]) + ".usm");
  // Nothing has been changed yet, so without an entry the story simply runs on.
  if (!entry) return;
  // Nothing goes on over a movie.
  bool skips = isSkipMode(), isAuto = m_ScriptController->isAutoMode();
  // Both modes are noted before this call, because it ends them; goOn switches them on again.
  m_ScriptController->ResetPlayMode();
  auto canvas = Vexa::Common::UI::CRIMovieCanvas::Create({}, GroupName);
  SetBgmVolume(0, 0.5f);
  // Shared by the end of the movie, an error in it and a failed load, so the story goes on in each
  // case. The music returns to full volume, and a wait of 0 seconds lets the next block come by
  // itself.
  auto goOn = [this, canvas, skips, isAuto] {
    if (canvas) canvas->node().remove();
    if (skips) m_ScriptController->PressSkipMode(true);
    if (isAuto) m_ScriptController->PressAutoMode(true);
    SetBgmVolume(1, 0.5f);
    waitLeft_ = 0;
  };
  m_bTapSkipEnable = false;
  canvas->onMovieEnd = canvas->onMovieError = {this, goOn};
  Loader::Load(entry, "adv_movie",
               {this, [canvas](auto& loaded) { canvas->PlayFadeIn(loaded->StorageFullPath()); }},
               {this, goOn});
}

}  // namespace Vexa::Scenes::Drama

/*
 * Builds the objects that the commands later work on: menu button, day panel, talk window, lesson
 * frame, and the stage with its camera. awake has to come first, because AwakeTextArea and
 * AwakeEngine hand taps and choices to the controller that it keeps in m_ScriptController. The
 * parts found here stay in window_ and in the stage fields, where the text and stage commands pick
 * them up without searching again.
 */
#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/lesson/lesson_frame.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/depth_of_field.h"
#include "game/story/stage/flip_image.h"
#include "game/story/stage/se_manager.h"
#include "game/story/windows/choice_frame2.h"
#include "game/story/windows/day_panel.h"
#include "game/ui/parts/text_area_anim.h"
#include "game/ui/training/common_menu_btn.h"
#include "platform/templates/templates.h"

// The stage and the windows, made once for each story.

namespace Vexa::Scenes::Drama {

using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

void ScriptEngine::awake() {
  m_ScriptController = component<ScriptController>();
  auto& player = *m_ScriptController;
  player.MenuBtn = Manager::Create("Prefabs/UI/Adv/ui_adv_menu_btn", {.root = nullMenu, .group = GroupName});
  if (!player.MenuBtn) platform::Log::error("can't load prefab : ui_adv_menu_btn");
  player.dayPanelView = Manager::Create<UI::DayPanel::View>("Prefabs/UI/Adv/ui_adv_txt_day",
                                                            {.root = nullDayPanel, .group = GroupName});
  // The panel starts hidden. If it couldn't be made, the view stays empty, which is why it is
  // tested before each use here.
  if (player.dayPanelView) player.dayPanelView->node().setActive(false);
  seManagerObj = Node::create("DramaSEManager");
  seManagerObj->add<DramaSEManager>();
}

// Without the prefab this ends before window_ is filled. The names looked up below are a contract
// with the prefab: a part renamed there has to be renamed here, too.
void ScriptEngine::AwakeTextArea() {
  auto main = Manager::Create("Prefabs/UI/Adv/ui_adv_main", {.root = nullTextFrame, .group = GroupName});
  if (!main) return platform::Log::error("can't load prefab : ui_adv_main");
  auto& window = window_;
  window.base = main->descendant("txt_area_base");
  auto frame = window.base->descendant("bg_txt_talk");
  window.animator = frame->component<platform::Animator>();
  window.plate = frame->descendant("bg_name");
  window.name = frame->descendant("txt_name")->component<platform::Text>();
  window.text = frame->descendant("txt_area")->component<TextAreaAnim>();
  window.icon = frame->descendant("txt_icon");
  window.switches = main->descendant("switches");
  // What takes the speaker's colour.
  for (auto* part : {"bg_name/colour", "waves"})
    window.tinted.push_back(frame->find(part)->component<platform::Image>());

  // The handlers below hold a copy of this reference, so they still reach the controller after the
  // method has returned.
  auto player = m_ScriptController;
  main->descendant("txt_tap")->component<platform::Button>()->onClick().add(
      {this, [player] { player->TapTextArea(); }});
  player->skipToggle = window.switches->descendant("btn_skip")->component<platform::Toggle>();
  player->autoToggle = window.switches->descendant("btn_auto")->component<platform::Toggle>();
  player->skipToggle->onValueChanged().add({this, [player](bool on) {
                                              // Only switching on makes a sound; the controller
                                              // hears of both directions.
                                              if (on) Sound::Play(Vexa::Sound::SE::SE_00_0001);
                                              player->PressSkipMode(on);
                                            }});
  player->autoToggle->onValueChanged().add({this, [player](bool on) {
                                              if (on) Sound::Play(Vexa::Sound::SE::SE_00_0001);
                                              player->PressAutoMode(on);
                                            }});
}

void ScriptEngine::AwakeEngine() {
  auto player = m_ScriptController;
  lessonFrame = Manager::Create<LessonFrame>("Prefabs/Scenes/Drama/LessonFrame",
                                             {.root = node().find("nullLessonFrame"), .group = GroupName});
  if (lessonFrame) {
    // The handler doesn't call next itself but moves it into EventResultHttp. The menu is closed
    // and the day panel locked right after that call.
    lessonFrame->OnClickIdol.add({this, [player](platform::Callback<> next) {
                                    player->EventResultHttp(std::move(next));
                                    player->PressMenuButton(false);
                                    if (player->dayPanelView) player->dayPanelView->btnInteractable(false);
                                  }});
    lessonFrame->onStartTutorial = {this, [player] { player->PressMenuButton(false); }};
    lessonFrame->node().setActive(false);
  }

  // The stage stands by itself: it is measured in units of its own, not in those of the windows.
  stage_ = Node::create("DramaStage");
  // The camera carries the focus and background parts, so without its template nothing below is
  // set up.
  auto camera = platform::Templates::get("Prefabs/Scenes/Drama/Camera/DramaCamera");
  if (!camera) return platform::Log::error("can't load prefab : DramaCamera");
  bgCameraObject = Node::copy(camera, stage_);
  bgCameraObject->setName("DramaCamera");
  bgCameraDOF = bgCameraObject->component<VexaDepthOfField>();
  bgManager = bgCameraObject->component<VexaDehoBgManager>();
  flipImgManager = std::make_shared<FlipImageManager>();
  // The flip images are given the copied camera, so this has to come after the copy.
  flipImgManager->Initialize(bgCameraObject);

  textChoiceFrame->node().setActive(true);
  // Init runs while the node is active; afterwards the frame is hidden again, so that it doesn't
  // show before there is a choice.
  textChoiceFrame->Init();
  textChoiceFrame->node().setActive(false);
}

}  // namespace Vexa::Scenes::Drama

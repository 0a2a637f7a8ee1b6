/*
 * Opens the debug menu in development builds and closes the developers' scenes in all others.
 * awake decides this once from the ROM type and installs the check of scene names in either case.
 * One table of tools feeds the check, the menu's buttons and the two queries by name. The menu is
 * toggled through a hook shared with the mini-game stages, which destroy empties again.
 */
#include "game/debug/tools.h"

#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"
#include "framework/scene/closed_scenes.h"
#include "game/data/context.h"
#include "game/debug/menu_util.h"
#include "game/debug/scene_change_button.h"
#include "game/minigame/common/windows/buttons.h"
#include "platform/templates/templates.h"

KNOWN(Vexa::DebugTools)

namespace Vexa {

using QRVFW::DebugMenu::FlagType;
using QRVFW::DebugMenu::Manager;
using Stage = Scenes::MiniGame::Common::MGStage;

namespace {

struct Tool {
  const char *scene, *label;
  bool startsAlone = false;
};
// The scene is the part of the class name between "Vexa.Scenes." and ".Scene", so a wrong entry
// here would also leave its scene unclosed.
constexpr Tool kTools[] = {{"DramaTest", "ストーリー", true},
                           {"LiveTest", "ライブ"},
                           {"SoundTest", "サウンド"},
                           {"MiniGame.MGCharaViewer", "アイドル 3D"},
                           {"MiniGame.MGCharaViewer2D", "アイドル 2D"},
                           {"MiniGame.MGTest", "ミニゲームテスト"},
                           {"MGParts", "ミニゲームの部品"},
                           {"Show", "Show", true},
                           {"Film", "Film", true},
                           {"Sample", "Sample"}};

// "LiveTest" becomes "Vexa.Scenes.LiveTest.Scene", the full form in which isClosed gets its names.
std::string classOf(const Tool& tool) { return std::string("Vexa.Scenes.") + tool.scene + ".Scene"; }

}  // namespace

bool DebugTools::isTool(const std::string& scene) {
  return std::ranges::find(kTools, scene, &Tool::scene) != std::end(kTools);
}

bool DebugTools::startsAlone(const std::string& scene) {
  return std::ranges::any_of(kTools, [&](auto& tool) { return tool.startsAlone && scene == tool.scene; });
}

void DebugTools::awake() {
  auto context = Context::Instance();
  // Without a Context the build counts as a product, so the tools stay closed.
  bool development = context && context->romType() == Context::RomType::DevelopmentJA;
  // Links and the server can name any scene.
  QRVFW::Scene::isClosed = [development](const std::string& name) {
    return !development && std::ranges::any_of(kTools, [&](auto& tool) { return classOf(tool) == name; });
  };
  if (development) open();
}

void DebugTools::open() {
  QRVFW::Common::FitGUI::Initialize(1080, 1920, 15, 15, 32, 0, 0);  // until the menu brings its own
  if (!platform::Templates::create("Prefabs/Debug/DebugMenu", &node())) return;
  // Whoever plays this build isn't to be interrupted by a warning. What it says can be read in the menu.
  Manager::Instance()->flag().SetFlag(FlagType::DisableLogAutoDisp);
  // What lies below the menu isn't touched through it.
  Manager::onShow = {this, [](bool show) { Context::EnableInputEventSystem(!show); }};
  addScenes();
  DebugMenuUtil::Setup();
  // The hook is static and may be called after this component is gone, hence the reference that is
  // checked first.
  Stage::toggleDebugMenu = [self = platform::Ref<DebugTools>(this)] {
    if (self) self->toggle();
  };
}

void DebugTools::addScenes() {
  auto panel = Manager::RootPanel()->addPanel("シーン");
  auto add = [&](const char* scene, const char* label) {
    // Only the pointer is captured. It has to outlive the menu, which the string literals passed
    // here do.
    panel->addButton(label, {this, [scene](auto&) {
                               Manager::Show(false);
                               DebugSceneChangeBtn::Go(scene);
                             }});
  };
  add("Home", "ホーム");
  for (auto& tool : kTools) add(tool.scene, tool.label);
}

void DebugTools::update() { Stage::watchGesture(gesture_); }

// Screens of the mini-games watch for the gesture, too.
void DebugTools::toggle() {
  std::int64_t frame = platform::Clock::frame();
  // Two watchers can report the same gesture in one frame. Only the first call acts; a second
  // would hide the menu just shown.
  if (std::exchange(toggled_, frame) != frame) Manager::Show(!Manager::Show());
}

void DebugTools::destroy() {
  // An empty function rather than none, so that stages can go on calling it.
  Stage::toggleDebugMenu = [] {};
}

}  // namespace Vexa

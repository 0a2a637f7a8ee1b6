/*
 * Turns buttons in the debug menu into story commands. awake() makes the panels, start() fills the
 * lists of names and hangs the drawing functions into the panels, and each pressed button builds a
 * command that goes through SetCmd to the script engine. The right-hand lists are this component's
 * own record of what was added; the engine isn't asked what is on the stage. update() opens and
 * closes the menu.
 */
#include "game/debug/effect_viewer.h"

#include "framework/assets/manager.h"
#include "framework/debug/fit_gui.h"
#include "framework/debug/menu.h"
#include "game/minigame/common/windows/buttons.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "platform/input/input.h"
#include "platform/render/window.h"
#include "platform/values/format.h"

KNOWN(Vexa::DebugEffectViewer)

namespace Vexa {

using platform::Vec4;
using QRVFW::Common::FitGUI;
using QRVFW::Common::Gui;
using QRVFW::DebugMenu::Manager;

namespace {

// Also the key by which start() finds the panel and destroy() removes it.
constexpr const char* kTitle = "Effect MENU";

struct Stand {
  const char* label;
  Vec4 position;
};
// Three coordinates, then the size: the idols stand 5.7 to either side of the centre, at size 1.
constexpr Stand kStands[] = {{"L", {-5.7f, 0, 0, 1}}, {"C", {0, 0, 0, 1}}, {"R", {5.7f, 0, 0, 1}}};

// What the server offers of a kind, without the file's ending.
std::vector<std::string> namesIn(const char* category, auto&& isMeant) {
  std::vector<std::string> names;
  for (auto& entry : QRVFW::Ab::Manager::GetDataCategory({category})) {
    // Cuts at the last dot, so "a.b.prefab" becomes "a.b". A name without a dot stays whole, since
    // rfind then gives npos.
    std::string name = entry->name.substr(0, entry->name.rfind('.'));
    // The filter gets the name itself and may change it, as the one for idols does. Sorting comes
    // afterwards, so it goes by the changed names.
    if (isMeant(name)) names.push_back(name);
  }
  std::ranges::sort(names);
  return names;
}

// In parts of the screen's width.
bool button(const std::string& text, float width) {
  constexpr int kRows = 9;
  // Nine buttons fill the height of the screen, whatever its size.
  return FitGUI::Button(text, FitGUI::orgWidth * width, std::floor(FitGUI::orgHeight / kRows));
}

// Two lists side by side. A row may change its list: it is drawn from a copy.
void drawLists(platform::Vec2& left, const std::vector<std::string>& all, auto&& drawLeft,
               platform::Vec2& right, const std::vector<std::string>& loaded, auto&& drawRight) {
  Gui& gui = Gui::current();
  float half = FitGUI::GetWidth(FitGUI::orgWidth / 2);
  auto list = [&](platform::Vec2& position, const std::vector<std::string>& names, auto&& row) {
    gui.beginScroll(position, {half, 0});
    for (auto& name : names) {
      gui.begin(Gui::Group::Row);
      row(name);
      gui.end();
    }
    gui.endScroll();
  };
  gui.begin(Gui::Group::Row);
  list(left, all, drawLeft);
  // The copy is made after the left list is drawn, so a name added there already shows in this
  // pass. Without it, "Del" would erase from the vector being walked through. The left list needs
  // none, as its rows add only to the other.
  list(right, std::vector(loaded), drawRight);
  gui.end();
}

// Removes only the first match. A name added twice has two rows, and one "Del" leaves the other:
// "a", "b", "a" becomes "b", "a".
void forget(std::vector<std::string>& names, const std::string& name) {
  auto found = std::ranges::find(names, name);
  if (found != names.end()) names.erase(found);
}

}  // namespace

// ---------------------------------------------------------------- the menu

void DebugEffectViewer::awake() {
  rootPanel = Manager::RootPanel();
  // Without a debug menu the panels stay empty; start() and destroy() test rootPanel for the same
  // reason.
  if (!rootPanel) return;
  auto menu = rootPanel->addPanel(kTitle);
  bgPanel = menu->addPanel("BG");
  effectPanel = menu->addPanel("Effect");
  charaPanel = menu->addPanel("Chara");
}

void DebugEffectViewer::start() {
  engine = component<Scenes::Drama::ScriptEngine>();
  // Only reported. The panels are still built, and SetCmd ignores commands while there is no
  // engine.
  if (!engine || !component<Scenes::Drama::ScriptController>())
    platform::Log::error("EffectViewer Initialization Failed.");
  if (!rootPanel) return;
  places.all = namesIn("bg_model", [](auto& name) { return !name.starts_with("img_"); });
  effects.all =
      namesIn("all_effect", [](auto& name) { return name.starts_with("eff_") && !name.ends_with("_head"); });
  people.all = namesIn("live2d_model", [](auto& name) {
    // Keeps every name but raises its first letter. The cast is needed because toupper is
    // undefined for negative char values.
    name.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(name.front())));
    return true;
  });

  rootPanel->findPanel(kTitle)->addToggle(
      "テキストボックス表示",
      {this,
       [this](auto&, bool on) {
         if (on)
           SetCmd({"text", "player", "あああああ", "あああああああああああああああああああああああああ"});
         else
           SetCmd({"windowtext", "off"});
       }},
      false);
  effectPanel->add({this, [this](auto&) { drawEffects(); }});
  bgPanel->add({this, [this](auto&) { drawPlaces(); }});
  charaPanel->add({this, [this](auto&) { drawPeople(); }});
  Manager::Instance()->CurrentTabPanel(rootPanel);
  Manager::Show(true);
  // Counts as already pressed, so a middle button that is down in the first update doesn't close
  // the menu just opened.
  on_ = true;
}

// A finger has no middle button: it is held down for two seconds.
void DebugEffectViewer::update() {
  constexpr int kLong = 60;
  // The count stays 0 while the menu is open, so a finger that is still held can't close it again.
  // The middle button works both ways.
  touchCounter = Manager::Show() || !platform::Input::pointerHeld() ? 0 : touchCounter + 1;
  bool wanted = touchCounter >= kLong || platform::Input::middleDown();
  // Reacts only when the wish begins: on_ holds the state of the previous update, so holding on
  // doesn't toggle again.
  if (wanted && !on_) Scenes::MiniGame::Common::MGStage::toggleDebugMenu();
  on_ = wanted;
}

void DebugEffectViewer::destroy() {
  // The callbacks in these panels use this object, so the panels must not outlive it.
  if (rootPanel) rootPanel->remove(kTitle);
}

// ---------------------------------------------------------------- the commands

void DebugEffectViewer::SetCmd(const Command& command) {
  if (engine) engine->SetSceneScriptDebug(command);
}

void DebugEffectViewer::SetCharaCmd(const std::string& name, const Vec4& position) {
  // Written as a script's cells, with at most two decimals: the left stand gives "chara", the
  // name, "-5.7", "0", "0", "1".
  Command command{"chara", name};
  for (int i = 0; i < 4; ++i) command.push_back(platform::formatNumber(position[i], "0.##"));
  SetCmd(command);
}

void DebugEffectViewer::AddCharaCmd(const std::string& name, const Vec4& position) {
  people.loaded.push_back(name);
  SetCharaCmd(name, position);
}

// ---------------------------------------------------------------- the panels

void DebugEffectViewer::drawEffects() {
  drawLists(
      effects.left, effects.all,
      [&](auto& name) {
        // Serves as the row's label; pressing it does nothing. Its 3/8 and the 1/8 of "Add" make
        // up the half that a list has.
        button(name, 3 / 8.f);
        if (!button("Add", 1 / 8.f)) return;
        effects.loaded.push_back(name);
        SetCmd({"effect", "start", name});
      },
      effects.right, effects.loaded,
      [&](auto& name) {
        button(name, 1 / 4.f);
        if (button("Start", 1 / 16.f)) SetCmd({"effect", "start", name});
        if (button("Stop", 1 / 16.f)) SetCmd({"effect", "stop", name});
        if (!button("Del", 1 / 16.f)) return;
        // Stopped before its row goes, since the row holds the only button that could stop it.
        SetCmd({"effect", "stop", name});
        forget(effects.loaded, name);
      });
}

void DebugEffectViewer::drawPlaces() {
  drawLists(
      places.left, places.all,
      [&](auto& name) {
        button(name, 1 / 4.f);
        if (!button("Set", 1 / 4.f)) return;
        places.loaded.push_back(name);
        SetCmd({"bg", name});
      },
      places.right, places.loaded,
      [&](auto& name) {
        button(name, 1 / 4.f);
        if (button("Set", 1 / 8.f)) SetCmd({"bg", name});
        // Only the row goes. Unlike effects and idols, the place stays on the stage.
        if (button("Del", 1 / 16.f)) forget(places.loaded, name);
      });
}

void DebugEffectViewer::drawPeople() {
  // The rows in people.loaded remain, so everybody can be brought back from there.
  if (button("Delete All", 1 / 2.f)) SetCmd({"chara", "", "delall"});
  drawLists(
      people.left, people.all,
      [&](auto& name) {
        button(name, 1 / 8.f);
        for (auto& stand : kStands)
          if (button(stand.label, 1 / 16.f)) AddCharaCmd(name, stand.position);
      },
      people.right, people.loaded,
      [&](auto& name) {
        button(name, 1 / 6.f);
        for (auto& stand : kStands)
          if (button(stand.label, 1 / 18.f)) SetCharaCmd(name, stand.position);
        // Both buttons are drawn before either is tested. Calling them inside the || would leave
        // out "Del" in the pass in which "Off" is pressed.
        bool off = button("Off", 1 / 18.f), forgets = button("Del", 1 / 18.f);
        if (off || forgets) SetCmd({"chara", name, "del"});
        if (forgets) forget(people.loaded, name);
      });
}

}  // namespace Vexa

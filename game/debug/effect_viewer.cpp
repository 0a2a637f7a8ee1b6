#include "game/debug/effect_viewer.h"

#include <algorithm>

#include "framework/assets/manager.h"
#include "framework/ui/manager.h"
#include "game/story/engine/script_engine.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/controls/toggle.h"
#include "platform/ui/text.h"

KNOWN(Vexa::DebugEffectViewer)

namespace Vexa {

namespace {

// What the server offers of a kind, without the file's ending.
std::vector<std::string> namesIn(const char* category) {
  std::vector<std::string> names;
  for (auto& entry : QRVFW::Ab::Manager::GetDataCategory({category}))
    names.push_back(entry->name.substr(0, entry->name.rfind('.')));
  std::ranges::sort(names);
  return names;
}

}  // namespace

void DebugEffectViewer::awake() {
  engine = component<Scenes::Drama::ScriptEngine>();
  if (!engine) return platform::Log::error("EffectViewer Initialization Failed.");
  panel_ = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Drama/UI/EffectViewer", {.root = &node()});
  if (!panel_) return;
  rows_ = panel_->descendant("content");
  row_ = panel_->find("row");

  struct Page {
    const char* tab;
    void (DebugEffectViewer::*show)();
  };
  constexpr Page kPages[] = {{"places", &DebugEffectViewer::showPlaces},
                             {"effects", &DebugEffectViewer::showEffects},
                             {"people", &DebugEffectViewer::showPeople}};
  for (auto& page : kPages)
    panel_->descendant(page.tab)->component<platform::Button>()->onClick().add(
        {this, [this, show = page.show] { (this->*show)(); }});
  panel_->descendant("text")->component<platform::Toggle>()->onValueChanged().add(
      {this, [this](bool on) { showText(on); }});
  showPlaces();
}

void DebugEffectViewer::destroy() {
  if (panel_) panel_->remove();
}

void DebugEffectViewer::SetCmd(const Command& command) {
  if (engine) engine->SetSceneScriptDebug(command);
}

void DebugEffectViewer::showText(bool on) {
  if (on)
    SetCmd({"text", "PLAYER", "あああああ", "あああああああああああああああああああああああああ"});
  else
    SetCmd({"windowtext", "off"});
}

// ---------------------------------------------------------------- the lists

void DebugEffectViewer::showPlaces() {
  clear();
  for (auto& name : namesIn("bg_model"))
    if (!name.starts_with("img_")) addRow(name, {{"Set", {"bg", name, "0"}}});
}

void DebugEffectViewer::showEffects() {
  clear();
  for (auto& name : namesIn("all_effect"))
    if (name.starts_with("eff_") && !name.ends_with("_head"))
      addRow(name, {{"Start", {"effect", "start", name, "0.5"}}, {"Stop", {"effect", "stop", name, "0.5"}}});
}

void DebugEffectViewer::showPeople() {
  clear();
  addRow("Delete All", {{"Off", {"chara", "", "delall"}}});
  for (auto name : namesIn("live2d_model")) {
    name.front() = static_cast<char>(std::toupper(static_cast<unsigned char>(name.front())));
    addRow(name, {{"L", {"chara", name, "L", "1"}},
                  {"C", {"chara", name, "C", "1"}},
                  {"R", {"chara", name, "R", "1"}},
                  {"Off", {"chara", name, "del"}}});
  }
}

void DebugEffectViewer::clear() {
  for (auto* old : std::vector(rows_->children())) old->remove();
}

void DebugEffectViewer::addRow(const std::string& name, const std::vector<Action>& actions) {
  auto row = platform::Node::copy(row_, rows_);
  row->setActive(true);
  row->find("txt")->component<platform::Text>()->setText(name);
  auto buttons = row->find("buttons");
  auto first = buttons->find("button");
  for (auto& action : actions) {
    auto button = platform::Node::copy(first, buttons);
    button->setActive(true);
    button->find("txt")->component<platform::Text>()->setText(action.label);
    button->component<platform::Button>()->onClick().add(
        {this, [this, command = action.command] { SetCmd(command); }});
  }
}

}  // namespace Vexa

#pragma once

#include <string>

#include "platform/animation/animator.h"
#include "platform/core/node.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama::UI::DayPanel {

// The strip that tells which day it is, and what it is about.
class View final : public platform::Component {
 public:
  FIELDS(dayText, eventText, helpBtn, helpDisable, about)

  void day(const std::string& text) { dayText->setText(text); }
  void evnt(const std::string& text) { eventText->setText(text); }
  platform::ContentEvent<>& onClick() { return helpBtn->onClick(); }
  void btnInteractable(bool interactable);
  // What its button opens from now on; without `help` the page of that id, if there is one.
  void SetHelpAction(platform::Callback<> help, int helpId);

  void awake() override { btnInteractable(false); }

 private:
  platform::Ref<platform::Text> dayText, eventText;
  platform::Ref<platform::Button> helpBtn;
  platform::Ref<platform::Node> helpDisable;
  platform::Ref<platform::Animator> about;  // goes after a while, but stays while there is help
  int help_ = 0;                            // the listener
};

}  // namespace Vexa::Scenes::Drama::UI::DayPanel

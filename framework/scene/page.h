#pragma once

#include <functional>

#include "framework/core/mode.h"
#include "framework/scene/base.h"

namespace QRVFW::Scene {

// A screen that the player leaves by the back button of its title bar or window. While it has control, the
// device's back key presses that button, and needs no answer of the screen's own.
class Page : public Base {
 public:
  void OnStartControl() override { enableBack = true; }
  void OnStopControl() override { enableBack = false; }
  void OnBackScene() override {}
  void Update() override {
    if (steps_ && state != State::Destroy) steps_();
  }

 private:
  template <class>
  friend class PageMode;
  std::function<void()> steps_;
};

// The STATES of a page, which go on by themselves while it is there:
//     QRVFW::Scene::PageMode<SubState> mode_{*this};
template <class State>
class PageMode final : public Common::Mode<State> {
 public:
  template <class Owner>
  explicit PageMode(Owner& page) : Common::Mode<State>(page) {
    this->enabledChangeStateLog = true;
    static_cast<Page&>(page).steps_ = [this] { this->proc(); };
  }
};

}  // namespace QRVFW::Scene

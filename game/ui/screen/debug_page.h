#pragma once

#include "framework/scene/base.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes {

// A page on which developers look at something: one template over the whole screen.
class DebugPage : public QRVFW::Scene::Base {
 public:
  void OnStartScene() override;
  void OnDestroyScene() override;

 protected:
  explicit DebugPage(std::string path) : path_(std::move(path)) {}

 private:
  std::string path_;
  platform::Ref<platform::Node> page_;
};

// What stands on it. Buttons go on to the next of everything that can be chosen.
class DebugView : public platform::Component {
 public:
  FIELDS(label)
  void destroy() override {
    if (stage_) stage_->remove();
  }

 protected:
  // Shows anew what has been chosen.
  virtual void show() = 0;
  void next(int& what, int count) {
    what = (what + 1) % count;
    show();
  }

  platform::Ref<platform::Text> label;   // says what is shown
  platform::Ref<platform::Node> stage_;  // a world behind the page, which ends with it
};

}  // namespace Vexa::Scenes

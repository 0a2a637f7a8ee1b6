#pragma once

#include "game/debug/sound_test_view.h"

namespace Vexa::Scenes::SoundTest {

class Control final : public Training::Scene::ControlBase {
 public:
  void OnStart() override;
  void OnOverrideDestroy() override;

 private:
  void leave();
  platform::Ref<View> view_;
  bool leaves_ = false;
  bool ownsDrama_ = false;  // the film's sounds are only here for this screen
};

// Every sound of the game, to be heard by itself. It lies over the screen from which it was opened.
class Scene final : public Training::Scene::SceneOf<Control> {};

}  // namespace Vexa::Scenes::SoundTest

namespace Vexa::Scenes::ChapterSelect::DebugButton {

// Opens it.
class DebugButton final : public platform::Component {
 public:
  FIELDS(btnDebug)
  static platform::Ref<DebugButton> Create();
  void Setup();

 private:
  static inline platform::Ref<DebugButton> instance;
  platform::Ref<Common::UI::CommonButton::ButtonView> btnDebug;
};

}  // namespace Vexa::Scenes::ChapterSelect::DebugButton

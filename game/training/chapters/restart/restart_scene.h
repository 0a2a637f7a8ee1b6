#pragma once

#include "framework/core/mode.h"
#include "game/training/chapters/restart/restart_view.h"
#include "game/training/common/scene_base.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::Training::Restart {

struct Argument {
  std::shared_ptr<ChapterSelect::ChapterSelectRes> chapterListRes;  // with an interrupted chapter
  bool fromBanner = false;
};

// A chapter was interrupted: the player goes on with it, or gives it up.
class Control final : public Training::Scene::ControlBase {
 public:
  STATES(State, None, Connect, RestartSelect, Term)
  static constexpr const char* GroupName = View::GroupName;

  std::shared_ptr<Argument> model_;

  void OnInit() override { mode_.set(State::None); }
  void OnStart() override;
  void OnOverrideDestroy() override;
  void update() override { mode_.proc(); }

  void Connect_Init();
  void RestartSelect_Init();

  void OnClickOK();
  void OnClickCancel();
  void OnClickItemAbout();
  // Asks whether the chapter shall be given up, and then leaves for its result. `closed` gets the button's
  // index.
  static void openResultDialog(platform::Callback<int> closed);

 private:
  void arm();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  std::shared_ptr<ChapterSelect::ChapterSelectRes> chapterListRes;
  bool isStarted = false;
};

class Scene final : public Training::Scene::SceneOf<Control, Argument> {
 public:
  ARGUMENTS(std::shared_ptr<Argument>)

 private:
  void ReceiveArgument(const std::string&, const std::shared_ptr<Argument>& given) {
    model_->chapterListRes = given->chapterListRes;
  }
};

}  // namespace Vexa::Scenes::Training::Restart

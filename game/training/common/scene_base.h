#pragma once

#include <memory>

#include "framework/core/mode.h"
#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/ui/animation/sprites.h"

// What most screens of the training mode are made of:
//
//   struct Model { int chapter_id = 0; };                   // what the screen was given; optional
//   class Control final : public Scene::ControlBase {       // its logic
//    public:
//     platform::Ref<Scene> scene_;                          // each of these may be missing
//     std::shared_ptr<Model> model_;
//     void OnStart() override;
//   };
//   class Scene final : public Training::Scene::SceneOf<Control, Model> {
//     ARGUMENTS(std::shared_ptr<Argument>)
//   };
//   class View final : public Training::Scene::ViewBase {   // what it shows
//    public:
//     static inline platform::Ref<View> instance;
//     static platform::Ref<View> Create() { return CreateOnce<View>("Prefabs/...", "Group"); }
//     void Setup();
//   };
namespace Vexa::Scenes::Training::Scene {

// A component on an object of its own, which the scene makes and removes.
class ControlBase : public platform::Component {
 public:
  virtual void OnInit() {}
  virtual void OnStart() {}  // also again after an overlay
  virtual void StartControl() {}
  virtual void StopControl() {}
  virtual void OnEnd() {}
  // The scene goes. Whoever overrides it clears what the screen has made, and calls this.
  virtual void OnOverrideDestroy() { node().remove(); }
};

class ViewBase : public Vexa::Common::UI::SpriteManager {
 public:
  virtual void Hide() {}
  virtual void Show() {}

 protected:
  // The view that there is, or else a new one, set up. None when there is no such template.
  template <class View>
  static platform::Ref<View> CreateOnce(const char* path, const char* group) {
    if (View::instance) return View::instance;
    View::instance = QRVFW::uGUI::Manager::Create<View>(path, {.group = group});
    if (View::instance) View::instance->Setup();
    return View::instance;
  }
};

class SceneBase : public QRVFW::Scene::Base {
 public:
  // The training mode's way from screen to screen: back leads here again, nothing but `transition` plays, and
  // what nobody uses any more is released.
  static void ChangeSceneTransition(const QRVFW::Scene::SceneName& scene,
                                    QRVFW::Scene::Argument argument = {},
                                    const platform::Ref<QRVFW::Scene::ITransition>& transition = {},
                                    QRVFW::Scene::Manager::Finished finished = {});

  void OnCreateScene(const std::string& nameSpace, const std::string& id,
                     const platform::Ref<platform::Node>& parent) override;
  void OnDestroyScene() override;
  // The device's back key presses the back button of the title bar, unless a window covers it.
  void OnBackScene() override {}

 protected:
  virtual void OnOverrideDestroyScene() {}
  platform::Ref<platform::Node> controlObj;  // carries the control
};

struct Nothing {};

// Makes the parts, lets those that ask for one another know one another, and passes its calls to the control.
template <class Control, class Model = Nothing, class Result = Nothing>
class SceneOf : public SceneBase {
 public:
  void OnCreateScene(const std::string& nameSpace, const std::string& id,
                     const platform::Ref<platform::Node>& parent) override {
    SceneBase::OnCreateScene(nameSpace, id, parent);
    control_ = controlObj->template add<Control>();
    if constexpr (requires { control_->scene_; })
      control_->scene_ =
          platform::Ref<SceneOf>(this).template as<typename Pointee<decltype(control_->scene_)>::Type>();
    if constexpr (requires { control_->model_ = model_; }) control_->model_ = model_;
    if constexpr (requires { control_->result_ = result_; }) control_->result_ = result_;
  }
  void OnInitScene() override { control_->OnInit(); }
  void OnStartScene() override { control_->OnStart(); }
  void OnStartControl() override { enableBack = true, control_->StartControl(); }
  void OnStopControl() override { enableBack = false, control_->StopControl(); }
  void OnEndScene() override { control_->OnEnd(); }

 protected:
  void OnOverrideDestroyScene() override {
    if (control_) control_->OnOverrideDestroy();
  }

  platform::Ref<Control> control_;
  std::shared_ptr<Model> model_ = std::make_shared<Model>();
  std::shared_ptr<Result> result_ = std::make_shared<Result>();

 private:
  template <class T>
  struct Pointee;
  template <class T>
  struct Pointee<platform::Ref<T>> {
    using Type = T;
  };
};

}  // namespace Vexa::Scenes::Training::Scene

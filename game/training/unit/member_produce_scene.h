#pragma once

#include "framework/core/mode.h"
#include "framework/core/once.h"
#include "game/data/handover.h"
#include "game/training/common/scene_base.h"
#include "game/training/unit/deck_saves.h"

// The scene "Training.MemberProduce": the day on which the unit of a chapter is put together. The calendar
// hands it the day (HandOver) and gets the player back, with the day over or as it was.
namespace Vexa::Scenes::Training::MemberProduce {

class Scene;
class View;

// Talks with the server, and leads out.
class Control final : public Training::Scene::ControlBase {
 public:
  STATES(State, None, Connect, MemberProduce, Send, SendPhoto, SendBackScene, ConfirmDialog, Term)
  static constexpr const char* GroupName = "MemberProduce";
  platform::Ref<Scene> scene_;

  void OnInit() override { mode_.set(State::None); }
  void OnStart() override;
  // The question about a lost answer covers the screen, too, which then waits for what it is saving.
  void OnEnd() override {
    if (saves_.isDone()) mode_.set(State::Term);
  }
  void OnOverrideDestroy() override;

  static bool isNeedSave(const UnitEdit& unit) { return unit.isChanged(); }

  void ConfirmExit(platform::Callback<> onDecide);

  void Connect_Init();
  void MemberProduce_Init();
  void Send_Init();
  void Send_Proc();
  void SendPhoto_Init();
  void SendPhoto_Proc();
  void SendBackScene_Init();
  void SendBackScene_Proc();
  void ConfirmDialog_Init();
  void update() override { mode_.proc(); }

 private:
  void setUp();
  void listen();
  void back();
  void OnClickAvator();
  void leaveFor(State state);
  void saveUnit(platform::Callback<> saved);
  void RequestDeckSaveCreate();
  bool decksAreSaved();
  void RequestChapterEventEnd();
  void endDay(const ::HttpRequest::Adv::ChapterEventEndResponse& reply);
  void goOnHere();
  void stayHere(int code, const std::string& message);
  void ConfirmDialog_Exit();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  DeckSaves saves_;
  std::string nextScene_;
  bool isNoreturn = false, isSaveDeck = false, isStarted = false;
};

class Scene final : public Training::Scene::SceneOf<Control>, public HandOver {
 public:
  STATES(State, None, DeckSelect)
  static constexpr const char* GroupName = Control::GroupName;

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;
  void Update() override;

 private:
  QRVFW::Common::Mode<State> mode_{*this};
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::Training::MemberProduce

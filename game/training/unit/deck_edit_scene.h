#pragma once

#include "framework/core/once.h"
#include "game/idols/unit_logos.h"
#include "game/idols/unit_page.h"
#include "game/training/unit/deck_saves.h"
#include "game/training/unit/member_produce_view.h"

// The scene "DeckEdit": the photo decks of all idols, outside a chapter. It leads back to the photo cards.
namespace Vexa::Scenes::DeckEdit {

class Scene;

// The unit page, on which the view of the unit day edits the decks.
class View final : public Training::Scene::ViewBase {
 public:
  using Decks = Training::MemberProduce::View;
  using Page = IdolInfo::UI::UnitInfoView;
  FIELDS_AFTER(SpriteManager, infoView)

  static platform::Ref<View> Create();
  static inline platform::Ref<View> instance;
  void Setup() {}
  void SetupInfo(const Page::Logos& logos, const Page::Groups& groups);
  const platform::Ref<Decks>& decks() const { return memberProduce; }
  bool isNeedSave() const { return !memberProduce->changes().empty(); }
  // The page stays while an idol's photos are open.
  void awake() override { memberProduce = component<Decks>(); }
  void update() override { infoView->allowTurning(memberProduce->currentColumn() < 0); }

 private:
  platform::Ref<Page> infoView;
  platform::Ref<Decks> memberProduce;
};

class Control final : public Training::Scene::ControlBase {
 public:
  STATES(State, None, Connect, Load, MemberProduce, SendBackScene, ConfirmDialog, Term)
  static constexpr const char* GroupName = "DeckEdit";
  platform::Ref<Scene> scene_;

  void OnInit() override { mode_.set(State::None); }
  void OnStart() override;
  // The question about a lost answer covers the screen, too, which then waits for what it is saving.
  void OnEnd() override {
    if (saves_.isDone()) mode_.set(State::Term);
  }
  void OnOverrideDestroy() override;

  void ConfirmExit(platform::Callback<> onDecide);

  void Load_Init();
  void Load_Proc();
  void MemberProduce_Init();
  void SendBackScene_Init();
  void SendBackScene_Proc();
  void ConfirmDialog_Init();
  void update() override { mode_.proc(); }

 private:
  static void leave();

  QRVFW::Common::Mode<State> mode_{*this};
  platform::Ref<View> view_;
  Training::MemberProduce::DeckSaves saves_;
  bool isStarted = false, isSaveDeck = false;
  IdolInfo::UnitLogos logos_;
};

class Scene final : public Training::Scene::SceneOf<Control> {
 public:
  STATES(State, None, Wait, DeckSelect)
  static constexpr const char* GroupName = Control::GroupName;

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;
  void Update() override;

 private:
  QRVFW::Common::Mode<State> mode_{*this};
  Once onStartSceneOnce;
};

}  // namespace Vexa::Scenes::DeckEdit

/*
 * Ties the states of the bloom screen to the panels of its view, mostly by passing each state on
 * to one method of the view. The view has to exist before a state after Initialize is set, as
 * those methods use view_ unchecked.
 */
#pragma once

#include "game/photo/bloom/bloom_view.h"
#include "game/photo/growth/growth_scene.h"

namespace Vexa::Scenes::Evolution {

// Materials and coins let a photo bloom.
class Scene final : public PhotoGrowth::GrowthScene {
 public:
  STATES(State, None, Initialize, PhotoList, EvolutionScreen, EvolutionDialog, EvolutionEffect, Result)
  static constexpr const char* GroupName = "Evolution";

  Scene();

  void Initialize_Init();
  void PhotoList_Init() { view_->SetPhotoListView(); }
  void EvolutionScreen_Init() { view_->SetEvolutionScreenView(); }
  void EvolutionDialog_Init() { view_->SetEnhancedDialogView(); }
  void EvolutionEffect_Init();
  void Result_Init() { view_->SetResultView(); }

 private:
  void begin() override { mode_.set(State::Initialize); }
  void goBack() override {
    // In the order the player goes through them. Effect and result are left out, since the photo
    // has bloomed by then.
    stepBack(mode_, State::PhotoList, State::EvolutionScreen, State::EvolutionDialog);
  }
  void showCost() override { mode_.set(State::EvolutionScreen); }
  void bloom();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
};

}  // namespace Vexa::Scenes::Evolution

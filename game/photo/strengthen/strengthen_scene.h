/*
 * Ties each state of the strengthening screen to the view method that shows it, and fills in the
 * steps that GrowthScene leaves to its screens: how to begin, go back and show the cost.
 */
#pragma once

#include "game/photo/growth/growth_scene.h"
#include "game/photo/strengthen/strengthen_view.h"

namespace Vexa::Scenes::PhotoStrengthen {

// Points and coins raise the level of a photo.
class Scene final : public PhotoGrowth::GrowthScene {
 public:
  STATES(State, None, Initialize, PhotoList, EnhancedScreen, EnhancedDialog, EnhancedEffect, Result,
         ResultSecond)
  static constexpr const char* GroupName = "PhotoStrengthen";

  Scene();

  // Creates view_, which the other states use without a check, so this state has to come first.
  void Initialize_Init();
  void PhotoList_Init() { view_->SetPhotoListView(); }
  void EnhancedScreen_Init() { view_->SetEnhancedScreenView(); }
  void EnhancedDialog_Init() { view_->SetEnhancedDialogView(); }
  void EnhancedEffect_Init();
  void Result_Init() { view_->SetResultView(); }
  void ResultSecond_Init() { view_->SetResultSecondView(); }

 private:
  void begin() override { mode_.set(State::Initialize); }
  // Only the states before the request are listed; the effect and the results are not among the
  // steps back.
  void goBack() override { stepBack(mode_, State::PhotoList, State::EnhancedScreen, State::EnhancedDialog); }
  void showCost() override { mode_.set(State::EnhancedScreen); }
  void strengthen();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
};

}  // namespace Vexa::Scenes::PhotoStrengthen

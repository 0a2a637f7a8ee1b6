#pragma once

#include "framework/scene/page.h"
#include "game/data/connection.h"
#include "game/ui/screen/head_title.h"

namespace Vexa::Scenes::PhotoGrowth {

// What a screen says where photos grow.
struct Texts {
  const char* group;          // of all that it makes
  const char* title;          // in the title bar
  const char *choose, *cost;  // below it: while a photo is chosen, and while the player sees what it takes
  int help, guide;            // a page of the help, and the guide of the first visit
};

// The screens that strengthen photos and let them bloom go the same way: the list of photos, the chosen one
// with what it costs, a window that asks, the effect, the result, and the list again. Each has states of its
// own for these steps; what the steps share is here and in `GrowthView`:
//
//   class Scene final : public PhotoGrowth::GrowthScene {
//     STATES(State, None, Initialize, PhotoList, EvolutionScreen, EvolutionDialog, EvolutionEffect, Result)
//     Scene() : GrowthScene({.group = "Evolution", .title = "フォト開花", ...}) {}
//     void begin() override { mode_.set(State::Initialize); }
//     void goBack() override { stepBack(mode_, State::PhotoList, State::EvolutionScreen,
//     State::EvolutionDialog); } void showCost() override { mode_.set(State::EvolutionScreen); }
//   };
//
// `Initialize` makes the view and calls `showBars` and `showGuide`; the effect begins with `hideBars`.
class GrowthScene : public QRVFW::Scene::Page {
 public:
  void OnStartScene() override;
  void OnDestroyScene() override;

 protected:
  explicit GrowthScene(const Texts& texts) : texts_(texts) {}

  // ---- what a screen adds

  virtual void begin() = 0;   // the background is there; once
  virtual void goBack() = 0;  // the title bar's button
  // Of the chosen photo, with what the player has now. It comes after a refusal.
  virtual void showCost() = 0;

  // ---- the steps

  void showBars();  // as the list has them: footer, header and title bar
  void hideBars();
  // The title bar's second text: `cost` or `choose`.
  void setTitle(bool isChosen);
  // From the list to the photo menu, from the costs to the list, from the question to the costs; none while a
  // photo grows.
  template <class State>
  void stepBack(QRVFW::Common::Mode<State>& mode, State list, State costs, State question) {
    if (mode.isState(list)) return leave();
    if (mode.isState(question)) return showCost();
    if (!mode.isState(costs)) return;
    setTitle(false);
    mode.set(list);
  }
  // Explains the screen at the first visit.
  void showGuide();

  // Asks the server to let the photo grow: `values` are the request's fields, `grown` gets the reply. The
  // player hears of a refusal and sees the costs again. Until then there is no way back and no second
  // request.
  //
  //   grow<CardEvoExecRequest>({this, [this](auto& reply) { ... }}, photo->base_data->id);
  template <class Request, class... Values>
  void grow(platform::Callback<const typename Request::ReplyRecord&> grown, const Values&... values) {
    if (std::exchange(isGrowing_, true)) return;
    Connection::Http::Request(Request::Create(values...),
                              {this,
                               [this, grown](auto& reply, int code, auto& message) {
                                 isGrowing_ = false;
                                 reply ? grown(*reply) : refuse(code, message);
                               }},
                              false);
  }

 private:
  static void leave();
  Common::UI::HeadTitle::Content title(bool isChosen);
  void refuse(int code, const std::string& message);

  const Texts texts_;
  bool hasBegun_ = false, isGrowing_ = false;
};

}  // namespace Vexa::Scenes::PhotoGrowth

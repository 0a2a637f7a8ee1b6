#pragma once

#include "framework/core/mode.h"
#include "framework/core/singleton.h"

namespace QRVFW::Common::ResidentProcess {

// Takes in the link with which the app was opened, at the start and whenever it comes back from the
// background.
class Manager final : public Singleton<Manager> {
 public:
  STATES(State, None, Init, Wait, Resume, CustomSchemeAnalyze)

  void update() override { mode_.proc(); }
  void pause(bool paused) override {
    if (!paused) mode_.set(State::Resume);
  }
  void Init_Init() { mode_.set(State::CustomSchemeAnalyze); }
  void Resume_Init() { mode_.set(State::CustomSchemeAnalyze); }
  void CustomSchemeAnalyze_Proc();

 protected:
  void OnSingletonAwake() override { mode_.set(State::Init); }

 private:
  Mode<State> mode_{*this};
};

}  // namespace QRVFW::Common::ResidentProcess

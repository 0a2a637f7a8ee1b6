#pragma once

#include "game/minigame/drama/cuts/small_cuts.h"
#include "game/ui/screen/debug_page.h"

namespace Vexa::Scenes::Film {

// Shows all photos of a drama with their lines, five cuts of two and the climax.
class View final : public DebugView {
 public:
  static constexpr int kDramas = 5;
  OPERATIONS(OnDrama)

  void OnDrama() { next(drama_, kDramas); }
  // From 0 on.
  void show(int drama) {
    drama_ = drama;
    show();
  }
  bool isReady() const { return climax_ && climax_->IsRenderEnd(); }

  void start() override { show(); }
  void update() override;

 private:
  using Cuts = platform::Ref<TimelineManagerActionTiny>;
  void show() override;
  Cuts film(const std::string& name);
  static void fill(const Cuts& cuts, const platform::Node& photos);

  int drama_ = 0;
  std::string name_;
  std::vector<platform::Ref<platform::Node>> actors_;
  Cuts cuts_, climax_;
  bool isFilled_ = false;
};

class Scene final : public DebugPage {
 public:
  Scene() : DebugPage("Prefabs/Scenes/Film/FilmScene") {}
};

}  // namespace Vexa::Scenes::Film

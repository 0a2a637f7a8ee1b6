#pragma once

#include "framework/scene/base.h"
#include "game/api/play/minigame_select.h"

namespace Vexa::Scenes::LiveTest {

// For developers: sends the recommended unit onto the stage without asking anything. Its argument is the
// id of the song or drama, 101 without one.
class Scene final : public QRVFW::Scene::Base {
 public:
  ARGUMENTS(int)
  void ReceiveArgument(const std::string&, int game) { game_ = game; }
  void OnStartScene() override;

 private:
  using Offer = HttpRequest::Minigame::MinigameDeckSelectResponse;
  using Beginning = HttpRequest::Minigame::MinigamePreStartResponse;
  void choose(const std::shared_ptr<Offer>& offer);
  void prepare(const std::shared_ptr<Offer>& offer);
  void fill(const Offer& offer, const Beginning& beginning);
  void loadIdols();

  int game_ = 101;
  platform::Ref<platform::Node> loader_;
};

}  // namespace Vexa::Scenes::LiveTest

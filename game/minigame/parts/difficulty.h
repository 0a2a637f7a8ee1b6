#pragma once

#include <vector>

#include "platform/core/node.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

// How hard a mini-game is, in stars.
class Difficulty final : public platform::Component {
 public:
  FIELDS(star)
  static constexpr int MAX = 5;

  // Of `max` places; `locked` puts a lock on the lit ones.
  void OnSetDifficulty(int difficulty, int max, bool locked);
  void awake() override;

 private:
  platform::Ref<platform::Node> star;  // the template of one
  std::vector<platform::Ref<platform::Node>> difficultyStarList;
};

class DifficultyStar final : public platform::Component {
 public:
  FIELDS(objOn, objOff)
  void setEnable(bool lit) { objOn->setActive(lit), objOff->setActive(!lit); }

 private:
  platform::Ref<platform::Node> objOn, objOff;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect

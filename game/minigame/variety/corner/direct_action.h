#pragma once

#include "game/minigame/common/chara_param.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {

class CornerAction;

struct FlickData {
  platform::Vec2 startPos{0}, endPos{0};  // in parts of the screen, y upwards
  double tapTime = 0, releaseTime = 0;    // seconds
  bool isHolding = false;
  bool isUpFlick = false, isDownFlick = false;  // to the choice before or after, as on a drum that is turned
};

// Three things to do in a kitchen, one on each side of a drum: one for each Performance that the viewers may
// have asked for. A flick turns it while the time runs; then it shows how well the choice went, and goes.
class DirectActionManager final : public platform::Component {
 public:
  using Reaction = Common::CharReactionType;
  using Node = platform::Ref<platform::Node>;
  FIELDS(choice_A, choice_B, choice_C, flipText, button, UpFlickNavigator, DownFlickNavigator, CounterFilter,
         CounterText, CountTimer)
  OPERATIONS(OnSelectChoice)
  enum class Choice : std::int32_t { A, B, C };
  static constexpr const char* FlipText[] = {"フライパン\n技術披露", "華麗な\n包丁さばき", "つまみ食い"};
  static constexpr const char* ResultText[] = {"Excellent", "Good", "OK"};  // by Reaction
  static constexpr float FLICK_TIME = 2;  // seconds; what lasts longer is no flick

  void OnInitialize(const platform::Ref<CornerAction>& action);
  void OnSetResultText(Reaction result);
  void OnSelectChoice();  // also when the time is up

  void CheckFlick();
  void ChangeChoice();
  void SetChoiceActive();
  void SetNavigatorActive();
  void UpdateTimer();

  platform::Ref<CornerAction> cornerAction;
  Corner::FlickData FlickData;
  Choice choice = Choice::A;
  Node choiceObject;
  bool selected = false;  // the result is shown
  float selectTime = 0;   // seconds left

  void update() override;

 private:
  Node choice_A, choice_B, choice_C, button, CounterFilter;
  platform::Ref<platform::Image> UpFlickNavigator, DownFlickNavigator;
  platform::Ref<platform::Text> flipText, CounterText;
  float CountTimer = 10;  // seconds
  float shown_ = 0;       // for how long the result has been there
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner

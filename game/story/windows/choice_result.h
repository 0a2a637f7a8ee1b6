#pragma once

#include <string>

#include "platform/animation/animator.h"
#include "platform/core/node.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama {

// What a photo that was chosen did: the photo, one or two idols who act it out, and a line.
class ChoiceResult final : public platform::Component {
 public:
  FIELDS(choicedCard, charaModelBase, resultText, nextButton, guard_time, selected_time)
  OPERATIONS(OnClickNext)
  enum class RESULT : std::int32_t { NONE, NORMAL, GOOD, EXTRA };

  // The models are idols by their alias, "a1"; either may be empty. `result` is 0 for growth, 1 for a photo's
  // skill.
  void OpenChoiceResult(const platform::Ref<platform::Node>& frame, const std::string& modelA,
                        const std::string& modelB, int result);
  void OnClickNext();
  void Close();
  bool IsOpen() const { return is_open; }
  bool IsAnimEnd() const { return is_animend; }

  void update() override;
  void disable() override;

 private:
  platform::Ref<platform::Animator> makeModel(const std::string& name, float x);
  platform::Routine showResult();

  platform::Ref<platform::Node> choicedCard, charaModelBase, nextButton;
  platform::Ref<platform::Text> resultText;
  platform::Ref<platform::Animator> charaAnimatorA, charaAnimatorB;
  float guard_time = 0.3f, selected_time = 0.5f, guard_t = 0, selected_t = 0;
  RESULT result_type = RESULT::NONE;
  bool is_open = false, is_animend = false, is_next = false;
};

}  // namespace Vexa::Scenes::Drama

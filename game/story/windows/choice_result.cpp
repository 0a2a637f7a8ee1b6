/*
 * Shows how a choice turned out: the chosen photo, up to two characters who react, and a line of
 * text for a good result. OpenChoiceResult copies the photo and starts showResult, which brings
 * the reaction, the sound and the button in turn. A tap on the button sets is_next, and update
 * ends the window after selected_time. Hiding it removes the characters.
 */
#include "game/story/windows/choice_result.h"

#include "framework/sound/se_player.h"
#include "framework/ui/manager.h"
#include "game/story/windows/choice_frame.h"
#include "platform/core/clock.h"
#include "platform/ui/image.h"

KNOWN(Vexa::Scenes::Drama::ChoiceResult)

namespace Vexa::Scenes::Drama {

using platform::Ref;
using platform::Text;
using platform::Wait;

namespace {
constexpr const char* kLines[] = {"キャラクター成長", "カードのスキル効果\n発動"};
}

void ChoiceResult::OpenChoiceResult(const Ref<platform::Node>& frame, const std::string& modelA,
                                    const std::string& modelB, int result) {
  node().setActive(true);
  is_open = true;
  is_animend = is_next = false;
  // Any number but 0 counts as good.
  result_type = result == 0 ? RESULT::NORMAL : RESULT::GOOD;
  selected_t = selected_time;
  guard_t = guard_time;

  auto photo = frame->find("Card")->component<platform::RawImage>();
  auto copy = choicedCard->find("Card")->component<platform::RawImage>();
  copy->setTexture(photo->picture());
  copy->setEnabled(photo->enabled());
  choicedCard->find("Text")->component<Text>()->setText(frame->find("Text")->component<Text>()->text());
  // The comparison serves as the index: 0 for NORMAL, 1 for GOOD.
  resultText->setText(kLines[result_type == RESULT::GOOD]);
  resultText->node().setActive(false);
  nextButton->setActive(false);

  // Two stand side by side.
  charaAnimatorA = makeModel(modelA, modelB.empty() ? 0 : -0.1f);
  // With both, A stands at -0.1 * 500 = -50 and B at 0.45 * 500 = 225; one alone stands at 0.
  charaAnimatorB = makeModel(modelB, modelA.empty() ? 0 : 0.45f);
  startRoutine(showResult());
}

Ref<platform::Animator> ChoiceResult::makeModel(const std::string& name, float x) {
  if (name.empty()) return {};
  constexpr float kStage = 500;  // places are shares of it
  auto model = QRVFW::uGUI::Manager::Create("DramaData/CharaModels/idol", {.root = charaModelBase});
  if (!model) return {};
  model->setLocalPosition({x * kStage, 0, 0});
  for (auto& [mood, pose] : {std::pair{"rest", "_01_0"}, std::pair{"glad", "_02_0"}})
    model->find(mood)->component<platform::Image>()->setSprite("Images/UI/UICharaTex/SDL/img_sd_l_" + name +
                                                               pose);
  auto animator = model->component<platform::Animator>();
  if (animator) animator->setTrigger("Start");
  return animator;
}

platform::Routine ChoiceResult::showResult() {
  constexpr float kBefore = 0.5f, kActs = 1, kAfter = 0.5f;
  co_yield Wait{kBefore};
  for (auto& animator : {charaAnimatorA, charaAnimatorB})
    if (animator) animator->setInteger("Result", static_cast<int>(result_type));
  co_yield Wait{kActs};
  bool isGood = result_type == RESULT::GOOD;
  QRVFW::CRI::Sound::SE::Player::Play(ChoiceFrame::SHEET, isGood ? "event_se_04" : "event_se_05");
  resultText->node().setActive(isGood);
  co_yield Wait{kAfter};
  // The button appears after 0.5 + 1 + 0.5 = 2 in all.
  nextButton->setActive(true);
}

void ChoiceResult::OnClickNext() {
  if (guard_t <= 0) is_next = true;
}

void ChoiceResult::update() {
  if (is_animend) return;
  float passed = platform::Clock::delta();
  if (guard_t > 0) guard_t -= passed;
  // The order matters: selected_t starts to fall only once is_next is set.
  if (!is_next || (selected_t -= passed) >= 0) return;
  is_animend = true;
  is_next = false;
}

void ChoiceResult::Close() {
  is_open = is_animend = is_next = false;
  node().setActive(false);
}

void ChoiceResult::disable() {
  // Goes through pointers, so the fields themselves are emptied and the next opening starts
  // without old models.
  for (auto* animator : {&charaAnimatorA, &charaAnimatorB}) {
    if (*animator) (*animator)->node().remove();
    *animator = {};
  }
}

}  // namespace Vexa::Scenes::Drama

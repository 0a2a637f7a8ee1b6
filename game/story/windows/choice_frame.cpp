/*
 * Shows up to as many photos as the template has frames and waits for one tap. SetChoiceFrames
 * fills the frames and starts two timers, OnClickID records the answer, and update turns it into
 * IsChoiced once the second timer has run out. Close resets the answer too, so ChoiceID has to be
 * read before it.
 */
#include "game/story/windows/choice_frame.h"

#include "framework/sound/se_player.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

KNOWN(Vexa::Scenes::Drama::ChoiceFrame)

namespace Vexa::Scenes::Drama {

using Effects = QRVFW::CRI::Sound::SE::Player;

void ChoiceFrame::awake() { Effects::AddCueSheet(SHEET, true); }
void ChoiceFrame::destroy() { Effects::RemoveCueSheet(SHEET); }

void ChoiceFrame::SetChoiceFrames(const std::vector<std::string>& texts, const Pictures& cards,
                                  const std::vector<bool>& skills) {
  choiced = false;
  is_open = true;
  choiced_id = -1;
  selected_t = selected_time;
  guard_t = guard_time;
  // No photos, or more than there are frames, closes the window instead of showing a part of them.
  if (texts.empty() || texts.size() > frames.size()) {
    platform::Log::warning("There are frames for 1 to " + std::to_string(frames.size()) +
                           " photos, not for " + std::to_string(texts.size()));
    return Close();
  }
  auto last = static_cast<float>(texts.size() - 1);
  for (std::size_t i = 0; i < frames.size(); ++i) {
    auto& frame = frames[i];
    frame->setActive(i < texts.size());
    if (i >= texts.size()) continue;
    // Two photos get -0.5 and 0.5, three get -1, 0 and 1. The negated y makes each one lower than
    // the one before when spacing is positive.
    float place = static_cast<float>(i) - last / 2;  // around the middle of the window
    frame->setLocalPosition({place * spacing.x, -place * spacing.y, 0});
    frame->find("Text")->component<platform::Text>()->setText(texts[i]);
    auto picture = frame->find("Card")->component<platform::RawImage>();
    picture->setTexture(i < cards.size() ? cards[i] : nullptr);
    picture->setEnabled(i < cards.size());
    frame->component<platform::CanvasGroup>()->setAlpha(1);
    frame->component<platform::Animator>()->setBool("SkillNotice", i < skills.size() && skills[i]);
  }
}

void ChoiceFrame::OnClickID(int index) {
  // Taps during the guard time are dropped, and the first that counts is final.
  if (guard_t > 0 || choiced_id >= 0) return;
  choiced_id = index;
  Effects::Play(SHEET, "bs_04");
  for (int i = 0; i < static_cast<int>(frames.size()); ++i)
    frames[static_cast<std::size_t>(i)]->component<platform::CanvasGroup>()->setAlpha(i == index ? 1 : 0.5f);
}

void ChoiceFrame::update() {
  if (choiced || !is_open) return;
  float passed = platform::Clock::delta();
  if (guard_t > 0) guard_t -= passed;
  if (choiced_id < 0) return;
  // Runs only after a tap, so the chosen photo stays in view for selected_time.
  selected_t -= passed;
  choiced = selected_t < 0;
}

platform::Ref<platform::Node> ChoiceFrame::GetChoiceFrame(int index) const {
  return index < 0 || index >= static_cast<int>(frames.size()) ? platform::Ref<platform::Node>()
                                                               : frames[static_cast<std::size_t>(index)];
}

void ChoiceFrame::Close() {
  choiced = is_open = false;
  choiced_id = -1;
  node().setActive(false);
}

}  // namespace Vexa::Scenes::Drama

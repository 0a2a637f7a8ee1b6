#pragma once

#include <vector>

#include "platform/ui/text.h"

namespace Vexa::Scenes::Drama {

// Types a text out, one character after the other. Markup never shows: tags are taken whole, and what they
// have opened is closed behind the last character.
class TextAreaAnim final : public platform::Component {
 public:
  // Seconds for each character. Without any the whole text comes in one frame.
  static constexpr float TEXT_SPEED_SKIP = 0, TEXT_SPEED_FAST = 0.02f, TEXT_SPEED_DEFAULT = 0.05f,
                         TEXT_SPEED_SLOW = 0.15f;
  FIELDS(target, speed, color, alpha, text, auto_start, ignore_timescale)

  platform::Ref<platform::Text> target;
  float speed = 0.2f;
  platform::Color color;  // taken with the next text
  float alpha = 1;

  // `head` holds tags that stand before the whole text, "<size=28>".
  void SetText(std::string txt, const std::string& head = {});
  void Start() { anim_start = true; }
  // All that is left at once.
  void Skip();
  void Clear();

  bool HasText() const { return !text.empty(); }
  bool IsAnimationNow() const { return anim_start; }
  bool IsFinished() const { return view_count >= text.size(); }

  void start() override { Start(); }
  void enable() override;
  void update() override;

 private:
  void takeTags(const std::string& from, std::size_t& at);
  void takeCharacter();
  std::string closingTags() const;
  void SendUIText();
  void fade();

  std::string text;
  bool auto_start = false, ignore_timescale = false;
  bool anim_start = false;
  float timer = 0;             // not yet spent on characters
  std::size_t view_count = 0;  // how much of `text` has been taken, in bytes
  std::string view_text;
  std::vector<std::string> close_tag_stack;  // for the tags that are open in `view_text`
  std::string head_tag, tail_tag;
};

}  // namespace Vexa::Scenes::Drama

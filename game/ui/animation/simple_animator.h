#pragma once

#include <string>
#include <vector>

#include "platform/animation/animator.h"

// Plays animations of the animator beside it by name, at once or faded into one another. The first of its
// list begins by itself.
class SimpleAnimator final : public platform::Component {
 public:
  FIELDS(clipList)
  void Play(std::string_view clip);
  void CrossFade(std::string_view clip, float fadeLength = 0.3f);
  void start() override;

 private:
  bool knows(std::string_view clip) const;
  std::vector<std::string> clipList;
};

#pragma once

#include <string>

#include "game/ui/parts/alpha_mask.h"
#include "platform/core/callback.h"

// Covers the stage with a colour, all over or by a mask, and uncovers it again.
class ADVFadeMask final : public platform::Component {
 public:
  FIELDS(fadeMaskObj, transitionMaskObj)
  enum class FADETYPE : std::int32_t { _IN, _OUT };  // from the colour, to it
  using Color = platform::Color;

  void SetActive(bool flag);
  void SetFadeMask(FADETYPE type, float delay, float time, Color color);
  // A mask that isn't there leaves a plain fade.
  void SetTransitionMask(FADETYPE type, float delay, float time, Color color, const std::string& maskFile);
  bool IsFadeMaskActive() const;
  void SkipFade();
  void awake() override;

 private:
  void FadeMaskEnd() { SetActive(false); }
  void TransitionMaskEnd();

  platform::Ref<platform::Node> fadeMaskObj, transitionMaskObj;
  platform::Ref<platform::Image> fadeImage;
  platform::Ref<platform::RawImage> transitionImage;
  platform::Ref<uGUIImageAlphaMask> imgAlphaMask;
};

// The plain fade of the lesson.
class FadeMask final : public platform::Component {
 public:
  enum class FADETYPE : std::int32_t { _IN, _OUT };
  void SetFadeMask(FADETYPE type, float delay, float time, platform::Color color,
                   platform::Callback<> done = {});
};

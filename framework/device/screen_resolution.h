#pragma once

#include "framework/core/singleton.h"
#include "platform/core/math.h"

namespace QRVFW::Common::ScreenResolution {

// The size at which the game is drawn: reports its changes, lowers it for slow devices, and measures the safe
// area in it.
class Manager final : public Singleton<Manager> {
 public:
  FIELDS(iPhoneXEmulation, isFullScreen)

  platform::Event<int, int> onScreenResolutionChanged;  // width and height in pixels; also in the first frame

  // Relative to the size at the start. Waits until that is known.
  void SetResolutionScale(float scale) { SetResolutionScaleAnisotropic(scale, scale); }
  void SetResolutionScaleAnisotropic(float width, float height) {
    startRoutine(setResolution(width, height));
  }

  bool IsPortraitNow() const;
  int OriginalWidth() const { return IsPortraitNow() ? originalLengthShort_ : originalLengthLong_; }
  int OriginalHeight() const { return IsPortraitNow() ? originalLengthLong_ : originalLengthShort_; }
  // Of the size now to that at the start; 0 until that is known.
  float CurrentWidthScale() const;
  float CurrentHeightScale() const;
  // In drawn pixels from the lower left corner.
  platform::Box RenderingArea() const;
  platform::Box SafeArea() const;

  void update() override;

 protected:
  void OnSingletonAwake() override;

 private:
  static constexpr float UPDATE_SIZE_WAIT_TIME = 0.2f;
  platform::Routine recordSize();
  platform::Routine setResolution(float width, float height);

  bool iPhoneXEmulation = false;  // as on a long screen with a notch
  bool isFullScreen = true;
  int originalLengthShort_ = 0, originalLengthLong_ = 0;
  platform::Vec2 previous_{0};
};

}  // namespace QRVFW::Common::ScreenResolution

#pragma once

#include "platform/core/component.h"

namespace QRVFW::Scene {

class IBackKey {
 public:
  virtual ~IBackKey() = default;
  virtual void OnBackKey() = 0;
};

// Hands the device's back key to the handler mounted last.
class BackKey : public platform::Component {
 public:
  // Moves the handler to the top.
  static void Mount(const platform::Ref<IBackKey>& handler);
  static void Unmount(const platform::Ref<IBackKey>& handler);
  // One press from code. It is lost while a finger is on the screen.
  static void Entry();

  void awake() override;
  void update() override;
};

}  // namespace QRVFW::Scene

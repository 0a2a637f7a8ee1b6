#pragma once

#include "framework/core/mode.h"
#include "framework/purchase/manager.h"

namespace Vexa::Common::Shop::InAppPurchase {

// Connects the store to the game: sets it up at the start, and tells the player when a purchase went wrong.
// A component of the boot scene.
class IapControl final : public QRVFW::Common::Singleton<IapControl> {
 public:
  using Store = QRVFW::InAppPurchase::Manager;
  STATES(State, None, IapInit, IapInitWait, IapCheckUnprocessedTransaction, IapSetupFailed)

  // Sets the store up. It ends with one of the two flags.
  static void OnStart();
  static inline bool IsPurchaseReady = false, IsSetupFailed = false;
  static inline bool SetupRetryRequest = false;  // after a failure: tries again

  // For the purchase under way: success and result code.
  static inline platform::Callback<bool, int> onFinished;
  // A purchase is under way, so that no second one begins.
  static inline bool buyNow = false;

  void update() override { mode_.proc(); }
  void IapInit_Init();
  void IapInit_Proc();
  void IapInitWait_Proc();
  void IapCheckUnprocessedTransaction_Proc();
  void IapSetupFailed_Proc();

 private:
  void listen();
  static void tellInterrupted(const std::string& title, const std::string& reason);

  QRVFW::Common::Mode<State> mode_{*this};
  bool listens_ = false;
};

}  // namespace Vexa::Common::Shop::InAppPurchase

#pragma once

#include "framework/core/mode.h"
#include "framework/purchase/manager.h"
#include "game/data/ends_with_start.h"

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

  // Begins a purchase; refused while another one is under way. `bought` hears of its success, also when the
  // store holds it back for days, unless another purchase has begun by then. What went wrong the player is
  // told here.
  static bool Buy(const std::string& productId, platform::Callback<> bought);
  static bool IsBuying() { return buyNow && Store::Instance()->IsWaitingForPurchase(); }

  void update() override { mode_.proc(); }
  void IapInit_Init();
  void IapInit_Proc();
  void IapInitWait_Proc();
  void IapCheckUnprocessedTransaction_Proc();
  void IapSetupFailed_Proc();

 private:
  void listen();
  static void finish(const Store::Transaction& transaction);
  static void interrupt(const Store::Transaction& transaction, const std::string& title,
                        const std::string& reason, bool isDeferred);

  static inline bool buyNow = false;
  static inline std::string product;  // the one that `onFinished` waits for
  static inline platform::Callback<> onFinished;
  static inline const EndsWithStart kEnds{buyNow, product, onFinished};
  QRVFW::Common::Mode<State> mode_{*this};
  bool listens_ = false;
};

}  // namespace Vexa::Common::Shop::InAppPurchase

#pragma once

#include "game/data/ends_with_start.h"
#include "game/shop/purchase/dia_buy_view.h"
#include "game/shop/recovery/recovery_view.h"

namespace Vexa::Common::UI::Shop {

// The one way to the shop's windows, from any screen:
//
//   Shop::Manager::CreateRecoveryAP({}, {this, [this] { showStamina(); }});
//
// Each asks the server what there is, and opens then. `end` runs once, when all is over: after a purchase,
// without one, and when the server has refused to tell.
class Manager {
 public:
  enum class Type : std::int32_t {
    GetInfo,   // no window: the shop and its catalogue, asked for anew
    DiaShop,   // diamonds, for money
    ItemShop,  // no window: the shop and its catalogue, unless they are known
    RecoverAP,
    RecoverSP,
  };
  using End = platform::Callback<>;
  using Product = DiaBuyView::Product;
  using Option = RecoveryView::Option;

  // `text` stands above the options of a recovery.
  static void Create(Type type, const std::string& text, End end);
  static void CreateBuyDia(End end) { Create(Type::DiaShop, {}, std::move(end)); }
  static void CreateRecoveryAP(const std::string& text, End end) {
    Create(Type::RecoverAP, text, std::move(end));
  }
  static void CreateRecoverySP(const std::string& text, End end) {
    Create(Type::RecoverSP, text, std::move(end));
  }
  // So many more are needed: the player may buy some. `end` runs in any case.
  static void AskForDia(int missing, End end);
  // Closes what is open, at once.
  static void Dispose();

  // ---- the last replies; null when there is none
  static const auto& GetResShop() { return resShop; }
  static const auto& GetResShopList() { return resShopList; }
  // The balance after the last purchase.
  static int GetAddFreeCP() { return DiaBuyView::GetAddFreeCP(); }
  static int GetAddBuyCP() { return DiaBuyView::GetAddBuyCP(); }

  // ---- who may buy: age_check.cpp

  // `ageend` runs when the player may buy the product, perhaps after telling their age.
  static void AgeCheck(const Product& product, End ageend);
  static void CallFastPurchaseBeforDialog(End ageend);
  static void CallAgeInputForPurchase(End ageend);
  static void CallFastPurchaseAfterDialog(End ageend);
  // What may be spent in a month.
  static void CallFastPurchaseErrorDialog();

  // ---- stamina: stamina_recovery.cpp

  // Tells what has been used.
  static void UseItemDialogEnd(const Option& option, int count, Stamina mode, End end);

 private:
  template <class Reply>
  using Kept = std::shared_ptr<Reply>;
  // Keeps the reply and goes on with `then`. Without one the chain is over.
  template <class Request>
  static void ask(std::shared_ptr<Request> request, Kept<typename Request::ReplyRecord>& kept, const End& end,
                  std::function<void()> then);

  static void GetItemShopHttp(Type type, const End& end);
  static void GetItemShopListHttp(Type type, const End& end);
  static void GetDiamonListHttp(const End& end);
  static void GetShopHttp(Stamina mode, const std::string& text, const End& end);
  static void GetRecoveryItemHttp(Stamina mode, const std::string& text, const End& end);

  static void SetAgeRestriction(int year, int month, const End& ageend);

  static void use(const RecoveryView::Choice& choice, Stamina mode, const std::string& text, const End& end);
  static void UseItemExecHttp(const RecoveryView::Choice& choice, Stamina mode, const std::string& text,
                              const End& end);
  static void UserTimeRecoveryResCheck(int code, const std::string& message, Stamina mode,
                                       const std::string& text, const End& end);

  static inline Kept<::HttpRequest::ItemShop::ShopResponse> resShop;
  static inline Kept<::HttpRequest::ItemShop::ItemShopListResponse> resShopList;
  static inline Kept<::HttpRequest::CpShop::CpShopListResponse> resCpShopList;
  static inline Kept<::HttpRequest::Recovery::ShopRecoveryListResponse> resCpShopRecoverList;
  static inline std::string _viewText;  // of SP: the first one counts until the game begins anew
  static inline platform::Ref<DiaBuyView> diaView;
  static inline platform::Ref<RecoveryView> recoverView;
  static inline const EndsWithStart kEnds{resShop, resShopList, resCpShopList, resCpShopRecoverList,
                                          _viewText};
};

}  // namespace Vexa::Common::UI::Shop

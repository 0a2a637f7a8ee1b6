/*
 * Leads a purchase through the age check and runs `ageend` when it may go on. AgeCheck asks the
 * store; if the age is needed, the explaining, the input and the completing window follow, each
 * opened from a callback of the step before. `ageend` is copied into these callbacks, since the
 * functions return before the player or the server has answered. Where the player cancels, the
 * chain ends without running it.
 */
#include "framework/http/define.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/shop/age/input_age_view.h"
#include "game/shop/dialogs/manager.h"
#include "game/ui/window/text_window.h"
#include "platform/files/preferences.h"

// Whether the player may buy, as the server decides by their age and what they have spent this month.

namespace Vexa::Common::UI::Shop {

using platform::Callback;
using Define = QRVFW::Common::Server::Define;
using Sound = Util::Sound::Player;
using Store = QRVFW::InAppPurchase::Manager;
using Window = TextWindow::View;

namespace {

// The limits stand here only as text; this code does not compute with them.
constexpr const char
    *ERROR_PURCHASE_TITLE = "年齢認証エラー",
    *ERROR_PURCHASE_TEXT =
        "お客様の年齢における当月のご利用金額が限度額に達しているため、ご利用いただけません。\n\n"
        "1か月あたりの限度額は13歳未満が5,000円、20歳未満が20,000円です。";

void tell(const char* title, const char* text, const char* button, Window::BUTTON_COLOR color) {
  auto window = Window::Create(title, text);
  window->SetButton(0, button, color, {window.get(), [] { Sound::PlayOk(); }}, true);
}

// Back to the input, or no purchase.
void askAgain(const char* title, const std::string& text, const char* again, const Manager::End& ageend) {
  // Button 1 opens a new input window, where year and month start from 0 again. Button 0 only
  // plays its sound, so `ageend` is dropped.
  auto window = Window::Create(title, text, Callback<int>::always([ageend](int button) {
                                 if (button == 1) Manager::CallAgeInputForPurchase(ageend);
                               }),
                               Window::BUTTON_TYPE::Type2);
  window->SetButton(0, "キャンセル", Window::BUTTON_COLOR::Red, {window.get(), [] { Sound::PlayCancel(); }},
                    true);
  window->SetButton(1, again, Window::BUTTON_COLOR::Blue, {window.get(), [] { Sound::PlayOk(); }}, true);
}

}  // namespace

void Manager::AgeCheck(const Product& product, End ageend) {
  Store::Instance()->CheckAgeRestriction(
      product.product_id,
      Callback<bool, int, const std::string&>::always([ageend](bool done, int status, auto&) {
        // A request that is not done ends here without a message from this code, and `ageend` does
        // not run.
        if (!done) return;
        if (status == Define::CPBUY_CHECK_RESULT_OK) return ageend();
        if (status == Define::CPBUY_CHECK_RESULT_NEED_AGE) return CallFastPurchaseBeforDialog(ageend);
        if (status == Define::CPBUY_CHECK_RESULT_LIMIT_OVER)
          tell("購入限度額", "購入限度額の為、購入できませんでした。", "閉じる", Window::BUTTON_COLOR::White);
      }));
}

void Manager::CallFastPurchaseBeforDialog(End ageend) {
  InputAgeView::CreateAgeInputWindow(
      InputAgeView::Type::FIRST,
      Callback<InputAgeView&>::always([ageend](auto&) { CallAgeInputForPurchase(ageend); }));
}

void Manager::CallAgeInputForPurchase(End ageend) {
  InputAgeView::CreateAgeInputWindow(
      InputAgeView::Type::INPUT, Callback<InputAgeView&>::always([ageend](InputAgeView& input) {
        platform::Preferences::write("AgeAuthentication", input.GetBirth());
        int year = input.GetBirthYear(), month = input.GetBirthMonth();
        // 0 means that this wheel has not been used; the year alone or the month alone is not
        // enough.
        if (year != 0 && month != 0) return SetAgeRestriction(year, month, ageend);
        askAgain("年齢入力エラー", "正しい生年月を再度入力してください。", "OK", ageend);
      }));
}

void Manager::SetAgeRestriction(int year, int month, const End& ageend) {
  constexpr int kFirstDay = 1;  // nobody is asked for the day
  Store::Instance()->SetAgeRestriction(
      year, month, kFirstDay, Callback<bool, int, int>::always([ageend](bool done, int code, int) {
        constexpr int kInvalid = QRVFW::Server::ResCode::USER_BIRTHDAY_INVALID;
        if (done) return CallFastPurchaseAfterDialog(ageend);
        // Only a refused birthday can be put right by entering it again; with other codes the
        // chain stops here.
        if (code == kInvalid)
          askAgain("年齢確認エラー", Context::data().basedata()->GetMessage("RES_CODE", kInvalid), "再入力",
                   ageend);
      }));
}

void Manager::CallFastPurchaseAfterDialog(End ageend) {
  // The age is registered by now, but `ageend` still waits for OK; closing with the back key
  // leaves it out.
  InputAgeView::CreateAgeInputWindow(InputAgeView::Type::COMPLETE,
                                     Callback<InputAgeView&>::always([ageend](auto&) { ageend(); }));
}

void Manager::CallFastPurchaseErrorDialog() {
  tell(ERROR_PURCHASE_TITLE, ERROR_PURCHASE_TEXT, "OK", Window::BUTTON_COLOR::Blue);
}

}  // namespace Vexa::Common::UI::Shop

#include "game/ui/window/dialog_button.h"

namespace Vexa::Common::UI::Dialog {
namespace {

constexpr auto Blue = Button::Color::Blue, Red = Button::Color::Red, White = Button::Color::White;
constexpr int kYes = static_cast<int>(Vexa::Sound::SE::SE_00_0002), kNo = static_cast<int>(Vexa::Sound::SE::SE_00_0010);

}  // namespace

Button::List Button::OK() { return {{Blue, "OK", true, kYes}}; }
Button::List Button::Close() { return {{White, "閉じる", true, kNo}}; }
Button::List Button::OkCancel() { return {{Blue, "OK", true, kYes}, {Red, "キャンセル", true, kNo}}; }
Button::List Button::YesNo() { return {{Blue, "はい", true, kYes}, {Red, "いいえ", true, kNo}}; }
Button::List Button::StartTitle() { return {{Blue, "開始", true, kYes}, {Red, "タイトルへ", true, kNo}}; }
Button::List Button::StartCancel() { return {{Blue, "開始", true, kYes}, {Red, "キャンセル", true, kNo}}; }
Button::List Button::Title() { return {{Red, "タイトルへ", true, kNo}}; }
Button::List Button::TitleCancel() { return {{Red, "タイトルへ", true, kYes}, {White, "キャンセル", true, kNo}}; }
Button::List Button::RetryCancel() { return {{Blue, "リトライ", true, kYes}, {Red, "キャンセル", true, kNo}}; }
Button::List Button::RetryTitle() { return {{Blue, "リトライ", true, kYes}, {Red, "タイトルへ", true, kNo}}; }
Button::List Button::Retry() { return {{Blue, "リトライ", true, kYes}}; }
Button::List Button::Store() { return {{Blue, "ストアへ", false, kYes}}; }
Button::List Button::TwitterTitle() { return {{Blue, "Twitterへ", false, kYes}, {Red, "タイトルへ", true, kNo}}; }
Button::List Button::DeckEditCancel() {
  return {{Blue, "保存する", false, kYes}, {White, "閉じる", true, kNo}, {Red, "破棄する", true, kNo}};
}

}  // namespace Vexa::Common::UI::Dialog

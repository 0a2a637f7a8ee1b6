/*
 * Builds the ready-made button lists of the message dialogs, with the label, colour, sound and
 * closing behaviour of each button. The order matters: the main button comes first, and the dialog
 * in dialog_scene.cpp puts that one last in its row.
 */
#include "game/ui/window/dialog_button.h"

#include "game/common/cues.h"

namespace Vexa::Common::UI::Dialog {
namespace {

constexpr auto Blue = Button::Color::Blue, Red = Button::Color::Red, White = Button::Color::White;
constexpr int kYes = static_cast<int>(Vexa::Sound::SE::SE_00_0002),
              kNo = static_cast<int>(Vexa::Sound::SE::SE_00_0010);

Button no(Button::Color color, const char* text) { return {color, text, true, kNo, {}, true}; }

}  // namespace

// Being the only button, it also answers to the back key; the single buttons of Title, Retry and
// Store don't.
Button::List Button::OK() { return {{Blue, "OK", true, kYes, {}, true}}; }
Button::List Button::Close() { return {no(White, "閉じる")}; }
Button::List Button::OkCancel() { return {{Blue, "OK", true, kYes}, no(Red, "キャンセル")}; }
Button::List Button::YesNo() { return {{Blue, "はい", true, kYes}, no(Red, "いいえ")}; }
Button::List Button::StartTitle() { return {{Blue, "開始", true, kYes}, {Red, "タイトルへ", true, kNo}}; }
Button::List Button::StartCancel() { return {{Blue, "開始", true, kYes}, no(Red, "キャンセル")}; }
Button::List Button::Title() { return {{Red, "タイトルへ", true, kNo}}; }
Button::List Button::TitleCancel() { return {{Red, "タイトルへ", true, kYes}, no(White, "キャンセル")}; }
Button::List Button::RetryCancel() { return {{Blue, "リトライ", true, kYes}, no(Red, "キャンセル")}; }
Button::List Button::RetryTitle() { return {{Blue, "リトライ", true, kYes}, {Red, "タイトルへ", true, kNo}}; }
Button::List Button::Retry() { return {{Blue, "リトライ", true, kYes}}; }
// The dialog stays open after the press, so the button can be pressed again.
Button::List Button::Store() { return {{Blue, "ストアへ", false, kYes}}; }
Button::List Button::TwitterTitle() {
  return {{Blue, "Twitterへ", false, kYes}, {Red, "タイトルへ", true, kNo}};
}
// Only the middle button answers to the back key, and saving leaves the dialog open.
Button::List Button::DeckEditCancel() {
  return {{Blue, "保存する", false, kYes}, no(White, "閉じる"), {Red, "破棄する", true, kNo}};
}

}  // namespace Vexa::Common::UI::Dialog

/*
 * Puts back the former text of name fields that cannot be accepted as typed, and tells the player
 * why.
 */
#include "game/firstrun/name_rules.h"

#include "game/ui/window/dialog_scene.h"
#include "platform/text/utf16.h"

namespace Vexa::Scenes::NameRules {

static void tell(const std::string& what) {
  Dialog::Open({.title = "確認", .msg = what, .size = Dialog::Size::S, .buttons = Dialog::Button::OK()});
}

void TellEmpty() { tell("テキストが入力されていません。"); }

void Check(const Field& player, std::initializer_list<Field> others) {
  constexpr std::size_t kShortest = 2;
  std::size_t length = platform::utf16Length(player.input->text());
  // Lengths are in UTF-16 units: one kana counts 1, so the old name returns with the length
  // message, while an empty name counts 0 and leads to TellEmpty below.
  if (length < kShortest) player.input->setText(player.before);
  if (length > 0 && length < kShortest) tell("プレイヤー名は２文字以上で入力してください。");
  bool isEmpty = length == 0;
  for (const Field& field : others) {
    if (!field.input->text().empty()) continue;
    field.input->setText(field.before);
    isEmpty = true;
  }
  if (isEmpty) TellEmpty();
}

}  // namespace Vexa::Scenes::NameRules

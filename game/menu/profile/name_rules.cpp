/*
 * Checks the names a player has typed and puts back the earlier text of each field that breaks a
 * rule. Check looks at all the fields first and then speaks once for each kind of mistake, however
 * many fields share it.
 */
#include "game/menu/profile/name_rules.h"

#include "game/ui/window/dialog_scene.h"
#include "platform/text/font.h"
#include "platform/text/utf16.h"

namespace Vexa::Scenes::NameRules {

static void tell(const std::string& what) {
  Dialog::Open({.title = "確認", .msg = what, .size = Dialog::Size::S, .buttons = Dialog::Button::OK()});
}

void TellEmpty() { tell("テキストが入力されていません。"); }

bool IsEmpty(const std::string& text) { return platform::Font::regular().isBlank(text); }

void Check(const Field& player, std::initializer_list<Field> others) {
  constexpr std::size_t kShortest = 2;
  bool isEmpty = false, isStrange = false, isShort = false;
  auto check = [&](const Field& field, std::size_t shortest) {
    const std::string& text = field.input->text();
    // A field counts for one mistake at most: blank comes first, then unknown signs, then length.
    bool empty = IsEmpty(text), strange = !empty && !platform::Font::regular().hasAll(text);
    bool tooShort = !empty && !strange && platform::utf16Length(text) < shortest;
    isEmpty |= empty, isStrange |= strange, isShort |= tooShort;
    if (empty || strange || tooShort) field.input->setText(field.before);
  };
  check(player, kShortest);
  // With a minimum of 1, a text that isn't blank can't be too short.
  for (const Field& field : others) check(field, 1);
  if (isShort) tell("プレイヤー名は２文字以上で入力してください。");
  if (isStrange) tell("絵文字など、使用できない\n文字が含まれています。");
  if (isEmpty) TellEmpty();
}

}  // namespace Vexa::Scenes::NameRules

/*
 * Replaces the marks in texts by line ends and by the player's names. SetPlayerName copies the
 * names into static strings and ReplacePlayerNames reads only those, so it must run first, and
 * again after a name changes.
 */
#include "game/data/adv_text_util.h"

#include <string_view>

#include "game/data/context.h"

namespace {

void replaceAll(std::string& text, std::string_view mark, std::string_view by) {
  // Goes on behind the inserted text, so a name that contained its own mark couldn't loop forever.
  for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; at += by.size())
    text.replace(at, mark.size(), by);
}

std::string plain(std::string name) {
  // A nickname "<br>" becomes "＜br>", which no longer matches a mark.
  replaceAll(name, "<", "＜");
  return name;
}

}  // namespace

std::string AdvTextUtil::ReplaceLineBreak(std::string text) {
  for (std::string_view mark : {"\\n", "<CR>", "<cr>", "<LF>", "<lf>", "<BR>", "<br>"})
    replaceAll(text, mark, "\n");
  return text;
}

void AdvTextUtil::SetPlayerName() {
  auto user = Vexa::Context::data().userdata().userData;
  if (!user) return;
  family = plain(user->last_name);
  name = plain(user->first_name);
  player = family + " " + name;
  nickname = plain(user->nick_name);
}

std::string AdvTextUtil::ReplacePlayerNames(std::string text) {
  const std::pair<std::string_view, const std::string&> macros[] = {
      {"<PLAYER>", player}, {"<player>", player}, {"<FAMI>", family},   {"<fami>", family},
      {"<NAME>", name},     {"<name>", name},     {"<NICK>", nickname}, {"<nick>", nickname}};
  for (auto& [mark, by] : macros) replaceAll(text, mark, by);
  return text;
}

#include "server/scripts.h"

#include <charconv>

#include "framework/http/define_game.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/values/format.h"
#include "server/tables.h"

namespace server {
namespace {

using QRVFW::Server::GameDef;

std::string read(const std::string& name) {
  return platform::Files::read(platform::Folders::content() / "scripts" / (name + ".txt")).value_or("");
}

std::vector<std::string_view> split(std::string_view text, char at) {
  std::vector<std::string_view> parts;
  for (;;) {
    std::size_t end = text.find(at);
    parts.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

// An idol tells of all her photos in the same three ways: the part of her file that bears the episode's rank.
std::string episode(int card, int rank) {
  auto* photo = find(master().Card, card);
  auto* group = photo ? find(master().CharacterGroup, photo->group_id) : nullptr;
  if (!group || group->list.empty()) return {};
  std::string all = read("photo/" + std::to_string(group->list[0]));
  std::size_t from = all.find("tag\t" + std::to_string(rank) + "\n");
  if (from == std::string::npos) return {};
  std::string part = all.substr(from, all.find("\ntag\t", from) - from);
  return platform::format(part, photo->name, photo->text);
}

}  // namespace

std::string readScript(int type, int id, int number) {
  switch (type) {
    case GameDef::SCRIPT_TYPE_CHAPTER:
      return read(std::to_string(id) + "/" + std::to_string(number));
    case GameDef::SCRIPT_TYPE_CARDID:
      return episode(id, number);
    case GameDef::SCRIPT_TYPE_PLUS:
      return read("bonus/" + std::to_string(id));
    case GameDef::SCRIPT_TYPE_MEMO:
      return read("story/" + std::to_string(id));
    default:
      return {};
  }
}

// Its command is followed by a free cell and by the tag, the text and the id of each choice.
std::vector<ScriptChoice> choicesOf(const std::string& script) {
  std::vector<ScriptChoice> choices;
  for (std::string_view line : split(script, '\n')) {
    if (!line.starts_with("choicetext\t")) continue;
    auto cells = split(line, '\t');
    for (std::size_t i = 2; i + 2 < cells.size(); i += 3) {
      ScriptChoice choice{0, std::string(cells[i + 1])};
      std::from_chars(cells[i + 2].data(), cells[i + 2].data() + cells[i + 2].size(), choice.id);
      choices.push_back(choice);
    }
  }
  return choices;
}

}  // namespace server

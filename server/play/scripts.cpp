#include "server/play/scripts.h"

#include <charconv>
#include <set>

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

// Tells of a photo without writing its title, its text or its picture's name down again.
std::string episode(int card, int number) {
  auto* photo = find(master().Card, card);
  if (!photo || photo->icon.empty()) return {};
  return platform::format(read("photo/" + std::to_string(card) + "_" + std::to_string(number)), photo->name,
                          photo->text, photo->icon.front()->l);
}

}  // namespace

std::string readScript(int type, int id, int number) {
  switch (type) {
    case 0: return read("every_command");
    case GameDef::SCRIPT_TYPE_CHAPTER: return read(std::to_string(id) + "/" + std::to_string(number));
    case GameDef::SCRIPT_TYPE_CARDID: return episode(id, number);
    case GameDef::SCRIPT_TYPE_PLUS: return read("bonus/" + std::to_string(id) + "_" + std::to_string(number));
    case GameDef::SCRIPT_TYPE_MEMO: return read("story/" + std::to_string(id));
    default: return {};
  }
}

namespace {
int numberOf(std::string_view cell) {
  int number = 0;
  std::from_chars(cell.data(), cell.data() + cell.size(), number);
  return number;
}
}  // namespace

// Its command is followed by a free cell and by the tag, the text and the id of each choice.
std::vector<ScriptChoice> choicesOf(const std::string& script) {
  std::vector<ScriptChoice> choices;
  for (std::string_view line : split(script, '\n')) {
    if (!line.starts_with("choicetext\t")) continue;
    auto cells = split(line, '\t');
    for (std::size_t i = 2; i + 2 < cells.size(); i += 3)
      choices.push_back({numberOf(cells[i + 2]), std::string(cells[i + 1])});
  }
  return choices;
}

std::vector<int> routesOf(const std::string& script, const std::map<std::string, std::string>& values,
                          const std::vector<int>& choices) {
  // Empty lines part the blocks; a tag names one.
  std::vector<std::vector<std::vector<std::string_view>>> blocks(1);
  std::map<std::string_view, std::size_t> tags;
  for (std::string_view line : split(script, '\n')) {
    auto cells = split(line, '\t');
    if (cells[0].empty())
      blocks.emplace_back();
    else if (cells[0] == "tag" && cells.size() > 1)
      tags.emplace(cells[1], blocks.size() - 1);
    else
      blocks.back().push_back(cells);
  }

  std::vector<int> routes;
  std::set<std::size_t> read;  // a story that goes in circles is over, too
  for (std::size_t at = 0, next; at < blocks.size() && read.insert(at).second; at = next) {
    next = at + 1;
    auto go = [&](std::string_view tag) {
      if (auto found = tags.find(tag); found != tags.end()) next = found->second;
    };
    for (auto& cells : blocks[at]) {
      if (cells[0] == "jump" && cells.size() > 1) go(cells[1]);
      if (cells[0] == "choicetext")
        for (std::size_t i = 2; i + 2 < cells.size(); i += 3)
          if (std::ranges::find(choices, numberOf(cells[i + 2])) != choices.end()) go(cells[i]);
      // The key, the tag, the value and the id of each way; the first that fits is taken.
      if (cells[0] != "switch") continue;
      for (std::size_t i = 1; i + 3 < cells.size() && !cells[i].empty(); i += 4) {
        auto value = values.find(std::string(cells[i]));
        if (cells[i] != "Else" && (value == values.end() || value->second != cells[i + 2])) continue;
        go(cells[i + 1]);
        routes.push_back(numberOf(cells[i + 3]));
        break;
      }
    }
  }
  return routes;
}

}  // namespace server

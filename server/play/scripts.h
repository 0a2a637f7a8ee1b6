#pragma once

#include <atomic>
#include <map>
#include <string>
#include <vector>

namespace server {

// Whether developers play here, who read stories that they haven't opened.
inline std::atomic<bool> opensEveryStory = false;

// The script of a story; empty when there is none. `type` is one of GameDef::SCRIPT_TYPE: a chapter's day, an
// episode of a photo, a unit's bonus episode, a story of the album; 0 is the one that has every command.
std::string readScript(int type, int id, int number);
constexpr int kBonusEpisodes = 3;  // of each unit

struct ScriptChoice {
  int id;
  std::string text;
};
// What a script lets the reader choose from.
std::vector<ScriptChoice> choicesOf(const std::string& script);

// The switches' ways that a reader goes who has these values and takes these choices.
std::vector<int> routesOf(const std::string& script, const std::map<std::string, std::string>& values,
                          const std::vector<int>& choices);

}  // namespace server

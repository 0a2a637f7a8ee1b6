/*
 * Replays a script the way its reader went and gathers the log from it. CreateLog fetches and
 * parses the script, then Walk goes from scene to scene, steered by next_, which jumps, remembered
 * answers and switch ids can change.
 */
#include "game/story/windows/text_log_creater.h"

#include <algorithm>
#include <set>

#include "game/data/adv_text_util.h"
#include "game/story/script/script_manager.h"
#include "game/story/script/script_parser.h"

namespace Vexa::Scenes::Drama {

namespace {

using Read = ::HttpRequest::Adv::SvAdvReadBlock;

std::string plain(const std::string& text) {
  return AdvTextUtil::ReplacePlayerNames(AdvTextUtil::ReplaceLineBreak(text));
}

// Goes through a script as the engine did then.
class Walk {
 public:
  Walk(const Script& script, const Read& read) : script_(script), read_(read) {}

  std::vector<TextLogData> all() {
    std::set<int> seen;  // a story that leads back would never end
    while (next_ < script_.scene_max() && seen.insert(next_).second) {
      TextLogData record;
      // Moves on before the lines are taken, so a jump among them overrides the step to the
      // following scene.
      auto& block = script_.sceneData[static_cast<std::size_t>(next_++)];
      for (auto& line : block) take(line, record);
      // A choice was already logged by takeChoice, so it stands before the text of its own scene.
      if (record.isDirty()) log_.push_back(std::move(record));
    }
    return std::move(log_);
  }

 private:
  void take(const ScriptLine& line, TextLogData& record) {
    if (line.is("text")) {
      record.charaId = line[1];
      record.name = AdvTextUtil::ReplacePlayerNames(line[2]);
      record.text = plain(line[3]);
      record.type = line[1] != "PLAYER" ? TEXTTYPE::_OTHER
                    : line[2].empty()   ? TEXTTYPE::_MONO
                                        : TEXTTYPE::_MINE;
    } else if (line.is("voice")) {
      record.voices[line[1]] = line[2];
    } else if (line.is("choicetext")) {
      takeChoice(line);
    } else if (line.is("switch")) {
      // Groups of four from column 1, with the tag second and the id fourth, up to the first empty
      // cell.
      for (std::size_t i = 1; !line[i].empty(); i += 4)
        if (std::ranges::find(read_.swt, line.integer(i + 3).value_or(0)) != read_.swt.end())
          jump(line[i + 1]);
    } else if (line.is("jump")) {
      jump(line[1]);
    }
  }

  void takeChoice(const ScriptLine& line) {
    TextLogData record{.type = TEXTTYPE::_SELECT};
    // Groups of three from column 2: tag, answer, id. With "hill, 丘, 12" and a remembered 12, the
    // walk goes on at "hill".
    for (std::size_t i = 2; !line[i].empty(); i += 3) {
      bool isChosen = !read_.cho.empty() && read_.cho.front() == line.integer(i + 2).value_or(0);
      record.selectTexts[plain(line[i + 1])] = isChosen;
      if (isChosen) jump(line[i]);
    }
    log_.push_back(std::move(record));
  }

  void jump(const std::string& tag) {
    auto found = script_.sceneTagList.find(tag);
    // An unknown tag changes nothing, and the walk goes on as before.
    if (found != script_.sceneTagList.end()) next_ = found->second;
  }

  const Script& script_;
  const Read& read_;
  std::vector<TextLogData> log_;
  int next_ = 0;
};

}  // namespace

std::vector<TextLogData> TextLogCreater::CreateLog(const Read& read) {
  auto text = ScriptManager::Get()->script(read.type, read.id, read.index);
  if (!text) return {};
  AdvTextUtil::SetPlayerName();
  // Walk only refers to the parsed script, a temporary that ends with this statement, so all() has
  // to run within it.
  return Walk(ScriptParser::ParseTSV(*text), read).all();
}

}  // namespace Vexa::Scenes::Drama

/*
 * Finds out which files a script needs, and handles the voices and the loader's groups for
 * stories. DownloadDramaAsset fetches nothing itself: it collects file names by the rules below,
 * looks them up in the loader's store, and returns the entries for the caller to fetch. Voices go
 * separately, through the list of their sheets and a question to the player.
 */
#include "game/story/engine/drama_asset_manager.h"

#include <algorithm>

#include "game/common/loader.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/values/strings.h"

namespace Vexa::Scenes::Drama {

using Loader = Util::Loader::Manager;

namespace {

// Keeps the order of first appearance.
void addOnce(std::vector<std::string>& names, const std::string& name) {
  if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

// Where a command names a file, and what the file's name ends with. The first rule that fits holds.
struct Rule {
  const char *word, *option;  // cell 1; null: any
  std::size_t cell;
  std::vector<const char*> endings, extras = {};  // extras: what only some of them have
};
// A line "bgm play Song" needs song.awb and song.acb. A missing file among the endings is logged
// later; a missing extra is dropped without a word.
const Rule kRules[] = {
    {"se", "play", 2, {".acb"}, {".awb"}},
    {"bg", nullptr, 1, {".prefab"}},
    {"still", nullptr, 1, {".png"}},
    {"image", "on", 2, {".png"}},
    {"bgm", "play", 2, {".awb", ".acb"}},
    {"effect", "start", 2, {".prefab"}},
    {"effect", "linkstart", 2, {".prefab"}},
    {"emotion", "start", 3, {".prefab"}},
    {"chara",
     nullptr,
     1,
     {".prefab"},
     {"_mix_back.png", "_mix_left.png", "_mix_right.png", "_other_back.png", "_other_left.png",
      "_other_right.png"}},
    {"movie", nullptr, 1, {".usm"}},
};

// The sheet that the game brings along.
bool isBuiltIn(const ScriptLine& line) { return line.is("se") && platform::equalIgnoringCase(line[2], "SE"); }

}  // namespace

QRVFW::Ab::Entries DramaAssetManager::DownloadDramaAsset(const std::string& script, SCRIPTDATATYPE type) {
  std::vector<std::string> names;
  for (auto& block : ScriptParser::Parse(script, type).sceneData)
    for (auto& line : block) {
      auto rule = std::ranges::find_if(kRules, [&](auto& rule) {
        return line.is(rule.word) && (!rule.option || line.is(1, rule.option));
      });
      // The test for no rule must come first, for the others read through it. With "delall", cell
      // 1 names no model to fetch.
      if (rule == std::end(kRules) || line[rule->cell].empty() || isBuiltIn(line) ||
          (line.is("chara") && line.is(2, "delall")))
        continue;
      // Names are looked up in lower case, however the script writes them.
      std::string name = platform::lowerCase(line[rule->cell]);
      for (auto* ending : rule->endings) addOnce(names, name + ending);
      for (auto* ending : rule->extras)
        if (Loader::Store::GetData(name + ending)) addOnce(names, name + ending);
    }
  QRVFW::Ab::Entries found;
  // Names without an entry are left out, so the result can be shorter than the list.
  for (auto& name : names) {
    if (auto entry = Loader::Store::GetData(name))
      found.push_back(entry);
    else
      platform::Log::info("AB Listに存在しないファイルです:" + name);
  }
  return found;
}

// Unlike the file names above, the sheets keep the script's spelling and have no ending.
std::vector<std::string> DramaAssetManager::GetVoiceCueSheetList(const std::vector<ScriptBlock>& blocks) {
  std::vector<std::string> sheets;
  for (auto& block : blocks)
    for (auto& line : block)
      if (line.is("voice")) addOnce(sheets, line[1]);
  return sheets;
}

void DramaAssetManager::AskForVoices(const std::string& of, const QRVFW::Ab::Entries& voices,
                                     platform::Callback<bool> answered) {
  // No entry may be null, for each one's size is read here.
  std::uint64_t size = 0;
  for (auto& entry : voices) size += entry->size;
  // Button 0 is yes; closing with any other number answers false.
  Dialog::Open({.title = "ボイスダウンロード確認",
                .msg = "この" + of + "のボイスを\nダウンロードしますか？\n\nダウンロードサイズ " +
                       Loader::ByteToString(size),
                .size = Dialog::Size::S,
                .closed = platform::Callback<int>::always([answered](int button) { answered(button == 0); }),
                .buttons = Dialog::Button::YesNo()});
}

void DramaAssetManager::UnloadAllAsset() {
  // Groups that hold nothing are passed over; the unused assets are released once, after the loop.
  for (auto* group :
       {BG_PREFAB_KEY, LIVE2D_MODEL_KEY, EFFECT_KEY, ADV_ITEM_KEY, ADV_VOICE_KEY, ADV_MOVIE_KEY, PHOTO_KEY})
    if (!Loader::GetGroupData(group).empty()) Loader::UnLoadGroup(group);
  Loader::UnloadUnusedAsset();
}

}  // namespace Vexa::Scenes::Drama

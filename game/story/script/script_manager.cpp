/*
 * Holds one chapter's scripts in memory, filled from the packed file on the device or from what
 * the server sent. Both ways pass through begin(), which empties the store and marks it busy, and
 * end in take(), which reads the JSON and sets the final status. Lookups read the map that take()
 * fills, so they find nothing while a load or save is under way.
 */
#include "game/story/script/script_manager.h"

#include "framework/core/compressed_text.h"
#include "framework/json/record.h"
#include "game/api/play/chapter_end.h"
#include "platform/files/files.h"

KNOWN(Vexa::Scenes::Drama::ScriptManager)

namespace Vexa::Scenes::Drama {

using ::HttpRequest::Adv::SvAdvScriptContainer;

ScriptManager::Key::Key(const ::HttpRequest::Adv::SvAdvScript& script)
    : Key(script.type, script.id, script.index) {}

platform::Ref<ScriptManager> ScriptManager::Get() {
  if (!Instance()) platform::Node::create("ScriptManager")->add<ScriptManager>();
  return Instance();
}

// ---------------------------------------------------------------- filling it

bool ScriptManager::begin(STATUS status, int chapter) {
  // A request that comes while another runs is dropped, not queued.
  if (isRunning()) {
    platform::Log::error("already calc Script load or save");
    return false;
  }
  clear();
  status_ = status;
  file_ = "chapter_script_" + std::to_string(chapter);
  return true;
}

void ScriptManager::load(int chapter) {
  // After an empty or unreadable file chapter_id is still -1, so the same chapter can be tried
  // again.
  if (is_rest() && chapter == chapter_id) return;
  if (!begin(STATUS::NOW_LOAD, chapter)) return;
  startRoutine(
      CompressTextFileManager::load(file_, {this, [this](auto& text, auto& hash) { take(text, hash); }}));
}

void ScriptManager::save(int chapter, const std::string& base64_data) {
  // This must come before begin(), which would clear the scripts that the empty reply has just
  // confirmed.
  if (is_rest() && base64_data.empty()) return;
  if (!begin(STATUS::NOW_SAVE, chapter)) return;
  startRoutine(CompressTextFileManager::save(file_, base64_data,
                                             {this, [this](auto& text, auto& hash) { take(text, hash); }}));
}

void ScriptManager::take(const std::string& text, const std::optional<std::string>& hash) {
  // Leaves the busy state first, so that each early return below ends the wait of whoever polls
  // isRunning().
  status_ = STATUS::NO_DATA;
  hash_ = hash;
  if (text.empty()) return;
  std::shared_ptr<SvAdvScriptContainer> container;
  try {
    container = QRVFW::Common::Json::readRecord<SvAdvScriptContainer>(text);
  } catch (const std::exception& error) {
    // Without the file the server sends them again.
    platform::Log::error("the scripts of " + file_ + " can't be read: " + error.what());
    hash_ = "";
    if (auto kept = platform::Files::remove(CompressTextFileManager::convFilePath(file_)))
      platform::Log::error("can't remove them: " + kept.message());
    return;
  }
  chapter_id = container->chapter_id;
  voiceFile_ = container->voice_file;
  // Null entries are passed over, and of two with the same key the later one stays.
  for (auto& script : container->list)
    if (script) script_data.insert_or_assign(Key(*script), std::move(script->script));
  status_ = STATUS::HAS_DATA;
}

void ScriptManager::clear() {
  status_ = STATUS::NO_DATA;
  chapter_id = -1;
  script_data.clear();
  hash_ = "";
  voiceFile_.clear();
}

// ---------------------------------------------------------------- reading it

const std::string* ScriptManager::script(int type, int id, int index) const {
  // The pointer leads into the map, so it holds only until the next load, save or clear.
  auto found = script_data.find({type, id, index});
  return found == script_data.end() ? nullptr : &found->second;
}

std::vector<std::string> ScriptManager::scripts() const {
  std::vector<std::string> all;
  for (auto& [key, text] : script_data) all.push_back(text);
  return all;
}

// The map is ordered by type, id and index, so these come out by id and then by index.
std::vector<std::string> ScriptManager::scripts(int type) const {
  std::vector<std::string> some;
  for (auto& [key, text] : script_data)
    if (key.type == type) some.push_back(text);
  return some;
}

}  // namespace Vexa::Scenes::Drama

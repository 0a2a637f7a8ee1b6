/*
 * Leads the first word of a script line to a member function of the engine, and runs the lines of
 * a block in order. PreStartScene runs the preset lines of the current block, and SetScene then
 * leaves them out of block 0, so that they do not run twice there. SetScene names the following
 * block as next before it runs a line, which lets jumps and answers override it. Commands leave in
 * end_ what is to become of the text window and the log once the block is through.
 */
#include "game/story/engine/script_engine.h"

#include "game/ui/parts/text_area_anim.h"
#include "platform/values/strings.h"

// What a line does: its word leads to a function.

namespace Vexa::Scenes::Drama {

namespace {
enum When {
  Always,
  // In the first block it runs before the story opens: the stage is there when the curtain rises.
  Preset,
};
}  // namespace

struct ScriptEngine::Command {
  const char* word;
  void (ScriptEngine::*run)(const ScriptLine&);
  When when = Always;
};

// A new word needs a row here; without one, SetScene logs a warning and goes on to the next line.
const ScriptEngine::Command ScriptEngine::kCommands[] = {
    {"chara", &ScriptEngine::chara, Preset},
    {"face", &ScriptEngine::face, Preset},
    {"emotion", &ScriptEngine::emotion},
    {"breath", &ScriptEngine::breath},

    {"bg", &ScriptEngine::bg, Preset},
    {"bglesson", &ScriptEngine::bg, Preset},
    {"still", &ScriptEngine::bg, Preset},
    {"colorbg", &ScriptEngine::colorbg, Preset},
    {"camera", &ScriptEngine::camera, Preset},
    {"dof", &ScriptEngine::dof, Preset},
    {"colorfilter", &ScriptEngine::colorfilter, Preset},
    {"effect", &ScriptEngine::effect, Preset},
    {"move", &ScriptEngine::move},
    {"fadein", &ScriptEngine::fade},
    {"fadeout", &ScriptEngine::fade},
    {"wave", &ScriptEngine::wave},
    {"image", &ScriptEngine::image},
    {"frame", &ScriptEngine::frame},
    {"movie", &ScriptEngine::movie},

    {"windowtext", &ScriptEngine::windowtext},
    {"voice", &ScriptEngine::voice},
    {"voiceload", &ScriptEngine::nothing},  // has been loaded
    {"lipsync", &ScriptEngine::lipsync},

    {"wait", &ScriptEngine::wait},
    {"choicetext", &ScriptEngine::choicetext},
    {"lesson", &ScriptEngine::lesson},
    {"switch", &ScriptEngine::switchto},
    {"jump", &ScriptEngine::jump},
    {"minigame", &ScriptEngine::minigame},

    {"bgm", &ScriptEngine::bgm, Preset},
    {"se", &ScriptEngine::se, Preset},
};

const ScriptEngine::Command* ScriptEngine::commandOf(const ScriptLine& line) {
  // Whatever begins with it: "text2" is one, too.
  static const Command kText{"text", &ScriptEngine::text};
  // Only the first four letters are compared, and before the table, so a table word that begins
  // with "text" would never be reached.
  if (platform::equalIgnoringCase(std::string_view(line[0]).substr(0, 4), kText.word)) return &kText;
  for (auto& command : kCommands)
    if (line.is(command.word)) return &command;
  return nullptr;
}

bool ScriptEngine::isPreset(const Command& command, const ScriptLine& line) {
  // Of the music lines only "play" runs ahead; the others wait for the block itself.
  return command.when == Preset && (!line.is("bgm") || line.is(1, "play"));
}

void ScriptEngine::run(const Command& command, const ScriptLine& line) {
  // An error costs one line: it is logged with its block, and the lines after it still run.
  try {
    (this->*command.run)(line);
  } catch (const std::exception& error) {
    platform::Log::error("Script Error:[" + line[0] + "] in block " + std::to_string(scene_num) + ": " +
                         error.what());
  }
}

// ---------------------------------------------------------------- blocks

void ScriptEngine::PreStartScene() {
  if (IsSceneAllEnd()) return;
  // Stays up until takeOverMusic is done, too, so that what runs here can tell it is ahead of the
  // block.
  presets_ = true;
  for (auto& line : ScriptBlock(script_.sceneData[scene_num]))
    if (auto command = commandOf(line); command && isPreset(*command, line)) run(*command, line);
  auto playsMusic = [](auto& line) { return line.is("bgm") && line.is(1, "play"); };
  if (std::ranges::none_of(script_.sceneData[scene_num], playsMusic)) takeOverMusic("");
  presets_ = false;
}

void ScriptEngine::SetScene(int number) {
  scene_num_next = number + 1;
  m_bChoiceEnable = forceStopDacking = false;
  m_bTapSkipEnable = true;
  ResetLipSync();
  // Cleared before the lines, since they write to it and the steps after the loop read it.
  end_ = {};
  for (auto& line : ScriptBlock(script_.sceneData[number])) {
    auto command = commandOf(line);
    if (!command)
      platform::Log::warning("Script Warning: unknown command" + line[0]);
    else if (number > 0 || !isPreset(*command, line))
      run(*command, line);
  }
  if (!end_.keepsWindow) CloseTextArea();
  if (!end_.hasText) {
    window_.name->setText("");
    window_.text->Clear();
  }
  if (end_.log.isDirty()) textLogDataList.push_back(std::move(end_.log));
}

// A line stays in the queue while it runs, so a size of 1 means that no routine is at work. Lines
// added meanwhile are picked up by the running loop.
void ScriptEngine::SetSceneScriptDebug(ScriptLine line) {
  tried_.push_back(std::move(line));
  if (tried_.size() == 1) startRoutine(runTriedLines());
}

platform::Routine ScriptEngine::runTriedLines() {
  for (; !tried_.empty(); tried_.pop_front()) {
    if (script_.sceneData.empty()) script_.sceneData.emplace_back();
    // The line becomes the whole of block 0. Loading starts afresh for it, and then PreStartScene
    // and SetScene(0) share the work: a preset line runs in the first, another in the second.
    script_.sceneData.front() = {tried_.front()};
    scene_num = 0;
    isLoadedAb = isLoadedL2d = false;
    startRoutine(LoadAsyncSceneData());
    while (!IsPreLoadFinshed()) co_yield platform::Wait{};
    PreStartScene();
    SetScene(0);
  }
}

}  // namespace Vexa::Scenes::Drama

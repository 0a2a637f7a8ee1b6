#include "framework/sound/bgm_player.h"
#include "framework/sound/sheets.h"
#include "game/common/sound.h"
#include "game/story/engine/script_engine.h"
#include "game/story/stage/se_manager.h"

// Music, and sounds by their cue.

namespace Vexa::Scenes::Drama {

using Music = QRVFW::CRI::Sound::BGM::Player;
using QRVFW::CRI::Sound::Sheets;

void ScriptEngine::bgm(const ScriptLine& line) {
  if (line.is(1, "play")) {
    if (presets_)
      takeOverMusic(line[2]);
    else
      SetBgmPlay(line[2], line.number(3).value_or(0), true);
  } else if (line.is(1, "volume")) {
    bool isWhole = line.number(2) && line.number(3);
    SetBgmVolume(line.number(2).value_or(0), isWhole ? *line.number(3) : 1);
  } else if (line.is(1, "stop")) {
    float seconds = line.number(2).value_or(0);
    Music::Stop(seconds > 0, seconds);
    Util::Sound::Player::nowPlayBGM.clear();
  } else {
    platform::Log::error("Script Error:[bgm.command] command - " + line[1]);
  }
}

void ScriptEngine::SetBgmPlay(const std::string& name, float seconds, bool reset) {
  if (name == Util::Sound::BGM_List::getName(Util::Sound::BGM_ID{}) && !Sheets::loaded(name))
    Sheets::load(name);
  if (seconds > 0)
    Music::CrossFade(name, seconds, reset);
  else
    Music::Play(name, reset);
  Util::Sound::Player::nowPlayBGM = name;
  bgmVolume = 1;
}

// The screen before leaves its music to the story, and the story leaves its own to the next screen: so nobody
// waits in silence. Without a name the story begins with none.
void ScriptEngine::takeOverMusic(const std::string& name) {
  constexpr float kFade = 1;
  if (!name.empty()) return SetBgmPlay(name, Music::Playing() ? kFade : 0, false);
  if (Music::Playing()) Music::Stop(true, kFade);
  Util::Sound::Player::nowPlayBGM.clear();
}

void ScriptEngine::SetBgmVolume(float volume, float seconds) {
  Music::Fade(bgmVolume, volume, std::max(seconds, 0.0f));
  forceStopDacking = true;
  bgmVolume = volume;
}

platform::Routine ScriptEngine::ProcWaiteFade(float delay, float seconds, float from, float to) {
  co_yield platform::Wait{delay};
  Music::Fade(from, to, seconds);
}

void ScriptEngine::se(const ScriptLine& line) {
  auto sounds = DramaSEManager::Instance();
  const std::string &sheet = line[2], &cue = line[3];
  if (sheet.empty() || cue.empty()) return;
  if (line.is(1, "play"))
    sounds->Play(sheet, cue, line.number(4).value_or(0));
  else if (line.is(1, "stop"))
    sounds->Stop(sheet, cue, line.number(4).value_or(0));
  else if (line.is(1, "volume") && line.number(4))
    sounds->SetVolume(sheet, cue, *line.number(4), line.number(5).value_or(0));
}

// The music steps back while somebody speaks, but not in a block that sets its volume.
void ScriptEngine::UpdateBGMDacking() { Util::Sound::Player::lowersMusic = !forceStopDacking; }

}  // namespace Vexa::Scenes::Drama

/*
 * Gives the idols of a mini-game their voices. The kind of voice and the idol's alias make a cue
 * name, which is played from one shared sheet after the voice before has been stopped. Who spoke
 * and the handle of her voice are remembered, so that a later call can let her finish.
 */
#include "framework/sound/voice_player.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/minigame/common/mini_game_data_manager.h"
#include "platform/values/format.h"

namespace Vexa {

using Voice = QRVFW::CRI::Sound::Voice::Player;

std::string MiniGameDataManager::GetMGCharaVoice(eVoiceType type, int charaId) {
  // In the order of eVoiceType, which is the index. UP_VOICE lies past the end, so its cue is
  // empty and VoicePlay leaves at once.
  static constexpr const char* kCues[] = {
      "mg_result_{0}_0001",       "mg_result_{0}_0002",           "mg_result_{0}_0003",
      "mg_result_{0}_0004",       "acting_appealchance_{0}_0001", "acting_appealchance_{0}_0002",
      "acting_support_{0}_0001",  "acting_support_{0}_0002",      "acting_support_{0}_0003",
      "acting_support_{0}_0004",  "acting_support_{0}_0005",      "acting_support_{0}_0006",
      "acting_support_{0}_0007",  "acting_support_{0}_0008",      "sortie_{0}_0001",
      "sortie_{0}_0002",          "character_select_{0}_0001",    "character_select_{0}_0002",
      "character_select_{0}_0003"};
  auto chara = Context::data().basedata()->GetCharaBase(charaId);
  auto index = static_cast<std::size_t>(type);
  return chara && index < std::size(kCues) ? platform::format(kCues[index], chara->alias) : std::string();
}

void MiniGameDataManager::VoicePlay(eVoiceType type, int charaId, bool checkPlaying) {
  std::string cue = GetMGCharaVoice(type, charaId);
  if (cue.empty()) return;
  Voice::AddCueSheet(MG_VOICE_SHEET);
  // This holds for the same idol; another one cuts her off.
  if (checkPlaying && speaker_ == charaId && voice_ >= 0 && Voice::IsPlaying(voice_)) return;
  Voice::Stop();
  voice_ = Voice::Play(MG_VOICE_SHEET, cue);
  speaker_ = charaId;
  platform::Log::info(platform::format("Play Voice[ {0} ]", cue));
}

void MiniGameDataManager::VoicePlay(int id) {
  Voice::AddCueSheet(MG_VOICE_SHEET);
  Voice::Stop();
  Voice::Play(MG_VOICE_SHEET, id);
  // A voice played by number belongs to no idol, so it mustn't count as the last speaker's.
  speaker_ = 0;
}

void MiniGameDataManager::FetchSounds() const {
  using Loader = Util::Loader::Manager;
  Loader::DownloadSound(MG_VOICE_SHEET);
  auto game = Context::data().basedata()->GetMinigameBase(GetGameId());
  if (game && !game->bgm.empty()) Loader::DownloadSound(game->bgm);
}

void MiniGameDataManager::RemoveCueSheet() { Voice::RemoveCueSheet(MG_VOICE_SHEET); }

}  // namespace Vexa

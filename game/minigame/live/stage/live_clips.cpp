/*
 * Lets clips on a timeline act on the live stage: one kind reports moments of a special appeal,
 * the other starts music and movies. built() finds the stage, begin() does the work when the clip
 * is reached, and prepare() brings the movies up from black.
 */
#include "game/minigame/live/stage/live_clips.h"

#include "framework/sound/bgm_player.h"
#include "game/common/sound.h"
#include "game/minigame/live/stage/link_skill_stage.h"
#include "game/minigame/live/stage/live_stage.h"
#include "platform/render/material.h"

KNOWN(VexaLiveCallbackTrack)
KNOWN(VexaLiveCallbackClip)
KNOWN(MoviePlayableScriptAsset)

using Music = Vexa::Util::Sound::Player;

void VexaLiveCallbackClip::built(platform::Director& director) {
  stage_ = director.component<TimelineManagerMG00>();
  // An appeal's director has no live stage beside it, so the way leads over m_parent, which must
  // be set before the clips are built.
  if (auto appeal = director.component<LinkskillManagerMG00>(); appeal && !stage_) stage_ = appeal->m_parent;
}

void VexaLiveCallbackClip::begin() {
  if (!stage_ || stage_->GetCheck(m_type)) return;
  // Ticked off before the call, also when the next line then holds the call back.
  stage_->SetCheck(m_type);
  if (!isNormalSuccess || !stage_->m_linkskillPrefab) stage_->callLinkskill(m_type);
}

void MoviePlayableScriptAsset::built(platform::Director& director) {
  stage_ = director.component<TimelineManagerMG00>();
  isSetUp_ = isFading_ = false;
}

void MoviePlayableScriptAsset::begin() {
  isFading_ = true;
  if (_tune.empty() && _movie.empty()) return Music::BgmStop(false);
  // Neither the wait before the song nor an appeal may start anything.
  if (!stage_ || stage_->status() != TimelineManagerMG00::Status::Main) return;
  // Movies are set up once after built(); the tune below is asked for each time.
  if (!_movie.empty() && !std::exchange(isSetUp_, true)) {
    bool any = false;
    for (int i = 0; i < std::ssize(_movie); ++i) {
      const std::string& file = (*stage_)[TimelineManagerMG00::GetMovieIndex(_index, i)];
      if (_movie[i].empty() || file.empty()) continue;  // it couldn't be had
      // The first file that is there replaces what the screen had, later ones queue up: of "a", ""
      // and "c", a is set and c is added.
      std::exchange(any, true) ? stage_->AddMovie(file, _index) : stage_->SetMovie(file, _index);
    }
    if (any) stage_->PlayMovie(_index);
  }
  if (_tune.empty() || !QRVFW::CRI::Sound::BGM::Player::Ready()) return;
  if (!Music::nowPlaying(_tune)) Music::BgmStop(false);  // a song begins with its first beat, not with a fade
  Music::PlayBGM(_tune);
}

void MoviePlayableScriptAsset::prepare() {
  constexpr double kFade = 0.25;
  if (!isFading_ || !stage_ || !stage_->IsPlayMovie()) return;
  auto light = static_cast<float>(std::min(time() / kFade, 1.));
  // At 0.1 s the light is 0.4. Full light is still written once before the fade ends.
  isFading_ = light < 1;
  platform::Material::setGlobal("_MovieColor", platform::Vec4(light, light, light, 1));
}

/*
 * Lets the sound of one place give way to that of the next, with two sources that swap roles.
 * update watches which background the manager on the same node shows; follow looks up its cue and
 * starts it, and the frames after that raise one source and lower the other.
 */
#include "game/story/stage/place_sound.h"

#include "framework/sound/se_player.h"
#include "game/common/loader.h"
#include "game/story/stage/deho_bg_manager.h"
#include "platform/audio/cue_sheet.h"
#include "platform/core/clock.h"

KNOWN(PlaceSound)

using Effects = QRVFW::CRI::Sound::SE::Player;
using Loader = Vexa::Util::Loader::Manager;

// For the place 0022_2 by night "0022_nn", else "0022"; for the picture img_prop_roof_thin "img_prop_roof".
static std::string cueOf(std::string place) {
  auto sheet = platform::CueSheets::find(PlaceSound::SHEET);
  // First part and last part: "0022_2_nn" becomes "0022_nn". A name without "_" stays whole.
  std::string hour =
      place.substr(0, place.find('_')) + place.substr(std::min(place.rfind('_'), place.size()));
  if (sheet->find(hour)) return hour;
  // Drops one part from the end at a time. If even the first part has no cue, the result is empty,
  // which means silence.
  while (!place.empty() && !sheet->find(place))
    place.resize(place.find('_') == place.npos ? 0 : place.rfind('_'));
  return place;
}

void PlaceSound::awake() {
  for (auto& source : sources_) {
    source = node().add<platform::SoundSource>();
    source->setCueSheet(SHEET);
    source->setVolume(0);
  }
  // Nobody waits for it: it comes in when it is there.
  if (auto file = Loader::Store::GetData(std::string(SHEET) + ".acb"))
    Loader::Download(file, {this, [](auto&) { Effects::AddCueSheet(SHEET); }}, {this, [] {}});
}

void PlaceSound::update() {
  constexpr float kFade = 1.5f;
  auto stage = component<VexaDehoBgManager>();
  // place_ stays unchanged until the sheet is there, so the first look after that still counts as
  // a change.
  if (!stage || !platform::CueSheets::find(SHEET)) return;
  if (stage->shownBg() != place_) follow(stage->shownBg());
  // From silence to full volume takes kFade seconds, from half volume half as long.
  float step = platform::Clock::delta() / kFade;
  for (auto& source : sources_) {
    bool isHeard = source == sources_[0] && !cue_.empty();
    float volume = std::clamp(source->volume() + (isHeard ? step : -step), 0.f, 1.f);
    if (volume != source->volume()) source->setVolume(volume);
    if (volume == 0 && source->status() == platform::SoundStatus::Playing) source->stop();
  }
}

void PlaceSound::follow(const std::string& place) {
  place_ = place;
  std::string cue = cueOf(place);
  // Places that share a cue pass into each other without the sound starting anew.
  if (cue == cue_) return;
  cue_ = cue;
  // The source heard so far moves to the second slot and fades out from its present volume. The
  // other is reused from 0, even if it had not quite faded yet.
  std::swap(sources_[0], sources_[1]);
  sources_[0]->setVolume(0);
  if (cue.empty())
    sources_[0]->stop();
  else
    sources_[0]->play(cue);
}

void PlaceSound::destroy() { Effects::RemoveCueSheet(SHEET); }

/*
 * Drives the idol's speech frame by frame. Home_Proc waits for the voice in progress, else starts
 * the one left in _photo_view_voice, else lets talk() choose a line while no page is open and no
 * tutorial runs. startVoice, endVoice and stopVoice share _voice_name, _voice_id and
 * _is_voice_play: the flag covers both download and playback, while the id is set only when
 * playback is asked for.
 */
#include "framework/sound/voice_player.h"
#include "game/common/loader.h"
#include "game/data/tutorial.h"
#include "game/home/home_scene.h"
#include "platform/files/preferences.h"
#include "platform/input/input.h"

// The idol on the photo speaks: soon after the player has come, when she is touched, and after a minute
// without a touch.

namespace Vexa::Scenes::Home {

using platform::Preferences;
using Loader = Util::Loader::Manager;
using Voice = QRVFW::CRI::Sound::Voice::Player;

void Scene::Home_Proc() {
  if (isFinishedFade) view_->StartCardAnim();
  // The tap stays noted until talk() has used it, so a tap during a voice first stops that voice
  // and a later frame brings the next line.
  if (_is_photo_tap) {
    _comment_sp_timer = COMMENT_SP_TIME_SPAN;
    if (_voice_id >= 0 && Voice::IsPlaying(_voice_id)) Voice::Stop(_voice_id);
  }
  if (!platform::Input::touches().empty()) _comment_sp_timer = COMMENT_SP_TIME_SPAN;

  if (_is_voice_play) {
    if (_voice_id >= 0 && !Voice::IsPlaying(_voice_id)) endVoice();
  } else if (!_photo_view_voice.empty()) {
    startVoice(std::exchange(_photo_view_voice, {}));
  } else if (!info_view && !pict_view && !pict_info_view && !Tutorial::Manager::IsTutorial()) {
    talk();
  }
}

void Scene::talk() {
  float passed = platform::Clock::delta();
  if (_comment_first) _comment_timer -= passed;
  _comment_sp_timer -= passed;
  if (!_is_photo_tap && !(_comment_first && _comment_timer < 0) && _comment_sp_timer >= 0) return;
  if (auto comment = nextComment()) {
    view_->SetComment(*comment);
    if (!comment->voice.empty()) startVoice(comment->voice);
  }
  _is_photo_tap = _comment_first = false;
}

std::shared_ptr<Scene::Message> Scene::nextComment() {
  auto& body = LocalHomeResponse->body;
  if (!body) return nullptr;
  // When lmes is empty or the chosen entry is null, the choice falls through to mes.
  if (_comment_sp_timer < 0) {
    _comment_sp_timer = COMMENT_SP_TIME_SPAN;
    if (int size = static_cast<int>(body->lmes.size())) {
      // With a count of 5 and three lines, index is 2 and the count becomes 3, which wraps to 0
      // the next time.
      int index = _comment_sp_count % size;  // the list may have become shorter
      _comment_sp_count = index + 1;
      if (body->lmes[index]) return body->lmes[index];
    }
  }
  if (body->mes.empty()) return nullptr;
  // The first line greets by the hour, once. The others go on where they stopped at the last visit.
  auto& greeting = body->mes[0];
  if (body->mes.size() == 1 || (greeting && std::exchange(greeted_, greeting->mes) != greeting->mes))
    return greeting;
  // With four entries, others is 3; a stored 2 gives mes[3] and stores 0, so the greeting is left
  // out of the round.
  int others = static_cast<int>(body->mes.size()) - 1, line = Preferences::read(kNextLine, 0) % others;
  Preferences::write(kNextLine, (line + 1) % others);
  return body->mes[line + 1];
}

// ---------------------------------------------------------------- her voice

void Scene::startVoice(const std::string& cueSheet) {
  _is_voice_play = true;
  _voice_name = cueSheet;
  Loader::DownloadSound(cueSheet,
                        {this,
                         [=, this] {
                           // The download may finish after this voice was ended or replaced; the
                           // name tells whether it is still wanted.
                           if (_voice_name != cueSheet) return;
                           Voice::AddCueSheet(cueSheet);
                           _voice_id = Voice::Play(cueSheet, 0);
                           if (_voice_id < 0) endVoice();
                         }},
                        {this, [=, this] {
                           if (_voice_name == cueSheet) endVoice();
                         }});
}

void Scene::endVoice() {
  _voice_id = -1;
  _is_voice_play = false;
  if (!_voice_name.empty()) Voice::RemoveCueSheet(std::exchange(_voice_name, {}));
}

// Whatever it is doing.
void Scene::stopVoice() {
  if (!_is_voice_play) return;
  if (_voice_id >= 0) {
    Voice::Stop(_voice_id);
  } else {
    // Without an id playback hasn't begun, so the downloads of both sound files are cancelled
    // instead.
    for (const char* part : {".acb", ".awb"}) Loader::CancelDownload(_voice_name + part);
  }
  endVoice();
}

}  // namespace Vexa::Scenes::Home

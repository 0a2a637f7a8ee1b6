/*
 * Runs a film as a row of slots whose time is moved by hand: each update advances the clock of the
 * present slot and hands it to that cut. When a cut is over, its photos go into the film's
 * results, the slot number steps on and two flags hold everything still until `_pause` is cleared
 * from outside. `Init` must come first, as it casts the roles, copies the camera and makes the
 * first five cuts; the sixth is made when its turn comes. Skipping takes the same path, but jumps
 * between moments read beforehand from the marker tracks.
 */
#include "game/minigame/drama/cuts/acting_film.h"

#include <cmath>

#include "game/chara/camera/camera_low_resolution.h"
#include "game/minigame/drama/cuts/cut_tracks.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/models/springs.h"
#include "platform/values/format.h"

KNOWN(TimelineManagerAction)

using platform::Clock;
using platform::Log;

// ---------------------------------------------------------------- casting and cuts

void TimelineManagerAction::awake() {
  _init = false;
  _camGo = nullptr;
}

void TimelineManagerAction::Init() {
  constexpr int kCuts = 6, kClimax = 4;
  // The camera's copy also tells that the film is built, so a second call does nothing until
  // `Stop` has dropped it. Without a template nothing is built.
  if (_camGo || !_cam) return;
  const std::pair<const char*, ActorType> roles[] = {
      {"A", m_typeA}, {"B", m_typeB}, {"C", m_typeC}, {"D", m_typeD}, {"E", m_typeE}};
  const Node idols[] = {_A, _B, _C, _D, _E};
  m_actMng = std::make_shared<VexaActorManager>();
  for (auto& [role, type] : roles) {
    // A type outside the five falls back to the first idol. If `m_typeB` is C, the role "B" gets
    // an actor named "C" with the object `_C`.
    std::size_t idol = static_cast<std::size_t>(type) < std::size(idols) ? static_cast<std::size_t>(type) : 0;
    m_actMng->SetActor(
        role, std::make_shared<VexaActor>(std::string(1, static_cast<char>('A' + idol)), idols[idol]));
  }
  m_result.clear();
  m_time = 0;
  _camGo = platform::Node::copy(_cam, &node());
  _camGo->setActive(false);

  removeCuts();  // of a film that was stopped
  _fullMovieCount = 0;
  // The sixth slot stays empty here but already counts in `GetSceneCount`, so the film doesn't end
  // after the common climax.
  _cut.assign(kCuts, nullptr);
  const int choices[] = {m_choice1, m_choice2, m_choice3, m_choice4};
  for (int i = 0; i < kClimax; ++i) _cut[i] = make(_scene, choices[i]);
  _cut[kClimax] = make(_climax, m_climaxCommon);
  for (int i = 0; i <= kClimax; ++i) InitEx(_cut[i], i, i == kClimax);
  _currentCutNum = 0;
  _init = true;
}

TimelineManagerAction::Cut TimelineManagerAction::make(const std::vector<Node>& templates, int index) const {
  if (index < 0 || index >= std::ssize(templates) || !templates[index]) return {};
  Node made = platform::Node::copy(templates[index]);
  made->setActive(true);  // its timeline comes with its first moment
  return made->component<TimelineManagerActionEx>();
}

// The cut gets its roles, parent and camera before its own `Init` runs. Its timeline is set to
// manual because `move` gives it the time, and it stays hidden until its slot is reached.
void TimelineManagerAction::InitEx(const Cut& act, int idx, bool init) {
  if (!act) return;
  Node* places[] = {&act->_A, &act->_B, &act->_C, &act->_D, &act->_E};
  for (int role = 0; role < 5; ++role) *places[role] = m_actMng->GetActorGo(role);
  act->m_index = idx;
  act->m_parent = this;
  act->m_cam = _camGo;
  if (init) act->Init();
  if (auto director = act->component<platform::Director>()) director->setManual(true);
  act->node().setActive(false);
}

void TimelineManagerAction::release(int slot) {
  if (auto cut = Item(slot)) cut->Release();
}

// ---------------------------------------------------------------- playing

void TimelineManagerAction::Play() {
  if (_camGo) _camGo->setActive(true);
  // Only the first slot is woken here; later ones are woken by `showNextCut`.
  if (_currentCutNum == 0) {
    restSprings(true);
    if (auto first = Item(0)) first->node().setActive(true);
    InitSkipPoints(-1);
  }
  _playing = true;
}

void TimelineManagerAction::Stop() {
  if (_camGo) _camGo->remove();
  _camGo = nullptr;
  _playing = false;
}

void TimelineManagerAction::update() {
  constexpr int kClimax = 3;  // from the third cut on hair and clothes move
  if (_fullMovie) return playFullMovie();
  if (std::exchange(_go, false)) {
    if (!_init) Init();
    restSprings(_currentCutNum < kClimax);
    Play();
  }
  showCount();
  // `_autoPause` remembers that a cut has ended. Once somebody clears `_pause`, the two differ for
  // this one update, and that starts the next slot.
  if (!_pause && _autoPause) showNextCut();
  if (std::exchange(_killA, false)) StopA();
  if (_pause || _autoPause || !_playing || _currentCutNum >= GetSceneCount()) return;
  auto cut = Item(_currentCutNum);
  // An empty slot is ended at once, with the same pause as a played one.
  if (!cut) return endCut();
  // A cut ends a twelfth of a second early: one of 10 seconds is over once its time has reached
  // about 9.917.
  constexpr float kLast = 1 / 12.f;
  auto end = static_cast<float>(cut->Duration()) - kLast;
  if (m_time >= end) {
    m_time = end;
    endCut();
  } else if (_init) {
    move(*cut);
  }
}

// 75.5 seconds are shown as 00:01:15:50; the last pair is hundredths.
void TimelineManagerAction::showCount() const {
  if (!m_counter) return;
  int seconds = static_cast<int>(m_time), parts = static_cast<int>((m_time - std::floor(m_time)) * 100);
  m_counter->setText(platform::format("{0:00}:{1:00}:{2:00}:{3:D2}", seconds / 3600, seconds / 60 % 60,
                                      seconds % 60, parts));
}

// After the last one it stays at the end.
void TimelineManagerAction::showNextCut() {
  if (_currentCutNum >= GetSceneCount()) return;
  Cut& cut = _cut[_currentCutNum];
  // A slot that is still empty gets the last climax now, and is cast like the others before it is
  // shown.
  if (!cut) InitEx(cut = make(_climax, m_climax), _currentCutNum, true);
  _autoPause = _skip = false;
  m_time = 0;
  if (cut) cut->node().setActive(true);
  release(_currentCutNum - 1);
  InitSkipPoints(-1);  // others may have been prepared since
}

// Of each idol the first photo counts.
void TimelineManagerAction::endCut() {
  if (auto cut = Item(_currentCutNum))
    for (auto& [idol, photos] : cut->coreResult()) {
      if (photos.empty()) continue;
      auto& all = m_result[idol];
      all.push_back(photos.front());
      // The results take whatever key the cut gives, but the copy by idol has only five places, so
      // others are left out of it.
      if (idol >= 0 && idol < std::ssize(m_debugResults))
        m_debugResults[idol].list.assign(all.begin(), all.end());
    }
  _pause = _autoPause = true;
  ++_currentCutNum;
  _skip = false;
}

void TimelineManagerAction::move(TimelineManagerActionEx& cut) {
  constexpr float kFrame = 1 / 60.f;
  if (_skip)
    skip(cut);
  else
    m_time += Clock::delta();
  auto duration = static_cast<float>(cut.Duration());
  // The time is held half a frame before the end and so never reaches the full length. For 10
  // seconds that is about 9.992, which is late enough for the next update to end the cut.
  if (m_time >= duration - kFrame) m_time = duration - kFrame / 2;
  cut.SetTime(m_time);
}

// From photo to photo, then quickly to the end.
void TimelineManagerAction::skip(TimelineManagerActionEx& cut) {
  // Skipping goes through all photos from the first, so those already taken are dropped, or they
  // would be there twice.
  if (m_skipCnt == 0) cut.ClearResult();
  if (m_skipCnt >= m_skipPoints.size()) {
    // With no photo left, each update adds a whole second until `move` holds the time at the end.
    m_time += 1;
    return;
  }
  const SkipPoint& point = m_skipPoints[m_skipCnt];
  m_time = static_cast<float>(point.time);
  // Points come in pairs. The even one only moves the time; the odd one comes an update later,
  // when that moment has been drawn, and takes the picture.
  if (m_skipCnt++ % 2 == 1 && LowCamera()) cut.AddRenderTexture(GetCaptureImage(), point.role);
}

void TimelineManagerAction::InitSkipPoints(int cutnum) {
  constexpr double kBefore = 0.03, kUntilDrawn = 0.04;
  m_skipPoints.clear();
  int slot = cutnum == -1 ? _currentCutNum : cutnum;
  if (slot >= GetSceneCount()) {
    Log::info("InitSkipPoints:Error");
    return Log::info(std::to_string(slot));
  }
  auto cut = Item(slot);
  if (!cut || !cut->D()) return;
  m_skipCnt = 0;
  for (auto* track : cut->D()->tracks()) {
    if (!dynamic_cast<VexaTimelineAlignmentTrack*>(track) || !cut->IsTrackValid(track->name())) continue;
    for (auto* clip : track->clips()) {
      if (!dynamic_cast<VexaTimelineAlignmentClip*>(clip)) continue;
      // A clip from 2 to 4 seconds gives the points 2.97 and 3.01, on both sides of its middle.
      // They are kept in the order of the tracks, not sorted by time, so skipping may also step
      // back.
      double moment = (clip->start + clip->end) * 0.5 - kBefore;
      std::string role = VexaTimelineAlignmentTrack::roleOf(track->name());
      m_skipPoints.push_back({moment, role});
      m_skipPoints.push_back({moment + kUntilDrawn, role});
    }
  }
}

// ---------------------------------------------------------------- what its cuts ask for

platform::Ref<VexaCameraLowResolution> TimelineManagerAction::LowCamera() const {
  auto child = _camGo ? _camGo->find("VexaLowResCamera") : nullptr;
  return child ? child->component<VexaCameraLowResolution>() : nullptr;
}

std::shared_ptr<platform::Texture> TimelineManagerAction::GetCaptureImage() const {
  auto camera = LowCamera();
  return camera ? camera->GetCaptureImage() : nullptr;
}

TimelineManagerAction::Node TimelineManagerAction::GenerateEffect(bool flag) const {
  const Node& effect = flag ? m_kirakiraPrefab : m_goodPrefab;
  return effect ? platform::Node::copy(effect) : Node();
}

// All figures share one count of pauses, so each is ended once.
void TimelineManagerAction::restSprings(bool rest) {
  if (std::exchange(springsRest_, rest) != rest) platform::Springs::pauseAll(rest);
}

void TimelineManagerAction::removeCuts() {
  for (auto& cut : _cut)
    if (cut) cut->node().remove();
  _cut.clear();
}

// The pause of the springs holds for all figures, so it has to be given back here in case the film
// goes away during a cut that rests them.
void TimelineManagerAction::destroy() {
  ClearResult();
  removeCuts();
  Stop();
  restSprings(false);
}

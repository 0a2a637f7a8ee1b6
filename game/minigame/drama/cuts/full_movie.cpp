/*
 * Plays the movie one frame per call: it either moves the present cut's time on, or pauses and
 * switches to the next cut. `_fullMovieBkup` marks a run in progress and falls after the last cut,
 * so the next unpaused call begins again. `_fullMovieCount` keeps the list of ten cuts from being
 * built twice.
 */
#include "game/minigame/drama/cuts/acting_film.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"

// All scenes in the story's order and the climax, as a movie that begins anew whenever `_pause` is cleared at
// its end.

using platform::Log;

void TimelineManagerAction::playFullMovie() {
  constexpr float kFast = 15;
  if (_pause) return;
  if (!_fullMovieBkup) beginFullMovie();
  auto cut = Item(_currentCutNum);
  float step = (_skip ? kFast : 1) * platform::Clock::delta();
  // One step short of the end: a two-second cut at 0.05 a frame stops at 1.95. A null cut gives 0,
  // so the movie pauses and moves on at once.
  float last = cut ? static_cast<float>(cut->Duration()) - step : 0;
  if (cut && m_time < last) {
    m_time = std::min(m_time + step, last);
    return cut->SetTime(m_time);
  }
  _pause = true;
  if (++_currentCutNum >= GetSceneCount()) {
    _fullMovieBkup = false;
    return restoreHair();
  }
  _autoPause = true;
  m_time = 0;
  if (auto next = Item(_currentCutNum)) next->node().setActive(true);
  release(_currentCutNum - 1);
}

void TimelineManagerAction::beginFullMovie() {
  constexpr int kScenes = 8, kChosen = 4;
  if (_fullMovieCount == 0) {
    Log::info("<color=red>full movie initialize</color>");
    if (!_init) Init();
    std::vector<Cut> all(kScenes + 2);
    for (int i = 0; i < std::min(kChosen, GetSceneCount()); ++i) {
      // Number "3" goes to index 2. For an empty or unreadable number `atoi` gives 0, so the place
      // is -1 and the cut is left out.
      int place = _cut[i] ? std::atoi(_cut[i]->_cutNumber.c_str()) - 1 : -1;
      if (place >= 0 && place < kScenes) all[place] = _cut[i];
    }
    // Both climax cuts are read from the old list, so this has to come before `_cut` is replaced.
    all[kScenes] = Item(kChosen);
    all[kScenes + 1] = Item(kChosen + 1);
    for (int i = 0; i < kScenes; ++i)
      if (all[i])
        all[i]->BindCharacters();
      else
        InitEx(all[i] = make(_scene, i), i, true);
    _cut = std::move(all);
    if (Cut& last = _cut.back(); !last) InitEx(last = make(_climax, m_climax), GetSceneCount() - 1, true);
  } else {
    Log::info("<color=red>full movie 2nd...</color>");
  }
  _currentCutNum = 0;
  _fullMovieBkup = true;
  ++_fullMovieCount;
  m_time = 0;
  _playing = true;
  _pause = false;
  if (auto first = Item(0)) first->node().setActive(true);
  auto above = _A ? _A->parent() : nullptr;
  if (auto unit = above ? above->parent() : nullptr) unit->setActive(true);
  for (int i = 0; i < kScenes; ++i)
    if (auto cut = Item(i)) cut->HideAllStages();
}

// Cuts may have hidden it.
void TimelineManagerAction::restoreHair() const {
  constexpr std::size_t kPlain = 3;  // parts of a figure that can't change
  for (auto& idol : {_A, _B, _C, _D, _E}) {
    auto mesh = idol ? idol->find("mesh") : nullptr;
    if (!mesh || mesh->children().size() == kPlain) continue;
    // If no "hair" part is visible, the last one is shown; a single visible one is enough to leave
    // all as they are.
    platform::Node* last = nullptr;
    bool isSeen = false;
    for (platform::Node* part : mesh->children())
      if (part->name() == "hair") last = part, isSeen |= part->active();
    if (last && !isSeen) last->setActive(true);
  }
}

/*
 * Turns note names and chord symbols into semitone numbers, with c4 at 60. A chord keeps its tones
 * without an octave; `notes` and `below` place them through `above` once the range is known. What
 * can't be read ends in an exception, so a finished Chord has a root and a bass.
 */
#include "harmony.h"

#include <map>
#include <stdexcept>
#include <string>

namespace music {
namespace {

// Semitones above the root, which the constructor adds as 0. Their order counts: `notes` picks by
// index.
const std::map<std::string_view, std::vector<int>> kKinds = {
    {"", {4, 7}},         {"m", {3, 7}},        {"6", {4, 7, 9}},      {"m6", {3, 7, 9}},
    {"7", {4, 7, 10}},    {"m7", {3, 7, 10}},   {"maj7", {4, 7, 11}},  {"mmaj7", {3, 7, 11}},
    {"sus4", {5, 7}},     {"sus2", {2, 7}},     {"7sus4", {5, 7, 10}}, {"dim", {3, 6}},
    {"dim7", {3, 6, 9}},  {"m7b5", {3, 6, 10}}, {"aug", {4, 8}},       {"7#5", {4, 8, 10}},
    {"7b9", {4, 10, 13}}, {"9", {4, 10, 14}},   {"m9", {3, 10, 14}},   {"maj9", {4, 11, 14}},
    {"add9", {4, 7, 14}}, {"13", {4, 10, 21}},  {"69", {4, 9, 14}},
};

[[noreturn]] void refuse(const char* why, std::string_view name) {
  throw std::runtime_error(why + std::string(name));
}

// Takes "c", "f#" or "bb" off the front.
int takeTone(std::string_view& name, char first) {
  constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
  if (name.empty() || name[0] < first || name[0] > first + 6) return -1;
  int tone = kSteps[name[0] - first];
  name.remove_prefix(1);
  if (name.starts_with('#')) return name.remove_prefix(1), tone + 1;
  if (name.starts_with('b')) return name.remove_prefix(1), tone - 1;
  return tone;
}

// C++ remainders keep their sign, hence the second one: above(48, 4) takes -44 to -8, then to 4,
// and gives 52.
int above(int low, int tone) { return low + ((tone - low) % 12 + 12) % 12; }

}  // namespace

int pitchOf(std::string_view name) {
  std::string_view rest = name;
  int tone = takeTone(rest, 'a');
  // -1 means both no letter and a flattened c, so it passes only for "cb": "cb4" is 59.
  if (tone < -1 || (tone == -1 && !name.starts_with("cb")) || rest.size() != 1 || rest[0] < '0' ||
      rest[0] > '9')
    refuse("no note: ", name);
  return tone + 12 * (rest[0] - '0' + 1);
}

Chord::Chord(std::string_view name) {
  std::string_view rest = name;
  root_ = bass_ = takeTone(rest, 'A');
  std::size_t slash = rest.find('/');
  if (slash != rest.npos) {
    std::string_view bass = rest.substr(slash + 1);
    bass_ = takeTone(bass, 'A');
    if (!bass.empty()) refuse("no chord: ", name);
    rest = rest.substr(0, slash);
  }
  auto kind = kKinds.find(rest);
  if (root_ < 0 || bass_ < 0 || kind == kKinds.end()) refuse("no chord: ", name);
  tones_ = {0};
  tones_.insert(tones_.end(), kind->second.begin(), kind->second.end());
}

std::vector<int> Chord::notes(int low, char step) const {
  if (step == '1' || step == '8') return {above(low, bass_) + (step == '8' ? 12 : 0)};
  int root = above(low, root_);
  if (step == 'p') return {root, root + 7, root + 12};
  if (step == '3' || step == '5' || step == '7' || step == '9') {
    // Steps 3 5 7 9 become indices 1 to 4. A triad ends at 2, so its 7 is the root an octave up.
    auto number = static_cast<std::size_t>(step - '1') / 2;
    return {number < tones_.size() ? root + tones_[number] : root + 12 + (step == '9' ? 2 : 0)};
  }
  std::vector<int> notes;
  // Folded into the octave from `low`: C7 from 55 is 55 58 60 64.
  for (int tone : tones_) notes.push_back(above(low, root_ + tone));
  std::ranges::sort(notes);
  return notes;
}

int Chord::below(int pitch) const {
  int best = 0;
  for (int tone : tones_) {
    // The semitones from pitch - 14 to pitch - 3 hold each tone once, so the highest is the
    // nearest: under 67, C offers 60, 64 and 55.
    int note = above(pitch - 14, root_ + tone);
    if (note <= pitch - 3) best = std::max(best, note);
  }
  return best;
}

}  // namespace music

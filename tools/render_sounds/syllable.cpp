/*
 * Takes a written syllable apart into a vowel, a consonant and the place where the consonant is
 * formed, by looking its letters up in three constant tables. The vowel is the last letter and the
 * consonant all before it. The result points into these tables, which last as long as the program,
 * so nobody has to free or copy a mouth.
 */
#include "syllable.h"

#include <map>
#include <stdexcept>

namespace music {
namespace {

// `n` stands here because it can be a syllable of its own; the consonant `n` finds its place here
// too.
const std::map<char, Mouth> kVowels = {
    {'a', {{{880, 0}, {1400, -3}, {2950, -13}, {4100, -17}}}},
    {'i', {{{330, 0}, {2700, -9}, {3500, -10}, {4400, -18}}}},
    {'u', {{{390, 0}, {1350, -9}, {2750, -17}, {4000, -22}}}},
    {'e', {{{540, 0}, {2250, -7}, {3000, -10}, {4100, -17}}}},
    {'o', {{{520, 0}, {940, -3}, {2850, -17}, {3900, -21}}}},
    {'n', {{{280, -3}, {1100, -18}, {2500, -22}, {3800, -30}}}},
};

// Where tongue and lips stand for a consonant, of which the vowel begins.
const std::map<char, Mouth> kPlaces = {
    {'t', {{{300, 0}, {1750, -8}, {2700, -14}, {3900, -20}}}},   // behind the teeth
    {'k', {{{300, 0}, {1750, -7}, {2350, -11}, {3900, -20}}}},   // at the palate
    {'p', {{{280, 0}, {850, -8}, {2300, -18}, {3700, -24}}}},    // the lips
    {'m', {{{280, -3}, {900, -16}, {2300, -22}, {3700, -30}}}},  // the lips, while the nose hums
};

// In the order of `Consonant`: hertz, seconds, strength, voiced, mouth. Those with zeros first
// make no noise and differ by voice and place alone. `h` names no mouth, so it takes that of its
// vowel.
const std::map<std::string, Consonant, std::less<>> kConsonants = {
    {"s", {6500, .09f, .5f, .03f, 't'}},  {"sh", {4000, .09f, .5f, .03f, 'i'}},
    {"ch", {4000, .05f, .7f, .02f, 'i'}}, {"ts", {6500, .05f, .7f, .02f, 't'}},
    {"z", {6000, .05f, .25f, .4f, 't'}},  {"j", {4000, .05f, .3f, .35f, 'i'}},
    {"t", {4500, .015f, .9f, .02f, 't'}}, {"k", {2000, .02f, .9f, .02f, 'k'}},
    {"p", {900, .012f, .7f, .02f, 'p'}},  {"h", {1800, .06f, .22f, .05f}},
    {"f", {2500, .06f, .15f, .05f, 'u'}}, {"n", {0, 0, 0, .55f, 'n'}},
    {"m", {0, 0, 0, .5f, 'm'}},           {"y", {0, 0, 0, .8f, 'i'}},
    {"w", {0, 0, 0, .7f, 'u'}},           {"r", {0, 0, 0, .4f, 't'}},
    {"g", {0, 0, 0, .25f, 'k'}},          {"d", {0, 0, 0, .2f, 't'}},
    {"b", {0, 0, 0, .2f, 'p'}},
};

}  // namespace

// Needs at least one letter besides the apostrophe.
Syllable syllableOf(std::string word) {
  bool whispered = word.ends_with('\'');
  if (whispered) word.pop_back();
  std::string consonant = word.substr(0, word.size() - 1);
  auto vowel = kVowels.find(word.back());
  if (vowel == kVowels.end()) throw std::runtime_error("nobody can sing " + word);
  // Starts as a bare vowel: no noise, the full voice and no place of its own.
  Syllable syllable{{0, 0, 0, 1}, &vowel->second, nullptr, consonant.empty(), whispered};
  if (consonant.empty()) return syllable;
  // The `y` must follow another letter, or `ya` would lose its only consonant. `kya` is cut to
  // `k`, and its mouth then changes from `k` to `i`.
  bool soft = consonant.size() > 1 && consonant.back() == 'y';  // kya, ryo
  if (soft) consonant.pop_back();
  auto found = kConsonants.find(consonant);
  if (found == kConsonants.end()) throw std::runtime_error("nobody can sing " + word);
  syllable.consonant = found->second;
  if (soft) syllable.consonant.mouth = 'i';
  // No letter is in both tables, so their order does not matter. A mouth of 0 is in neither and
  // leaves `place` null.
  for (auto* places : {&kPlaces, &kVowels})
    if (auto place = places->find(syllable.consonant.mouth); place != places->end())
      syllable.place = &place->second;
  return syllable;
}

}  // namespace music

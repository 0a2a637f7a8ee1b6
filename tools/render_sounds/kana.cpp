/*
 * Reads kana as a row of moras, spelled in Latin letters. `morasOf` first turns hiragana into
 * katakana, so that one table serves both, then takes letter after letter off the front; small
 * letters and the whisper sign change the mora before them instead of adding one. A letter outside
 * the table is refused.
 */
#include "kana.h"

#include <cstring>
#include <map>

#include "words.h"

namespace music {
namespace {

constexpr std::size_t kKana = 3;  // bytes of a letter

// Katakana for hiragana; other letters stay.
std::string katakana(std::string_view text) {
  std::string result;
  for (std::size_t i = 0; i < text.size();) {
    // In UTF-8 a byte below 0x80 is a letter of its own; everything else is taken as three bytes,
    // as kana are.
    std::size_t size = static_cast<unsigned char>(text[i]) < 0x80 ? 1 : 3;
    std::string letter(text.substr(i, size));
    i += size;
    if (size == kKana && letter >= "ぁ" && letter <= "ゖ") {
      // The low twelve bits of the code point are enough, as both alphabets share the first byte.
      // あ is 0x3042: 0x42 + 0x60 is 0xa2, which makes ア, 0x30a2.
      int code = (letter[1] & 0x3f) << 6 | (letter[2] & 0x3f);
      code += 0x60;
      letter[1] = static_cast<char>(0x80 | (code >> 6 & 0x3f)),
      letter[2] = static_cast<char>(0x80 | (code & 0x3f));
    }
    result += letter;
  }
  return result;
}

const std::map<std::string, std::string, std::less<>>& syllables() {
  static const auto all = [] {
    std::map<std::string, std::string, std::less<>> all = {{"ヤ", "ya"}, {"ユ", "yu"}, {"ヨ", "yo"},
                                                           {"ワ", "wa"}, {"ヲ", "o"},  {"ン", "n"},
                                                           {"ヴ", "bu"}, {"ー", "-"}};
    const std::pair<const char*, std::string_view> kRows[] = {
        {"", "アイウエオ"},  {"k", "カキクケコ"}, {"g", "ガギグゲゴ"}, {"s", "サシスセソ"},
        {"z", "ザジズゼゾ"}, {"t", "タチツテト"}, {"d", "ダヂヅデド"}, {"n", "ナニヌネノ"},
        {"h", "ハヒフヘホ"}, {"b", "バビブベボ"}, {"p", "パピプペポ"}, {"m", "マミムメモ"},
        {"r", "ラリルレロ"}};
    for (auto& [consonant, row] : kRows)
      for (std::size_t i = 0; i < 5; ++i)
        all[std::string(row.substr(i * kKana, kKana))] = std::string(consonant) + "aiueo"[i];
    // These overwrite what the rows have just made, such as "si" for シ, so they must come after
    // them.
    for (auto [kana, sound] : {std::pair{"シ", "shi"},
                               {"ジ", "ji"},
                               {"チ", "chi"},
                               {"ヂ", "ji"},
                               {"ツ", "tsu"},
                               {"ヅ", "zu"},
                               {"フ", "fu"}})
      all[kana] = sound;
    return all;
  }();
  return all;
}

// "キャ" is "kya", "ティ" "ti".
std::string joined(std::string first, char vowel, bool soft) {
  // The vowel makes room for the new one: "ki" with ャ is "k", "ky", "kya". "shi" takes no y and
  // becomes "sha"; "u" with ィ leaves nothing and becomes "wi".
  first.pop_back();
  if (soft && first != "sh" && first != "ch" && first != "j") first += 'y';
  if (first.empty()) first = "w";
  return first + vowel;
}

}  // namespace

bool breathes(const std::string& syllable) {
  // The length keeps out lone vowels, "n", "-" and the stopped breath.
  return syllable.size() > 1 && std::strchr("kstcfhp", syllable[0]);
}

std::vector<Mora> morasOf(std::string_view text) {
  constexpr std::string_view kSmall = "ァィゥェォャュョ";
  const std::string letters = katakana(text);
  std::string_view kana = letters;
  std::vector<Mora> moras;
  while (!kana.empty()) {
    if (kana[0] == ':') {  // between the words of a phrase
      kana.remove_prefix(1);
      continue;
    }
    if (kana.starts_with("’")) {
      if (!moras.empty()) moras.back().whispered = true;
    } else if (kana.starts_with("ッ")) {
      moras.emplace_back();
    } else if (auto small = kSmall.find(kana.substr(0, kKana)); small != kSmall.npos && !moras.empty()) {
      std::string& last = moras.back().syllable;
      if (last.size() > 0) last = joined(last, "aiueoauo"[small / kKana], small / kKana > 4);
    } else if (auto found = syllables().find(kana.substr(0, kKana)); found != syllables().end()) {
      moras.push_back({found->second});
    } else {
      refuse("nobody can read " + std::string(kana));
    }
    kana.remove_prefix(std::min(kana.size(), kKana));
  }
  return moras;
}

}  // namespace music

/*
 * Turns written Japanese into clauses of moras with the height of the voice. MeCab splits the text
 * into words; `Reader::read` joins words that lean on one another into phrases with a single fall,
 * and phrases into clauses that end at a rest. `stress` sets the heights when a phrase is
 * complete, and `whisper` runs last, over whole clauses. The order matters: numbers change the
 * sounds beside them before a word is added, and falls are counted from the beginning of the
 * phrase.
 */
#include "reading.h"

#include <mecab.h>
#include <unistd.h>

#include <cstring>
#include <deque>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "words.h"

namespace music {
namespace {

namespace fs = std::filesystem;

constexpr const char* kDictionary = "/var/lib/mecab/dic/open-jtalk/naist-jdic";

// The voice rises after a word's first mora and falls behind its `fall`th; 0: it doesn't fall.
struct Word {
  std::string kind, detail, surface, rule;
  std::vector<Mora> moras;
  int fall = 0;
};

Word wordOf(const std::string& surface, const std::string& features) {
  std::vector<std::string> parts;
  std::istringstream stream(features);
  for (std::string part; std::getline(stream, part, ',');) parts.push_back(part);
  // Words that the dictionary doesn't know come with fewer columns; the rest are filled up as
  // empty.
  parts.resize(std::max<std::size_t>(parts.size(), 11));
  Word word{parts[0], parts[1], surface, parts[10], {}, 0};
  // Signs get no moras, which is how `read` tells them from words.
  if (word.kind == "記号" || surface == "♪") return word;
  word.moras = morasOf(parts[8].empty() || parts[8] == "*" ? surface : parts[8]);
  // The column looks like "1/3"; atoi stops at the slash and gives 1.
  word.fall = std::atoi(parts[9].c_str());
  return word;
}

// Numbers and what they count change one another: 一回 is いっかい, 三本 さんぼん, 六百 ろっぴゃく.
void count(std::vector<Mora>& moras, Word& counted) {
  constexpr std::string_view kSoft = "本杯匹百", kVoiced = "階軒千";
  // Digits in a row don't change each other, except before 百 and 千. Two moras are needed because
  // the endings below are told by the last two.
  if (moras.size() < 2 || (counted.detail == "数" && counted.surface != "百" && counted.surface != "千"))
    return;
  const std::string last = moras.back().syllable, before = moras[moras.size() - 2].syllable;
  std::string& first = counted.moras[0].syllable;
  const char begins = first.empty() ? ' ' : first[0];
  const bool isBreath = begins == 'h' || begins == 'f';
  auto begin = [&](char with) { first = with + first.substr(1); };
  if (last == "n" && (before == "sa" || before == "na")) {
    // After さん and なん: 三本 turns "ho" into "bo", 三階 "ka" into "ga", 三千 "se" into "ze".
    if (isBreath)
      begin(kSoft.find(counted.surface) != kSoft.npos ? 'b' : 'p');
    else if (kVoiced.find(counted.surface) != kVoiced.npos)
      begin(begins == 'k' ? 'g' : 'z');
  } else if (last == "n" && before == "yo" && counted.surface == "分") {
    begin('p');
  } else {
    // The consonants before which いち, はち, じゅう, ろく and ひゃく lose their last mora.
    const char* ends = last == "chi"                   ? "ksthf"
                       : last == "-" && before == "ju" ? "ksthf"
                       : last == "ku"                  ? "khf"
                                                       : "";
    // strchr finds the closing zero as well, hence the second test.
    if (!std::strchr(ends, begins) || begins == '\0') return;
    // An empty mora is a stopped breath. It replaces the last one, so the count stays the same: 六百
    // goes from "ro ku hya ku" to "ro", a stop, "pya ku".
    moras.back() = {};
    if (isBreath) begin('p');
  }
}

// Whether it is said together with the word before.
bool leans(const Word& word, const Word& before) {
  if (word.kind == "助詞" || word.kind == "助動詞") return true;
  if (before.kind == "接頭詞") return true;
  if (word.detail == "接尾" || word.detail == "非自立") return true;
  // Two nouns make a compound unless one of them tells a time or the like, or the first is a
  // pronoun or a name. A suffix behind a name has already been let through above.
  bool names = before.kind == "名詞" && word.kind == "名詞";
  return names && before.detail != "副詞可能" && word.detail != "副詞可能" && before.detail != "代名詞" &&
         before.detail != "固有名詞";
}

// Where the voice falls in what two words make together. The dictionary has a rule for each second word;
// those of what follows a name, a verb or an adjective may differ: "名詞%F2@1/動詞%F1".
int fallOf(int fall, int moras, const Word& first, const Word& second) {
  std::string rule = second.rule;
  std::istringstream rules(rule);
  for (std::string part; std::getline(rules, part, '/');) {
    std::size_t percent = part.find('%');
    if (percent == part.npos) {
      rule = part;
      break;
    }
    // Kept only if the first word is of the kind before the percent sign. After a verb,
    // "名詞%F2@1/動詞%F1" leaves "F1"; if nothing fits, the rule is empty and the fall stays where it
    // was.
    rule = part.substr(percent + 1);
    if (part.starts_with(first.kind)) break;
    rule.clear();
  }
  std::size_t at = rule.find('@');
  // `moras` is the length of the phrase so far, and the number behind @ shifts the place: F2@1
  // after three moras without a fall gives 4.
  int behind = moras + (at == rule.npos ? 0 : std::atoi(rule.c_str() + at + 1));
  std::string_view kind = std::string_view(rule).substr(0, 2);
  if (kind == "F2") return fall == 0 ? behind : fall;
  if (kind == "F3") return fall != 0 ? behind : fall;
  if (kind == "F4") return behind;
  if (kind == "F5" || kind == "C4") return 0;
  // The second word keeps its own fall, counted from the start of the phrase: 2 behind three moras
  // is 5.
  if (kind == "C1") return second.fall ? moras + second.fall : 0;
  if (kind == "C2") return moras + 1;
  if (kind == "C3") return moras;
  return fall;
}

// The height of each mora. What comes behind a fall stays lower than what was before.
void stress(std::vector<Mora>& moras, std::size_t begin, int fall, float& top) {
  for (std::size_t i = begin; i < moras.size(); ++i) {
    int number = static_cast<int>(i - begin) + 1;
    // With a fall of 3, five moras get 0.45, 1, 1, 0.1 and 0.1 of `top`; with 1 only the first is
    // high, with 0 all but the first.
    bool isHigh = fall == 1 ? number == 1 : number > 1 && (fall == 0 || number <= fall);
    moras[i].height = isHigh ? top : number == 1 ? 0.45f * top : 0.1f * top;
  }
  // The caller hands the lowered top on to the next phrase. A phrase of one mora has no room to
  // fall and lowers nothing.
  if (fall > 0 && moras.size() - begin > 1) top *= 0.78f;
}

// Between two consonants without a voice, i and u lose theirs: "ashta".
void whisper(std::vector<Mora>& moras) {
  for (std::size_t i = 0; i + 1 < moras.size(); ++i) {
    const std::string &here = moras[i].syllable, &next = moras[i + 1].syllable;
    bool isNarrow = !here.empty() && (here.back() == 'i' || here.back() == 'u');
    // Two whispered moras never follow each other through this rule, or a word could lose its
    // voice altogether.
    if (isNarrow && breathes(here) && breathes(next) && (i == 0 || !moras[i - 1].whispered))
      moras[i].whispered = true;
  }
}

void rest(Clause& clause, std::string_view sign) {
  bool trails = sign == "…" || sign == "……";
  clause.asks |= sign == "？";
  clause.calls |= sign == "！";
  clause.trails |= trails;
  float moras = sign == "、"                   ? 1.2f
                : sign == "！"                 ? 1.8f
                : trails                       ? 2.2f
                : sign == "。" || sign == "？" ? 2.6f
                                               : 0;
  // Signs in a row add up, to 5 moras at most: ！ and ？ make 4.4. A sign not listed adds nothing
  // and so doesn't end the clause.
  clause.rest = std::min(clause.rest + moras, 5.f);
}

}  // namespace

// The dictionary comes without the settings that its library looks for beside it.
struct Reader::Dictionary {
  std::unique_ptr<MeCab::Model> model;
  std::unique_ptr<MeCab::Tagger> tagger;

  Dictionary() {
    if (!fs::exists(kDictionary)) refuse(std::string("no dictionary ") + kDictionary);
    // The library wants its settings in the dictionary's folder, so a temporary one is filled with
    // links and a "dicrc". The process number keeps two runs apart.
    fs::path folder = fs::temp_directory_path() / ("reading-" + std::to_string(getpid()));
    fs::create_directories(folder);
    for (auto& file : fs::directory_iterator(kDictionary)) {
      std::error_code isThere;
      // With an error code, a link that is there already doesn't throw.
      fs::create_symlink(file.path(), folder / file.path().filename(), isThere);
    }
    // The stream is a temporary that closes with this statement, so the settings are on disk
    // before the model is created.
    std::ofstream(folder / "dicrc") << "cost-factor = 700\nbos-feature = BOS/EOS,*,*,*,*,*,*,*,*\n";
    model.reset(MeCab::createModel(("-r " + (folder / "dicrc").string() + " -d " + folder.string()).c_str()));
    if (model) tagger.reset(model->createTagger());
    // Goes before the check below, so that a failure leaves no folder behind.
    fs::remove_all(folder);
    if (!tagger) refuse("the dictionary can't be read");
  }
};

Reader::Reader(const Cast& cast) : dictionary_(std::make_unique<Dictionary>()), cast_(cast) {}
// Defined here because Dictionary has to be complete where it is destroyed.
Reader::~Reader() = default;

std::vector<Clause> Reader::read(std::string_view written) const {
  std::string text(written);
  std::erase(text, ' ');
  // A lattice for each call holds all that belongs to one text, as many threads read through the
  // same Reader.
  std::unique_ptr<MeCab::Lattice> lattice(dictionary_->model->createLattice());
  lattice->set_sentence(text.data(), text.size());
  // A deque doesn't move its strings as it grows; a vector would, and leave the lattice with
  // dangling pointers.
  std::deque<std::string> features;  // the lattice only points to them
  for (auto& [name, reading] : cast_.readings)
    for (std::size_t at = text.find(name); at != text.npos; at = text.find(name, at + name.size())) {
      // The same eleven columns that `wordOf` takes apart, so the names of the cast pass through
      // it like words of the dictionary.
      features.push_back("名詞,固有名詞,人名,名,*,*," + name + ',' + reading.kana + ',' + reading.kana + ',' +
                         std::to_string(reading.fall) + "/0,C2");
      lattice->set_feature_constraint(at, at + name.size(), features.back().c_str());
    }
  if (!dictionary_->tagger->parse(lattice.get())) refuse("nobody can read " + text);

  std::vector<Clause> clauses(1);
  Word before;
  std::size_t begin = 0;
  int fall = 0;
  float top = 1;
  // Works on the last clause, so it has to be called before a new one is added. With no moras
  // since `begin` it only resets.
  auto endPhrase = [&] {
    stress(clauses.back().moras, begin, fall, top);
    begin = clauses.back().moras.size(), fall = 0, before = {};
  };
  for (const MeCab::Node* node = lattice->bos_node()->next; node && node->next; node = node->next) {
    // The surface points into the text without a closing zero, so its length is needed.
    Word word = wordOf({node->surface, node->length}, node->feature);
    auto& moras = clauses.back().moras;
    if (!word.moras.empty()) {
      // A clause ends only when a word follows its rest; until then further signs add to the same
      // rest, and the last signs stay with the last clause.
      if (clauses.back().rest > 0) {
        endPhrase();
        clauses.emplace_back();
        begin = 0, top = 1;
      }
      // Fetched anew, because adding a clause can move the others and leave `moras` dangling.
      auto& now = clauses.back().moras;
      // Changes the end of what is already there and the start of the new word, so it comes before
      // the copy. Behind a rest `before` is empty, and nothing changes.
      if (before.detail == "数") count(now, word);
      bool goesOn = now.size() > begin && leans(word, before);
      if (!goesOn) {
        endPhrase();
        fall = word.fall;
      } else {
        // The fall so far, the length of the phrase without this word, and the rule of this word
        // give the new fall.
        fall = fallOf(fall, static_cast<int>(now.size() - begin), before, word);
      }
      std::ranges::copy(word.moras, std::back_inserter(now));
      before = std::move(word);
      continue;
    }
    if (!moras.empty()) rest(clauses.back(), word.surface);  // a line may begin with silence
  }
  endPhrase();
  // Still empty only when no word was spoken at all.
  if (clauses.back().moras.empty()) clauses.pop_back();
  if (clauses.empty()) refuse("nothing is said");
  for (Clause& clause : clauses) {
    whisper(clause.moras);
    // `whisper` doesn't touch the last mora, so this takes back a "’" from the reading: a question
    // ends with voice.
    if (clause.asks) clause.moras.back().whispered = false;
  }
  return clauses;
}

}  // namespace music

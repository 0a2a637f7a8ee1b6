#include "speech.h"

#include <sstream>

#include "singers.h"

namespace music {
namespace {

constexpr float kLoudness = -16, kMost = -3;

// Each phrase steps up after its first syllable and comes down to its last, which is longer.
void sayPhrase(const Speaker& speaker, const std::vector<std::string>& words, bool question, double& time,
               std::vector<Note>& notes) {
  auto last = static_cast<float>(words.size()) - 1;
  for (std::size_t i = 0; i < words.size(); ++i) {
    float way = last > 0 ? static_cast<float>(i) / last : 1;
    float height = i == 0 && last > 0 ? 0.1f : 0.6f - way;
    if (question && way == 1) height = 0.9f;
    double length = (way == 1 ? 1.7 : 1) / speaker.pace;
    notes.push_back({time, length, speaker.pitch + speaker.lively * height, 0.9f - 0.25f * way, words[i]});
    time += length;
  }
}

}  // namespace

Cast readCast(std::string_view cast) {
  Cast speakers;
  const std::map<std::string, float Speaker::*> numbers = {{"pitch", &Speaker::pitch},
                                                           {"mouth", &Speaker::mouth},
                                                           {"pace", &Speaker::pace},
                                                           {"lively", &Speaker::lively}};
  std::istringstream lines{std::string(cast)};
  for (std::string line, word, name; std::getline(lines, line);) {
    std::istringstream words(line);
    if (!(words >> word >> name) || word != "speaker") continue;
    Speaker& speaker = speakers[name];
    while (words >> word) {
      auto number = numbers.find(word);
      if (number == numbers.end() || !(words >> speaker.*number->second))
        throw std::runtime_error("speaker " + name + ": " + word + " isn't understood");
    }
  }
  return speakers;
}

platform::Rendered speak(const Speaker& speaker, std::string_view syllables) {
  std::vector<Note> notes;
  std::vector<std::string> phrase;
  std::istringstream words{std::string(syllables)};
  double time = 0.12;
  auto end = [&](bool question) {
    if (!phrase.empty()) sayPhrase(speaker, phrase, question, time, notes);
    phrase.clear();
  };
  for (std::string word; words >> word;) {
    if (word == "," || word == "?") {
      end(word == "?");
      time += 1.2 / speaker.pace;
    } else {
      phrase.push_back(word);
    }
  }
  end(false);
  if (notes.empty()) throw std::runtime_error("nothing is said");

  Stereo sound = speakAlone(notes, speaker.mouth, static_cast<std::size_t>((time + 0.3) * kRate));
  float gain = gainOf(kLoudness - loudness(sound));
  sound.scale(gain, gain);
  limit(sound, gainOf(kMost));
  platform::Rendered rendered;
  for (std::size_t i = 0; i < sound.frames(); ++i)
    rendered.samples.insert(rendered.samples.end(), 2, sound.left[i]);
  rendered.cutSilence();
  return rendered;
}

std::vector<platform::RenderedCue> speakAll(std::string_view text, const Cast& cast,
                                            const std::string& idol) {
  std::vector<platform::RenderedCue> cues;
  std::map<std::string, std::pair<std::size_t, std::string>> said;  // by idol: which cue, and the words
  auto finish = [&] {
    for (auto& [name, line] : said) cues[line.first].sound = speak(cast.at(name), line.second);
    said.clear();
  };
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    std::size_t colon = line.find(':');
    if (line.starts_with('#') || colon == std::string::npos) continue;
    std::istringstream head(line.substr(0, colon));
    std::string word, words = line.substr(colon + 1);
    head >> word;
    if (word != "say") {  // for one idol
      if (!cast.contains(word)) throw std::runtime_error("nobody is called " + word);
      if (auto own = said.find(word); own != said.end()) own->second.second = words;
      continue;
    }
    finish();
    int id = 0, step = 1;
    std::string cue;
    head >> id;
    if (head.peek() == '+') head.ignore() >> step;
    if (!(head >> cue)) throw std::runtime_error("it wants a number and a name: " + line);
    std::string by = idol;
    if (head >> word && (word != "by" || !(head >> by) || !cast.contains(by)))
      throw std::runtime_error("nobody says " + line);
    std::size_t star = cue.find('*');
    for (auto& [name, speaker] : cast) {
      if (!by.empty() && name != by) continue;
      std::string own = cue;
      if (star != std::string::npos) own.replace(star, 1, name);
      said[name] = {cues.size(), words};
      cues.push_back({id, own, {}});
      id += step;
      if (star == std::string::npos && by.empty())
        throw std::runtime_error("who says " + cue + "? It wants a * or by IDOL");
    }
  }
  finish();
  return cues;
}

}  // namespace music

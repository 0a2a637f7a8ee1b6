// Renders the text scores of a folder to the cue sheets that the game plays:
//   render_sounds content OUTPUT_FOLDER
// Leaves alone what hasn't changed, and removes the sheets of scores that have gone.
//   render_sounds --measure SONG.score [OUT.wav]
// tells how loud each instrument of a song is, and leaves the song to be listened to.
//   render_sounds --say SCORES IDOL TEXT [OUT.wav]
// tells how a line is read: capitals are high, what is in brackets is whispered.

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <thread>

#include "idol_lines.h"
#include "measure.h"
#include "mix.h"
#include "platform/audio/score/sheet_writer.h"
#include "speech.h"
#include "story_lines.h"

namespace fs = std::filesystem;

namespace {

// What many scores share.
constexpr const char *kBand = "band.score", *kCast = "cast.score";

std::string textOf(const fs::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

bool isSong(const std::string& text) { return text.find("\nsong ") != std::string::npos; }
bool isSpeech(const std::string& text) { return text.find("\nsay ") != std::string::npos; }

struct Sheet {
  fs::path folder;  // below that of the output
  std::string name, text;
};

// A score makes the sheet of its own name, or one for each line "sheet NAME": what stands above the first of
// them belongs to all. Lines of other sheets are left empty, so that errors tell the right line.
std::vector<Sheet> sheetsOf(const fs::path& score, const fs::path& folder) {
  std::vector<Sheet> sheets;
  std::vector<std::pair<std::string, std::size_t>> lines;  // with the number of their sheet, 0 for all
  std::ifstream file(score);
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with("sheet ")) {
      sheets.push_back({folder, line.substr(6), {}});
      line.clear();
    }
    lines.emplace_back(line, sheets.size());
  }
  if (sheets.empty()) sheets.push_back({folder, score.stem(), {}});
  for (std::size_t i = 0; i < sheets.size(); ++i)
    for (auto& [line, sheet] : lines) sheets[i].text += (sheet == 0 || sheet == i + 1 ? line : "") + '\n';
  return sheets;
}

// What is said in whose words; a star in the name of a sheet stands for each idol.
std::vector<Sheet> forEachIdol(std::vector<Sheet> sheets, const music::IdolLines& idols) {
  std::vector<Sheet> all;
  for (Sheet& sheet : sheets) {
    std::size_t star = sheet.name.find('*');
    if (star == std::string::npos) {
      if (isSpeech(sheet.text)) sheet.text = music::inOwnWords(sheet.text, idols);
      all.push_back(std::move(sheet));
      continue;
    }
    for (auto& idol : idols) {
      all.push_back({sheet.folder, sheet.name, music::inOwnWords(sheet.text, {idol})});
      all.back().name.replace(star, 1, idol.first);
    }
  }
  return all;
}

// What all sheets share.
struct Studio {
  std::string band, castText;
  music::Cast cast = music::Cast::read(castText);
  music::Reader reader{cast};
  fs::path output;
};

void render(const Sheet& sheet, const Studio& studio) {
  const fs::path folder = studio.output / sheet.folder;
  if (isSpeech(sheet.text)) {
    std::uint64_t digest = music::digestOf(studio.castText + sheet.text) ^ music::mixerDigest();
    if (!platform::isUpToDate(digest, sheet.name, folder))
      platform::writeSheet(music::speakAll(sheet.text, studio.cast, studio.reader), "VOICE", digest,
                           sheet.name, folder);
  } else if (isSong(sheet.text)) {
    music::Song song = music::Song::read(sheet.text, studio.band, studio.cast);
    std::uint64_t digest = song.digest() ^ music::mixerDigest();
    if (!platform::isUpToDate(digest, sheet.name, folder))
      platform::writeSheet({{0, sheet.name, music::mix(song)}}, "BGM", digest, sheet.name, folder);
  } else if (!platform::isUpToDate(sheet.text, sheet.name, folder)) {
    platform::writeSheet(sheet.text, sheet.name, folder);
  }
}

std::vector<Sheet> allSheets(const fs::path& content) {
  const fs::path scores = content / "sound";
  const music::IdolLines idols = music::idolLines(content / "idols");
  std::vector<Sheet> sheets;
  for (auto& entry : fs::recursive_directory_iterator(scores))
    if (entry.path().extension() == ".score" && entry.path().filename() != kBand &&
        entry.path().filename() != kCast)
      std::ranges::move(
          forEachIdol(sheetsOf(entry.path(), entry.path().parent_path().lexically_relative(scores)), idols),
          std::back_inserter(sheets));
  for (auto& [name, lines] : music::storyLines(content / "scripts"))
    sheets.push_back({"story", name, '\n' + lines});
  // The long ones first, so that none is left alone at the end.
  std::ranges::sort(sheets, std::greater(),
                    [](auto& sheet) { return std::pair(isSong(sheet.text), sheet.text.size()); });
  return sheets;
}

void tellReading(const fs::path& scores, const std::string& idol, const std::string& text,
                 const std::string& file) {
  auto cast = music::Cast::read(textOf(scores / kCast));
  music::Reader reader(cast);
  for (auto& clause : reader.read(text)) {
    for (auto& mora : clause.moras) {
      std::string sound = mora.syllable.empty() ? "." : mora.syllable;
      if (mora.height > 0.5f)
        for (char& letter : sound) letter = static_cast<char>(std::toupper(letter));
      std::printf(mora.whispered ? "(%s)" : "%s", sound.c_str());
    }
    std::printf("%s ", clause.asks ? "?" : clause.calls ? "!" : clause.trails ? "..." : "");
  }
  std::printf("\n");
  if (!file.empty()) music::writeWave(music::speak(std::vector{cast.speakers.at(idol)}, text, reader), file);
}

int renderAll(const fs::path& content, const fs::path& output) {
  fs::create_directories(output);
  const Studio studio{.band = textOf(content / "sound" / kBand),
                      .castText = textOf(content / "sound" / kCast),
                      .output = output};
  const std::vector<Sheet> sheets = allSheets(content);
  std::atomic<std::size_t> next = 0;
  std::atomic<int> failed = 0;
  auto work = [&] {
    for (std::size_t i; (i = next++) < sheets.size();) try {
        render(sheets[i], studio);
      } catch (const std::exception& error) {
        std::fprintf(stderr, "%s: %s\n", (sheets[i].folder / sheets[i].name).c_str(), error.what());
        ++failed;
      }
  };
  {
    std::vector<std::jthread> threads;
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(work);
    work();
  }

  std::set<fs::path> made;
  for (auto& sheet : sheets) made.insert((output / sheet.folder / sheet.name).lexically_normal());
  std::vector<fs::path> left;
  for (auto& entry : fs::recursive_directory_iterator(output)) {
    fs::path sheet = entry.path().lexically_normal(), ending = sheet.extension();
    if ((ending == ".acb" || ending == ".awb") && !made.contains(sheet.replace_extension()))
      left.push_back(entry.path());
  }
  for (auto& file : left) fs::remove(file);
  return failed;
}

}  // namespace

int main(int count, char** words) {
  try {
    if (count >= 3 && std::string_view(words[1]) == "--measure") {
      fs::path score = words[2];
      auto cast = music::Cast::read(textOf(score.parent_path() / kCast));
      music::measure(music::Song::read(textOf(score), textOf(score.parent_path() / kBand), cast),
                     count > 3 ? words[3] : "");
      return 0;
    }
    if (count >= 5 && std::string_view(words[1]) == "--say") {
      tellReading(words[2], words[3], words[4], count > 5 ? words[5] : "");
      return 0;
    }
    if (count == 3) return renderAll(words[1], words[2]) > 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  std::fprintf(stderr,
               "usage: render_sounds CONTENT OUTPUT_FOLDER\n       render_sounds --measure SONG.score "
               "[OUT.wav]\n"
               "       render_sounds --say SCORES IDOL TEXT [OUT.wav]\n");
  return 2;
}

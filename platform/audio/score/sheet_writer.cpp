/*
 * Renders sounds, encodes them as Ogg Vorbis and writes them with a text table of cues. The
 * table's first line holds a digest of the input, and for scores also of the renderer's output,
 * which isUpToDate compares to tell whether the work can be skipped. That works only if equal
 * input gives equal bytes, so random stream numbers are overwritten and results are gathered in
 * name order, whichever thread made them. Files appear under their final names only when complete.
 */
#include "platform/audio/score/sheet_writer.h"

#include <sndfile.h>
#include <unistd.h>

#include <atomic>
#include <cstring>
#include <exception>
#include <fstream>
#include <set>
#include <thread>

#include "platform/audio/wave_bank.h"

namespace platform {
namespace {

namespace fs = std::filesystem;

constexpr double kSpeechQuality = 0;  // 55 kbit/s, for one voice without a room

// Passing an earlier result as `before` chains several inputs into one digest, as is done with the
// renderer's digest and the score's text.
std::uint64_t digest(std::string_view bytes, std::uint64_t before = 14695981039346656037u) {
  for (unsigned char byte : bytes) before = (before ^ byte) * 1099511628211u;
  return before;
}

// Hears from a short phrase on everything whether the renderer still sounds the same.
std::uint64_t rendererDigest() {
  constexpr std::string_view kPhrase = R"(
instrument all
  osc sine 1 fm 2 1 0.1
  osc triangle 1 ratio 2
  osc saw 1 detune 5
  osc square 1 fall 0.1
  osc noise 1
  osc string 1
  envelope 0.01 0.1 0.5 0.05
  filter low 4000 500 0.1
  bend 2 0.02
  vibrato 6 20
  tremolo 5 0.5
sound phrase
  room 0.1
  echo 0.02 0.3
  all: a4>c5/0.1
)";
  // Rendered once per process, at the first call. The "1" goes in ahead of the samples, so
  // changing it puts every sheet made from a score out of date even if the phrase sounds the same.
  static const std::uint64_t result = [&] {
    Score score = Score::read(kPhrase);
    auto samples = render(score.sounds.at("phrase")).samples;
    return digest({reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float)},
                  digest("1"));
  }();
  return result;
}

// Shared by writing and checking: a change to this wording makes all existing sheets count as
// outdated.
std::string firstLine(std::uint64_t digest) { return "# Made from a score; " + std::to_string(digest); }

// Starts with a blank because it is appended straight to a cue's line.
std::string loopOf(const Rendered& rendered) {
  if (rendered.loopEnd == 0) return {};
  return " loop=" + std::to_string(rendered.loopBegin) + '-' + std::to_string(rendered.loopEnd);
}

// In one go: several builds may share the folder, and a game may be reading there.
void writeFile(const fs::path& file, const std::string& bytes) {
  fs::create_directories(file.parent_path());
  fs::path made = file;
  made += '.' + std::to_string(getpid());
  {
    std::ofstream stream(made, std::ios::binary);
    // Flushing here brings a full disk to light before the rename can put a broken file in place
    // of a good one.
    if (!(stream << bytes).flush()) throw std::runtime_error("can't write " + made.string());
  }
  fs::rename(made, file);
}

// Each Ogg stream gets a random number, and each page a checksum over it. Ours are all number 1.
void makeRepeatable(std::string& ogg) {
  static const auto table = [] {
    std::array<std::uint32_t, 256> table;
    for (std::uint32_t i = 0; i < 256; ++i) {
      table[i] = i << 24;
      for (int bit = 0; bit < 8; ++bit) table[i] = table[i] << 1 ^ (table[i] >> 31 ? 0x04c11db7 : 0);
    }
    return table;
  }();
  auto write = [&](std::size_t at, std::uint32_t value) {
    for (int i = 0; i < 4; ++i) ogg[at + i] = static_cast<char>(value >> 8 * i);
  };
  for (std::size_t page = 0; page + 27 <= ogg.size() && ogg.compare(page, 4, "OggS") == 0;) {
    auto byte = [&](std::size_t at) { return static_cast<unsigned char>(ogg[at]); };
    // A page is a header of 27 bytes, a table of segment lengths, and the segments. With two
    // segments of 255 and 10 bytes it is 27 + 2 + 265 = 294 bytes long.
    std::size_t segments = byte(page + 26), end = page + 27 + segments;
    for (std::size_t i = 0; i < segments; ++i) end += byte(page + 27 + i);
    write(page + 14, 1);
    // The checksum is taken over the page with its own field at zero, and after the new stream
    // number is in.
    write(page + 22, 0);
    std::uint32_t sum = 0;
    for (std::size_t i = page; i < end; ++i) sum = sum << 8 ^ table[(sum >> 24) ^ byte(i)];
    write(page + 22, sum);
    page = end;
  }
}

// The growing file in memory and the position in it, handed to the callbacks as their user data.
struct Writing {
  std::string bytes;
  std::size_t at = 0;
};

}  // namespace

std::string encode(const Rendered& rendered, double quality) {
  Writing writing;
  SF_VIRTUAL_IO calls{};
  calls.get_filelen = [](void* to) -> sf_count_t { return static_cast<Writing*>(to)->bytes.size(); };
  calls.tell = [](void* to) -> sf_count_t { return static_cast<Writing*>(to)->at; };
  calls.read = [](void*, sf_count_t, void*) -> sf_count_t { return 0; };
  calls.seek = [](sf_count_t offset, int whence, void* to) -> sf_count_t {
    auto& writing = *static_cast<Writing*>(to);
    std::size_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? writing.at : writing.bytes.size();
    return writing.at = base + offset;
  };
  calls.write = [](const void* from, sf_count_t count, void* to) -> sf_count_t {
    auto& writing = *static_cast<Writing*>(to);
    // Grows only when the write goes past the end, so writing again further back keeps what
    // follows.
    writing.bytes.resize(std::max(writing.bytes.size(), writing.at + count));
    std::memcpy(writing.bytes.data() + writing.at, from, count);
    writing.at += count;
    return count;
  };
  SF_INFO info{};
  info.channels = 2;
  info.samplerate = Rendered::kRate;
  info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
  SNDFILE* file = sf_open_virtual(&calls, SFM_WRITE, &info, &writing);
  if (!file) throw std::runtime_error(std::string("can't encode: ") + sf_strerror(nullptr));
  // This has to come before the first samples, since the encoder is set up with it then.
  sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  // In pieces: the encoder keeps a whole write on its stack.
  auto frames = static_cast<sf_count_t>(rendered.samples.size() / 2);
  sf_count_t done = 0;
  while (done < frames) {
    sf_count_t count =
        sf_writef_float(file, rendered.samples.data() + 2 * done, std::min<sf_count_t>(4096, frames - done));
    if (count <= 0) break;
    done += count;
  }
  // Closing writes out the last pages, so the bytes are complete only from here on. It also comes
  // before the throw, so that a failed encoding still frees the file.
  sf_close(file);
  if (done < frames) throw std::runtime_error("can't encode");
  makeRepeatable(writing.bytes);
  return std::move(writing.bytes);
}

void writeSheet(std::string_view scoreText, const std::string& name, const fs::path& folder) {
  Score score = Score::read(scoreText);
  std::set<std::string> used;
  // A set: a sound shared by several cues is rendered once, and one without a cue not at all.
  for (auto& cue : score.cues) used.insert(cue.sound);

  struct Made {
    std::string bytes, loop;
    std::exception_ptr failure;
  };
  std::vector<std::string> names(used.begin(), used.end());
  std::vector<Made> made(names.size());
  std::atomic<std::size_t> next = 0;
  auto make = [&](const std::string& sound, Made& to) {
    // An exception that left a thread would end the program, so it is kept and thrown again after
    // all have finished.
    try {
      Rendered rendered = render(score.sounds.at(sound));
      to.bytes = encode(rendered, score.quality);
      to.loop = loopOf(rendered);
    } catch (...) {
      to.failure = std::current_exception();
    }
  };
  auto work = [&] {
    // The atomic counter gives out each index once, so no two threads touch the same element of
    // `made` and no lock is needed.
    for (std::size_t i; (i = next++) < names.size();) make(names[i], made[i]);
  };
  {
    std::vector<std::jthread> threads;
    // Counts from 1 because this thread works too. If the number of cores is unknown, 0, it does
    // everything alone. The end of the block joins the others.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(work);
    work();
  }

  std::vector<std::pair<std::string, std::string>> waves;
  std::map<std::string, std::string> loops;
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (made[i].failure) std::rethrow_exception(made[i].failure);
    waves.emplace_back(names[i], std::move(made[i].bytes));
    loops[names[i]] = made[i].loop;
  }
  std::string table = firstLine(digest(scoreText, rendererDigest())) + '\n', bank = WaveBank::pack(waves);
  for (auto& cue : score.cues)
    table += "cue " + std::to_string(cue.id) + ' ' + cue.name + ' ' + score.category + ' ' + cue.sound +
             loops[cue.sound] + cue.options + '\n';

  // The bank goes first. The table carries the digest, so a failure in between doesn't make the
  // sheet look up to date.
  if (score.ownBank) writeFile(folder / (name + ".awb"), bank);
  writeFile(folder / (name + ".acb"), score.ownBank ? table : table + bank);
}

// Here each cue has a wave of its own under the cue's name, and the bank is always a separate
// file. The caller's digest is written as it is, so the same one has to be given to isUpToDate.
void writeSheet(const std::vector<RenderedCue>& cues, std::string_view category, std::uint64_t digest,
                const std::string& name, const fs::path& folder) {
  std::vector<std::pair<std::string, std::string>> waves;
  std::string table = firstLine(digest) + '\n';
  for (auto& cue : cues) {
    waves.emplace_back(cue.name, category == "VOICE" ? encode(cue.sound, kSpeechQuality) : encode(cue.sound));
    table += "cue " + std::to_string(cue.id) + ' ' + cue.name + ' ' + std::string(category) + ' ' + cue.name +
             loopOf(cue.sound) + '\n';
  }
  writeFile(folder / (name + ".awb"), WaveBank::pack(waves));
  writeFile(folder / (name + ".acb"), table);
}

bool isUpToDate(std::string_view scoreText, const std::string& name, const fs::path& folder) {
  return isUpToDate(digest(scoreText, rendererDigest()), name, folder);
}

// Reads just the first line of the table. A missing or empty file counts as outdated.
bool isUpToDate(std::uint64_t digest, const std::string& name, const fs::path& folder) {
  std::ifstream file(folder / (name + ".acb"), std::ios::binary);
  std::string line;
  return std::getline(file, line) && line == firstLine(digest);
}

}  // namespace platform

/*
 * Times reading a catalogue of 10000 entries, finding each of them by name, and hashing 16 MiB
 * from memory, from a file and with zlib. The first two share one generated text, and the hash
 * runs share one block of bytes, so their rates can be compared.
 */
#include <benchmark/benchmark.h>
#include <zlib.h>

#include "framework/assets/catalogue.h"
#include "framework/assets/crc32.h"

namespace QRVFW::Ab {
namespace {

constexpr int kEntries = 10000;

std::string nameOf(int i) { return "img_card_l_" + std::to_string(i) + "_00.png"; }

const std::string& text() {
  static const std::string text = [] {
    std::string text = "1\n";
    // Entry i has one tag in common with all and one of 100 others, and needs the entry at
    // position i / 2: entry 9 needs entry 4, and entry 0 names itself.
    for (int i = 0; i < kEntries; ++i)
      text += nameOf(i) + "\t1\tAsset\tcard_img\tfirst_load,card_" + std::to_string(i % 100) + "\t123456\t" +
              CRC32::GetHashString(nameOf(i)) + "\t" + std::to_string(i / 2) + "\n";
    return text + "[EOF]\n";
  }();
  return text;
}

void parseCatalogue(benchmark::State& state) {
  for (auto _ : state) {
    Pack pack;
    pack.merge(*Catalogue(text()).read(false));
    benchmark::DoNotOptimize(pack.dataList.size());
  }
}
BENCHMARK(parseCatalogue)->Unit(benchmark::kMillisecond);

void lookUpAll(benchmark::State& state) {
  Pack pack;
  // Merged before the timed loop, so that only the finds count.
  pack.merge(*Catalogue(text()).read(false));
  std::vector<std::string> names;
  for (int i = 0; i < kEntries; ++i) names.push_back(nameOf(i));
  for (auto _ : state)
    for (auto& name : names) benchmark::DoNotOptimize(pack.find(name));
}
BENCHMARK(lookUpAll)->Unit(benchmark::kMillisecond);

const std::string kBytes(16 << 20, 'x');

void crcOfBytes(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(CRC32::GetHashUint(kBytes));
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(kBytes.size()));
}
BENCHMARK(crcOfBytes);

void crcOfFile(benchmark::State& state) {
  auto file = std::filesystem::temp_directory_path() / "assets_bench";
  FILE* out = std::fopen(file.c_str(), "w");
  std::fwrite(kBytes.data(), 1, kBytes.size(), out);
  // Closing flushes the bytes; the hash opens the file by its path and has to find all of them.
  std::fclose(out);
  for (auto _ : state) benchmark::DoNotOptimize(CRC32::ComputeFileHash(file));
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(kBytes.size()));
  std::filesystem::remove(file);
}
BENCHMARK(crcOfFile);

void crcOfZlib(benchmark::State& state) {
  for (auto _ : state)
    benchmark::DoNotOptimize(crc32_z(0, reinterpret_cast<const Bytef*>(kBytes.data()), kBytes.size()));
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(kBytes.size()));
}
BENCHMARK(crcOfZlib);

}  // namespace
}  // namespace QRVFW::Ab

// Keeps each picture below a folder in the form that the game reads quickly, beside its PNG file:
//   pack_pictures BUILT_CONTENT/art
// Leaves alone what hasn't changed, and removes what has lost its picture.

#include <cstdio>
#include <thread>

#include "platform/files/files.h"
#include "platform/render/bitmap.h"
#include "platform/render/texture_pixels.h"

namespace fs = std::filesystem;
using platform::TexturePixels;

namespace {

bool pack(const fs::path& png) {
  fs::path packed = fs::path(png).replace_extension(TexturePixels::kExtension);
  // Goes by the file times alone, and equal ones count as fresh. Nothing to do is a success.
  if (fs::exists(packed) && fs::last_write_time(packed) >= fs::last_write_time(png)) return true;
  auto bitmap = platform::Bitmap::read(png);
  // One bad picture makes the run fail in the end, but doesn't stop the others.
  if (!bitmap) return false;
  auto error =
      platform::Files::write(packed, TexturePixels::of(*bitmap).pack(), platform::Files::Readers::Everyone);
  if (error) std::fprintf(stderr, "%s: %s\n", packed.c_str(), error.message().c_str());
  return !error;
}

}  // namespace

int main(int count, char** words) {
  if (count != 2) {
    std::fprintf(stderr, "usage: pack_pictures FOLDER\n");
    return 2;
  }
  std::vector<fs::path> pictures, left;
  for (auto& entry : fs::recursive_directory_iterator(words[1])) {
    const fs::path& file = entry.path();
    if (file.extension() == ".png") pictures.push_back(file);
    if (file.extension() == TexturePixels::kExtension &&
        !fs::exists(fs::path(file).replace_extension(".png")))
      left.push_back(file);
  }
  // Waits until the walk is over, so that the iterator doesn't lose files under its feet.
  for (auto& file : left) fs::remove(file);

  // Shared by all workers: `next++` gives each index to exactly one of them, so the list, which no
  // longer changes, needs no lock.
  std::atomic<std::size_t> next = 0;
  std::atomic<bool> failed = false;
  std::vector<std::jthread> workers;
  // The number of cores may be reported as 0; one worker is started even then.
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
    workers.emplace_back([&] {
      for (std::size_t at; (at = next++) < pictures.size();)
        if (!pack(pictures[at])) failed = true;
    });
  // Destroying the threads joins them, which must happen before `failed` is read.
  workers.clear();
  return failed;
}

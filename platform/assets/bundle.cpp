/*
 * Opens bundles, lets other code find their assets by name, and lets go of pictures out of use.
 * open() and openLater() both end in read(), which checks the bytes, makes an Asset for each item
 * and enters the bundle in the list of open ones; close() takes it out. Templates, sprites and
 * animator controllers search that list through their elsewhere hooks. AssetRequest decodes
 * pictures in the background and posts the pixels back, and a step at the end of the frame
 * releases those that have rested.
 */
#include "platform/assets/bundle.h"

#include <malloc.h>
#include <zlib.h>

#include "platform/animation/controller.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/files/background.h"
#include "platform/files/files.h"
#include "platform/render/texture.h"
#include "platform/render/texture_pixels.h"
#include "platform/templates/templates.h"
#include "platform/ui/sprite.h"

namespace platform {
namespace {

// The open bundles in the order of opening.
std::vector<const Bundle*>& openBundles() {
  // The pointers own nothing: read() enters a bundle and its destructor removes it through
  // close(). The vector is never deleted, as a bundle held by some static may close very late.
  static std::vector<const Bundle*>& bundles = *new std::vector<const Bundle*>;
  return bundles;
}

// The bundle opened last wins. The first asset that fits ends the search, even if it turns out
// damaged and gives null.
template <class T>
Asset::Pointer<T> findOpen(std::string_view name) {
  for (std::size_t i = openBundles().size(); i-- > 0;)
    for (std::string_view extension : AssetType<T>::kExtensions)
      if (auto asset = openBundles()[i]->find(name, extension)) return asset->template as<T>();
  return {};
}

const bool kAnswers = [] {
  Templates::elsewhere = findOpen<Node>;
  Sprite::elsewhere = findOpen<Sprite>;
  AnimatorController::elsewhere = findOpen<const AnimatorController>;
  return true;
}();

}  // namespace

std::shared_ptr<Bundle> Bundle::open(const std::string& file, std::optional<std::uint32_t> crc) {
  std::error_code error;
  auto bytes = Files::read(file, &error);
  std::string name = std::filesystem::path(file).filename();
  if (bytes) return read(std::move(*bytes), name, crc);
  Log::error("The bundle " + name + " can't be read: " + error.message());
  return {};
}

std::shared_ptr<Bundle> Bundle::read(std::string bytes, const std::string& name,
                                     std::optional<std::uint32_t> crc) {
  std::shared_ptr<const BundleFile> file;
  // A wrong checksum leaves the file null, just like an unreadable list, and gets the same log
  // line. The sum has to be taken before the bytes are moved away.
  if (!crc || *crc == crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()))
    file = BundleFile::read(std::move(bytes));
  if (!file) return Log::error("The bundle " + name + " is damaged"), nullptr;
  auto bundle = std::make_shared<Bundle>();
  // The assets must keep the order of the items, because find() uses an item's index for both.
  // Each asset shares the file, since its bytes are a view into it.
  for (auto& item : file->items())
    bundle->assets_.push_back(std::make_shared<Asset>(item.name, file, item.bytes));
  bundle->file_ = std::move(file);
  openBundles().push_back(bundle.get());
  return bundle;
}

std::shared_ptr<const Bundle::Opening> Bundle::openLater(const std::string& file,
                                                         std::optional<std::uint32_t> crc) {
  auto opening = std::make_shared<Opening>();
  std::string name = std::filesystem::path(file).filename();
  // A strong pointer here would keep the opening alive after its caller dropped it, and open a
  // bundle for nobody.
  Files::readLater(file, Callback<std::optional<std::string>&>::always(
                             [asked = std::weak_ptr(opening), name, crc](std::optional<std::string>& bytes) {
                               auto opening = asked.lock();
                               if (!opening) return;
                               opening->done = true;
                               if (bytes)
                                 opening->bundle = read(std::move(*bytes), name, crc);
                               else
                                 Log::error("The bundle " + name + " can't be read");
                             }));
  return opening;
}

// Leaves the list first, so no search by name meets a half-closed bundle. Closing again, as the
// destructor does after an explicit close, finds nothing left to do.
void Bundle::close(bool withAssets) {
  std::erase(openBundles(), this);
  for (auto& asset : std::exchange(assets_, {}))
    if (withAssets)
      asset->forget();
    else
      retire(std::move(asset));
  file_ = nullptr;
}

std::shared_ptr<Asset> Bundle::find(std::string_view name, std::string_view extension) const {
  auto* item = file_ ? file_->find(name, extension) : nullptr;
  // The item lies in the file's own array, so its distance from the start is the index: the third
  // item gives assets_[2].
  return item ? assets_[item - file_->items().data()] : nullptr;
}

// ---------------------------------------------------------------- in the background

AssetRequest::AssetRequest(std::vector<std::shared_ptr<Asset>> assets)
    : assets_(std::move(assets)), waiting_(std::make_shared<int>(0)) {
  // Null entries are dropped, so allAssets() can be shorter than the list that came in.
  std::erase(assets_, nullptr);
  for (auto& asset : assets_) {
    // Everything but undecoded pictures is skipped and gets read when as() first asks for it.
    if (asset->bytes().empty() || !asset->isA<Texture>() || asset->hasRead<Texture>()) continue;
    ++*waiting_;
    // The asset is held weakly, so a job doesn't prolong its life. The counter is shared, so the
    // answer can still count down when the request has gone.
    struct Answer {
      std::weak_ptr<Asset> asset;
      std::shared_ptr<int> waiting;
    };
    // Holding the file keeps the bytes valid even if the asset and its bundle go while the job
    // runs.
    Background::files().run([work = Outside::Work(), held = asset->file(), bytes = asset->bytes(),
                             name = asset->name(), answer = Answer{asset, waiting_}]() mutable {
      auto pixels = TexturePixels::read(bytes, name);
      Outside::post([answer = std::move(answer), pixels = std::move(pixels)]() mutable {
        --*answer.waiting;
        auto asset = answer.asset.lock();
        // If as() read the picture in the meantime, that texture stays, so that there aren't two.
        // A failed decoding is kept as null, which counts as read.
        if (asset && !asset->hasRead<Texture>())
          asset->keep(pixels ? Texture::make(std::move(*pixels)) : nullptr);
      });
    });
  }
}

// What needs no decoding counts as done: four assets with one new picture begin at 0.75.
float AssetRequest::progress() const {
  return assets_.empty() ? 1 : 1 - static_cast<float>(*waiting_) / static_cast<float>(assets_.size());
}

// ---------------------------------------------------------------- unused ones

// Bundles stay open for long, the pictures of a screen that has gone don't. A player who comes back soon
// doesn't wait for them.
static const LoopStep kRelease(Phase::FrameEnd, 201, [] {
  constexpr double kPause = 5, kWhile = 10;  // seconds
  static double last = 0;
  // The absolute difference also covers a clock that starts over: with last at 100 and the time at
  // 0, the next pass comes at once instead of at 105.
  if (std::abs(Clock::unscaledTime() - last) < kPause) return;
  last = Clock::unscaledTime();
  for (const Bundle* bundle : openBundles())
    for (auto& asset : bundle->all()) asset->releaseUnused(kWhile);
});

// A count rather than a flag, so after several calls it is released only when the last one has
// been answered.
static int releasing = 0;

void UnusedAssets::release() {
  ++releasing;
  Outside::post([] {
    --releasing;
    Sprite::releaseUnused();
    malloc_trim(0);  // may take a frame; most calls come between two screens
  });
}

bool UnusedAssets::isReleased() { return releasing == 0; }

}  // namespace platform

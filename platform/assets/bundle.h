#pragma once

#include <cstdint>
#include <optional>

#include "platform/assets/asset.h"

namespace platform {

class AssetRequest;

// Assets in one file, as a server offers them. While a bundle is open, templates and components find what it
// holds by name, as if it lay in the content folder: so bundles may refer to one another, opened in any order
// before the asset is read.
class Bundle {
 public:
  // None, with a log line, when it is missing, damaged, or hasn't the CRC-32 that was expected.
  static std::shared_ptr<Bundle> open(const std::string& file, std::optional<std::uint32_t> crc = {});
  static std::shared_ptr<Bundle> read(std::string bytes, const std::string& name,
                                      std::optional<std::uint32_t> crc = {});
  // Reads the file in the background. Ask once a frame whether it is done; forgetting it cancels.
  struct Opening {
    bool done = false;
    std::shared_ptr<Bundle> bundle;  // none when that failed
  };
  static std::shared_ptr<const Opening> openLater(const std::string& file,
                                                  std::optional<std::uint32_t> crc = {});

  Bundle() = default;
  Bundle(const Bundle&) = delete;
  ~Bundle() { close(false); }
  // Holds nothing from here on. What was taken stays with whoever holds it, unless it goes with the bundle:
  // then its templates end, too.
  void close(bool withAssets);

  // By the whole name, the last part of its path, or that without its extension; without case.
  template <class T>
  Asset::Pointer<T> load(std::string_view name) const {
    for (std::string_view extension : AssetType<T>::kExtensions)
      if (auto asset = find(name, extension)) return asset->template as<T>();
    return {};
  }
  template <class T>
  std::vector<Asset::Pointer<T>> loadAll() const {
    std::vector<Asset::Pointer<T>> all;
    for (auto& asset : assets_)
      if (auto one = asset->template as<T>()) all.push_back(std::move(one));
    return all;
  }
  std::shared_ptr<Asset> find(std::string_view name, std::string_view extension = {}) const;
  const std::vector<std::shared_ptr<Asset>>& all() const { return assets_; }

 private:
  std::shared_ptr<const BundleFile> file_;
  std::vector<std::shared_ptr<Asset>> assets_;
};

// Makes assets ready without holding up the frame: pictures are decoded in the background. Ask once a frame
// whether it is done; it ends with this object.
class AssetRequest {
 public:
  explicit AssetRequest(std::vector<std::shared_ptr<Asset>> assets);
  bool isDone() const { return *waiting_ == 0; }
  float progress() const;
  // None until it is done, and when there was none.
  std::shared_ptr<Asset> asset() const { return isDone() && !assets_.empty() ? assets_.front() : nullptr; }
  std::vector<std::shared_ptr<Asset>> allAssets() const { return isDone() ? assets_ : decltype(assets_)(); }

 private:
  std::vector<std::shared_ptr<Asset>> assets_;
  std::shared_ptr<int> waiting_;
};

// Lets go of the textures that nobody uses any more, once this frame's removed objects have gone, and gives
// free memory back to the device.
class UnusedAssets {
 public:
  static void release();
  static bool isReleased();
};

}  // namespace platform

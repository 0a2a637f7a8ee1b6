#pragma once

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "platform/core/node.h"

namespace platform {

class Sprite;
class Texture;
class BundleFile;
struct AnimatorController;

// How a type is read from content:
//   kExtensions  what the names of such files in bundles end with
//   builtIn      by a name of the content folder; none when there is none
//   read         from a file in a bundle; null, with a log line, when it is damaged
template <class T>
struct AssetType;

// One named thing of the content: a picture, a template, a text. Whoever uses it needn't know whether the
// game brings it along or a bundle holds it:
//   image->setTexture(asset->as<Texture>());
//   auto dancer = Node::copy(asset->as<Node>(), stage);
class Asset {
 public:
  // Pictures and the like live for as long as somebody holds them. A template lives with its asset.
  template <class T>
  using Pointer = std::conditional_t<std::is_same_v<T, Node>, Ref<Node>, std::shared_ptr<T>>;

  // Something that the game brings along, by the path by which content names it.
  static std::shared_ptr<Asset> builtIn(std::string path) { return std::make_shared<Asset>(std::move(path)); }

  explicit Asset(std::string name) : name_(std::move(name)) {}
  Asset(std::string name, std::shared_ptr<const BundleFile> file, std::string_view bytes)
      : name_(std::move(name)), file_(std::move(file)), bytes_(bytes) {}

  const std::string& name() const { return name_; }
  // As its file stands in the bundle; empty for what the game brings along.
  std::string_view bytes() const { return bytes_; }
  // Keeps them alive on any thread.
  const std::shared_ptr<const BundleFile>& file() const { return file_; }
  bool is(std::string_view extension) const;
  // Whether its name is one of that kind.
  template <class T>
  bool isA() const {
    return std::ranges::any_of(AssetType<T>::kExtensions, [this](auto extension) { return is(extension); });
  }

  // None when it is missing, damaged or something else. Read when it is asked for first.
  template <class T>
  Pointer<T> as() {
    if (!file_) return AssetType<T>::builtIn(name_);
    if (!isA<T>()) return {};
    auto [read, isNew] = read_.try_emplace(typeid(T));
    if (isNew) keep<T>(AssetType<T>::read(*this));
    auto value = std::static_pointer_cast<T>(read->second);
    if constexpr (std::is_same_v<T, Node>)
      return value.get();
    else
      return value;
  }
  // For those who read it, from when it can be named.
  template <class T>
  void keep(std::shared_ptr<T> value) {
    read_[typeid(T)] = std::const_pointer_cast<std::remove_const_t<T>>(std::move(value));
  }
  template <class T>
  bool hasRead() const {
    return read_.contains(typeid(T));
  }
  // Lets go of all that it gave. Its templates end with the frame.
  void forget();
  // Lets go of a picture that nobody holds and that has rested for so many seconds. Whoever asks for it gets
  // it again.
  void releaseUnused(double seconds);

 private:
  std::string name_;
  std::shared_ptr<const BundleFile> file_;  // null for what the game brings along
  std::string_view bytes_;
  std::map<std::type_index, std::shared_ptr<void>> read_;
};

// Timelines and sets of data are templates, too.
template <>
struct AssetType<Node> {
  static constexpr std::array<std::string_view, 3> kExtensions = {".prefab", ".playable", ".asset"};
  static Ref<Node> builtIn(const std::string& path);
  static std::shared_ptr<Node> read(Asset& asset);
};
template <>
struct AssetType<Texture> {
  static constexpr std::array<std::string_view, 2> kExtensions = {".png", ".tga"};
  static std::shared_ptr<Texture> builtIn(const std::string& name);
  static std::shared_ptr<Texture> read(Asset& asset);
};
template <>
struct AssetType<Sprite> {
  static constexpr std::array<std::string_view, 2> kExtensions = {".png", ".tga"};
  static std::shared_ptr<Sprite> builtIn(const std::string& name);
  static std::shared_ptr<Sprite> read(Asset& asset);
};
template <>
struct AssetType<const AnimatorController> {
  static constexpr std::array<std::string_view, 2> kExtensions = {".controller", ".overridecontroller"};
  static std::shared_ptr<const AnimatorController> builtIn(const std::string& path);
  static std::shared_ptr<const AnimatorController> read(Asset& asset);
};
// The bytes of any file.
template <>
struct AssetType<const std::string> {
  static constexpr std::array<std::string_view, 1> kExtensions = {""};
  static std::shared_ptr<const std::string> builtIn(const std::string& path);
  static std::shared_ptr<const std::string> read(Asset& asset);
};

}  // namespace platform

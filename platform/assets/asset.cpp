/*
 * Reads an asset as the type that is asked for, and lets go of what was read. For each type
 * builtIn() goes by name to what the game brings along, while read() makes the value from the
 * bytes in a bundle, and Asset::as() stores it in read_. A sprite is read through the texture of
 * the same asset, so both lie in read_ and are released together.
 */
#include "platform/assets/asset.h"

#include "platform/animation/controller.h"
#include "platform/assets/file/bundle_file.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/texture.h"
#include "platform/templates/templates.h"
#include "platform/ui/sprite.h"

namespace platform {

bool Asset::is(std::string_view extension) const {
  if (name_.size() < extension.size()) return false;
  // Only the name is lowered, so the extension has to be given in small letters: "HAT.PNG" ends
  // with ".png", but no name ends with ".PNG".
  return std::ranges::equal(std::string_view(name_).substr(name_.size() - extension.size()), extension,
                            [](unsigned char a, unsigned char b) { return std::tolower(a) == b; });
}

void Asset::forget() {
  // The map is emptied first, so whoever asks meanwhile reads the file anew instead of getting a
  // value on its way out.
  for (auto& [type, value] : std::exchange(read_, {})) retire(std::move(value));
}

void Asset::releaseUnused(double seconds) {
  auto picture = read_.find(typeid(Texture)), sprite = read_.find(typeid(Sprite));
  // A null picture is one that couldn't be read. It stays, so that it isn't tried again.
  if (picture == read_.end() || !picture->second) return;
  bool isSprite = sprite != read_.end();
  // The map holds one reference to the texture and the stored sprite another. So a count of 2 with
  // a sprite, or 1 without, means that nobody else holds the texture; the sprite itself may have
  // no holder but the map either.
  bool isHeld = picture->second.use_count() > 1 + isSprite || (isSprite && sprite->second.use_count() > 1);
  if (isHeld || std::static_pointer_cast<Texture>(picture->second)->rested() < seconds) return;
  // A sprite left behind would keep the old texture while as<Texture>() read a second one.
  if (isSprite) read_.erase(sprite);
  read_.erase(picture);
}

// ---------------------------------------------------------------- templates

Ref<Node> AssetType<Node>::builtIn(const std::string& path) {
  return Templates::exists(path) ? Templates::get(path) : Ref<Node>();
}

std::shared_ptr<Node> AssetType<Node>::read(Asset& asset) {
  std::shared_ptr<Node> made;
  // Kept from inside the callback, before the reading is over, so a template that names itself
  // finds this root instead of being read once more.
  Templates::read(asset.name(), asset.bytes(),
                  [&](std::shared_ptr<Node> root) { asset.keep(made = std::move(root)); });
  return made;
}

// ---------------------------------------------------------------- pictures

std::shared_ptr<Texture> AssetType<Texture>::builtIn(const std::string& name) {
  std::shared_ptr<Texture> texture;
  if (Sprite::exists(name) && !fromText(texture, name)) return {};  // only a part of one
  return texture;
}

std::shared_ptr<Texture> AssetType<Texture>::read(Asset& asset) {
  return Texture::read(asset.bytes(), asset.file(), asset.name());
}

std::shared_ptr<Sprite> AssetType<Sprite>::builtIn(const std::string& name) {
  return Sprite::exists(name) ? Sprite::get(name) : nullptr;
}

std::shared_ptr<Sprite> AssetType<Sprite>::read(Asset& asset) {
  // Asked for through as(), so sprite and texture users share one picture. This adds to read_
  // while as<Sprite>() has an iterator in it, which a std::map allows.
  auto texture = asset.as<Texture>();
  return texture ? Sprite::of(std::move(texture), asset.name()) : nullptr;
}

// ---------------------------------------------------------------- others

std::shared_ptr<const AnimatorController> AssetType<const AnimatorController>::builtIn(
    const std::string& path) {
  return AnimatorController::get(path);
}

std::shared_ptr<const AnimatorController> AssetType<const AnimatorController>::read(Asset& asset) {
  return AnimatorController::read(asset.name(), asset.bytes());
}

std::shared_ptr<const std::string> AssetType<const std::string>::builtIn(const std::string& path) {
  if (!Files::isSafeName(path)) return {};
  auto bytes = Files::read(Folders::content() / path);
  return bytes ? std::make_shared<const std::string>(std::move(*bytes)) : nullptr;
}

std::shared_ptr<const std::string> AssetType<const std::string>::read(Asset& asset) {
  // A copy, so the text doesn't depend on the bundle's bytes.
  return std::make_shared<const std::string>(asset.bytes());
}

}  // namespace platform

/*
 * Finds sprites by name and loads and drops their textures on demand. The content folder's list is
 * read without any pixels; texture() loads a sprite's file when it is needed. Sprites from one
 * file share its texture through a weak pointer, so it goes with its last holder. A loop step
 * drops textures that have rested, and texture() loads them again. An empty file_ marks a sprite
 * that was given its texture directly.
 */
#include "platform/ui/sprite.h"

#include <pugixml.hpp>

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/files/folders.h"
#include "platform/render/bitmap.h"
#include "platform/render/texture.h"

namespace platform {
namespace {

// All sprites of the content folder, read from its list when the first one is asked for.
struct List {
  std::filesystem::path folder;
  std::map<std::string, std::shared_ptr<Sprite>, std::less<>> sprites;  // those without a picture are missing
  std::map<std::string, std::weak_ptr<Texture>> textures;               // by file
};

// Pale stripes, so that a screen stays usable without the picture.
std::shared_ptr<Texture> stripes() {
  static std::weak_ptr<Texture> kept;
  auto texture = kept.lock();
  if (texture) return texture;
  Bitmap bitmap(64, 64, {0.87f, 0.89f, 0.95f, 1});
  for (int y = 0; y < 64; ++y)
    for (int x = 0; x < 64; ++x)
      if ((x + y) % 32 < 16) std::fill_n(bitmap.at(x, y), 3, std::uint8_t{244});
  kept = texture = Texture::make(bitmap);
  return texture;
}

}  // namespace

// Fills the sprites' own parts.
struct SpriteReader {
  // Gives the list as it stands, so that releaseUnused doesn't read the content folder.
  static List& known() {
    static List list;
    return list;
  }
  static List& list() {
    List& list = known();
    if (list.folder != Folders::content()) {
      // The folder is noted before reading, so a list that fails to load isn't tried again until
      // the folder changes.
      list = {Folders::content()};
      read(list);
    }
    return list;
  }

  static void read(List& list) {
    std::filesystem::path file = list.folder / "art/sprites.xml";
    pugi::xml_document document;
    if (auto result = document.load_file(file.c_str()); !result)
      return Log::error("no list of sprites in " + file.string() + ": " + result.description());
    for (pugi::xml_node picture : document.first_child().children("picture"))
      for (pugi::xml_node element : picture.children("sprite")) {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = element.attribute("name").value();
        sprite->file_ = picture.attribute("file").value();
        auto take = [&](const char* name, auto& value) {
          if (auto given = element.attribute(name); given && !fromText(value, given.value()))
            Log::error("the sprite " + sprite->name + " has a strange " + name);
        };
        take("rect", sprite->rect), take("border", sprite->border), take("margin", sprite->margin);
        take("pivot", sprite->pivot), take("scale", sprite->scale);
        list.sprites[sprite->name] = sprite;
      }
  }

  static std::shared_ptr<Texture> load(const std::string& file) {
    auto& known = list().textures[file];
    auto texture = known.lock();
    // A failed read leaves the entry empty: this sprite keeps the stripes, and the next load of
    // the file tries again.
    if (!texture) known = texture = Texture::read((Folders::content() / "art" / file).string());
    return texture ? texture : stripes();
  }
};

std::shared_ptr<Sprite> Sprite::get(std::string_view name) {
  auto& sprites = SpriteReader::list().sprites;
  auto found = sprites.find(name);
  if (found != sprites.end() && !found->second->file_.empty()) return found->second;
  // Asked before an earlier striped sprite is returned, so that a bundle which can answer later is
  // preferred to it.
  if (elsewhere)
    if (auto other = elsewhere(name)) return other;
  if (found != sprites.end()) return found->second;
  Log::error("no sprite " + std::string(name));
  // Kept in the list, so the next request finds it and logs nothing.
  return sprites[std::string(name)] = of(stripes(), std::string(name));
}

bool Sprite::exists(std::string_view name) {
  auto& sprites = SpriteReader::list().sprites;
  auto found = sprites.find(name);
  return found != sprites.end() && !found->second->file_.empty();
}

std::shared_ptr<Sprite> Sprite::of(std::shared_ptr<Texture> texture, std::string name) {
  auto sprite = std::make_shared<Sprite>();
  sprite->name = std::move(name);
  if (texture)
    sprite->rect = {0, 0, static_cast<float>(texture->width()), static_cast<float>(texture->height())};
  sprite->texture_ = std::move(texture);
  return sprite;
}

// Most go when the screen does that showed them; this finds the rest.
static const LoopStep kRelease(Phase::FrameEnd, 200, [] {
  constexpr double kPause = 5;  // seconds
  static double last = 0;
  // abs ends the wait when the clock has gone back: from 100 to 0, the plain difference of -100
  // would hold off releases until 105.
  if (std::abs(Clock::unscaledTime() - last) < kPause) return;
  last = Clock::unscaledTime();
  Sprite::releaseUnused();
});

// A player who comes back soon doesn't wait for the pictures.
void Sprite::releaseUnused() {
  constexpr double kWhile = 10;  // seconds
  for (auto& [name, sprite] : SpriteReader::known().sprites) {
    double rested = std::abs(Clock::unscaledTime() - sprite->drawnAt_);
    // A count of 1 means that only the list holds the sprite, so its texture goes at once; a held
    // one goes after 10 seconds without use. Sprites without a file are left alone, as nothing
    // could load their texture again.
    if (!sprite->file_.empty() && (sprite.use_count() == 1 || rested > kWhile)) sprite->texture_ = nullptr;
  }
}

// Each call counts as use. The reference is to the member that releaseUnused clears, so copy the
// pointer to keep the texture.
const std::shared_ptr<Texture>& Sprite::texture() const {
  drawnAt_ = Clock::unscaledTime();
  if (!texture_ && !file_.empty()) texture_ = SpriteReader::load(file_);
  return texture_;
}

Box Sprite::shapeUv() const {
  return uvOf({rect.x + margin.x, rect.y + margin.y, rect.width - margin.x - margin.z,
               rect.height - margin.y - margin.w});
}

Box Sprite::uvOf(const Box& part) const {
  if (!texture()) return {0, 0, 1, 1};
  Vec2 size(texture_->width(), texture_->height());
  // In a texture 256 wide, a part at 64 with width 128 gets 0.25 and 0.5.
  return {part.x / size.x, part.y / size.y, part.width / size.x, part.height / size.y};
}

bool fromText(std::shared_ptr<Sprite>& sprite, std::string_view name) {
  sprite = name.empty() ? nullptr : Sprite::get(name);
  return true;
}

bool fromText(std::shared_ptr<Texture>& texture, std::string_view name) {
  if (name.empty()) return texture = nullptr, true;
  auto sprite = Sprite::get(name);
  texture = sprite->texture();
  // False for a sprite that covers only a part of its texture, though `texture` is already set by
  // then.
  return sprite->uv() == Box{0, 0, 1, 1};
}

}  // namespace platform

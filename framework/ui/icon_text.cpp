/*
 * Keeps small pictures on the places that a text leaves for them. Show lets the text be written,
 * matches the list of pictures to the new names and asks for new vertices; meshBuilt then finds
 * each place among the text's quads and lays its picture there. The two subclasses make the
 * pictures, tell their proportions and finish them once placed, with hooks of TextManager. The
 * entries of the list and the places in the text match by order alone.
 */
#include "framework/ui/icon_text.h"

#include "framework/ui/text_effects.h"
#include "framework/ui/text_manager.h"
#include "platform/core/rect.h"
#include "platform/render/texture.h"
#include "platform/text/utf16.h"

KNOWN(QRVFW::uGUI::TextWithIcon)
KNOWN(QRVFW::uGUI::TextWithRawImage)

namespace QRVFW::uGUI {
namespace {

using platform::Graphic;
using platform::Image;
using platform::Node;
using platform::RawImage;
using platform::Ref;
using platform::Vec2;

// Plain ASCII, so its size is the number of its bytes and also of its UTF-16 units; meshBuilt
// relies on both.
constexpr std::string_view kPlace = "[+]";

template <class T>
Ref<T> addChild(Node& text, std::string_view name) {
  auto node = Node::create(std::string(name), &text);
  node->setLayer(text.layer());
  node->add<platform::Rect>();
  auto graphic = node->add<T>();
  graphic->setTouchable(false);
  // It stays off until meshBuilt has found its place and knows its proportion.
  graphic->setEnabled(false);
  return graphic;
}

}  // namespace

void TextWithPictures::setText(std::string text) {
  if (text == this->text()) return;
  Text::setText(std::move(text));
  // Text written outside Show has lost its link to the pictures, so they go. AddTexts calls the
  // base class and so keeps them.
  if (!showing_) Clear();
}

void TextWithPictures::AddTexts(const std::string& texts) { Text::setText(text() + texts); }

void TextWithPictures::Clear() {
  for (Picture& picture : std::exchange(pictures_, {}))
    if (picture.graphic) picture.graphic->node().remove();
}

std::vector<std::string> TextWithPictures::pictureNames() const {
  std::vector<std::string> names;
  for (const Picture& picture : pictures_) names.push_back(picture.name);
  return names;
}

void TextWithPictures::Show(const std::vector<std::string>& names, const std::function<void()>& write) {
  showing_ = true;
  write();
  showing_ = false;
  // Those that stay are kept, so that a number that counts up next to an icon costs nothing.
  std::size_t same = 0;
  while (same < names.size() && same < pictures_.size() && pictures_[same].name == names[same]) ++same;
  if (same == names.size() && same == pictures_.size()) return;
  for (std::size_t i = same; i < pictures_.size(); ++i)
    if (pictures_[i].graphic) pictures_[i].graphic->node().remove();
  // With a, x shown and a, b, c wanted, a stays, x goes, and b and c are made.
  pictures_.resize(same);
  for (std::size_t i = same; i < names.size(); ++i) pictures_.push_back({names[i], createPicture(names[i])});
  markVertices();
}

void TextWithPictures::SetIconScale(float scale) {
  if (iconScale_ == scale) return;
  iconScale_ = scale;
  markVertices();
}

void TextWithPictures::meshBuilt(const platform::Mesh& mesh) {
  waits_ = false;
  if (pictures_.empty()) return;
  // Six vertices for each UTF-16 unit. Shadows put their copies before the text itself.
  std::size_t units = platform::utf16Length(text()) * 6;
  // With fewer vertices than that, quads can't be matched to characters, so the pictures stay as
  // they are.
  if (units > mesh.vertices.size()) return;
  const platform::Vertex* quads = mesh.vertices.data() + mesh.vertices.size() - units;

  std::size_t at = 0, counted = 0, unit = 0;
  for (const Picture& picture : pictures_) {
    at = text().find(kPlace, at);
    if (at == std::string::npos) return;
    // Text is searched in bytes, but quads go by UTF-16 units. In "灯[+]" the place begins at byte
    // 3 but at unit 1, so its vertices are 6 to 23. Counting resumes at the start of this place,
    // so the next round includes its three units.
    unit += platform::utf16Length(std::string_view(text()).substr(counted, at - counted));
    counted = at;
    at += kPlace.size();
    Vec2 centre(0);
    float width = 0;
    for (std::size_t i = unit * 6; i < (unit + kPlace.size()) * 6; ++i) centre += Vec2(quads[i].place);
    for (std::size_t i = 0; i < kPlace.size(); ++i)
      width += glm::distance(quads[(unit + i) * 6].place, quads[(unit + i) * 6 + 1].place);
    if (picture.graphic) place(*picture.graphic, centre / (6.f * kPlace.size()), width);
  }
}

void TextWithPictures::place(Graphic& picture, Vec2 centre, float width) {
  float height = proportion(picture);
  // There is room but no picture yet, so hasNews has something to look out for.
  waits_ |= width > 0 && height <= 0;
  picture.setEnabled(width > 0 && height > 0);
  if (!picture.enabled()) return;
  auto squeezed = component<TextFitWidth>();
  // A squeezed text narrows its pictures but not their height: 30 wide at ratio 0.5 is 60 in full,
  // so a square picture becomes 30 wide and 60 high.
  float full = width / (squeezed && squeezed->isActive() ? squeezed->Ratio() : 1);
  platform::Box box = node().rect()->box();
  // Turns a point in the text's box into an offset from the middle of that box.
  picture.node().rect()->setAnchoredPosition(centre - Vec2(box.x, box.y) - box.size() / 2.f);
  picture.node().rect()->setSizeDelta(Vec2(width, full * height) * iconScale_);
  picture.markVertices();
  placed(picture);
}

bool TextWithPictures::hasNews() const {
  return waits_ && std::ranges::any_of(pictures_, [this](const Picture& picture) {
           return picture.graphic && !picture.graphic->enabled() && proportion(*picture.graphic) > 0;
         });
}

// ---------------------------------------------------------------- icons

Ref<Graphic> TextWithIcon::createPicture(const std::string& name) {
  const Icon* icon = TextManager::FindIcon(name);
  // An unknown name still gets an entry without a graphic, so later pictures keep their places.
  if (!icon) return {};
  auto image = addChild<Image>(node(), name);
  image->node().setLocalScale({icon->scale, icon->scale, 1});
  image->setSprite(icon->sprite);
  image->setColor(icon->color);
  image->setMaterial(icon->material);
  if (auto& created = TextManager::hooks().onCreateImage) created(*this, *image, *icon);
  return image;
}

float TextWithIcon::proportion(const Graphic& picture) const {
  // The cast holds because createPicture makes nothing but Image here.
  auto& sprite = static_cast<const Image&>(picture).sprite();
  return sprite && sprite->size().x > 0 ? sprite->size().y / sprite->size().x : 0;
}

void TextWithIcon::placed(Graphic& picture) {
  if (auto& update = TextManager::hooks().onUpdateImage) update(*this, static_cast<Image&>(picture));
}

// ---------------------------------------------------------------- pictures by name

void TextWithRawImage::SetUvRect(platform::Box rect) {
  uvRect_ = rect;
  // Pictures get the new part in placed, after the vertices are built again.
  markVertices();
}

void TextWithRawImage::SetMat(std::shared_ptr<platform::Material> material) {
  mat_ = std::move(material);
  markVertices();
}

void TextWithRawImage::update() {
  // A texture may be set long after the text was laid out, and nothing announces it, so this looks
  // in each update.
  if (hasNews()) markVertices();
}

Ref<Graphic> TextWithRawImage::createPicture(const std::string& name) {
  if (name.empty()) return {};
  auto image = addChild<RawImage>(node(), name);
  if (auto& created = TextManager::hooks().onCreateRawImage) created(*this, *image, name);
  return image;
}

float TextWithRawImage::proportion(const Graphic& picture) const {
  auto& texture = static_cast<const RawImage&>(picture).picture();
  if (!texture || uvRect_.width <= 0) return 0;
  // Half the width of a texture of 200 by 100 is a square, so this gives 1.
  return static_cast<float>(texture->height()) * uvRect_.height /
         (static_cast<float>(texture->width()) * uvRect_.width);
}

void TextWithRawImage::placed(Graphic& picture) {
  static_cast<RawImage&>(picture).setUvRect(uvRect_);
  picture.setMaterial(mat_);
  if (auto& update = TextManager::hooks().onUpdateRawImage) update(*this, static_cast<RawImage&>(picture));
}

}  // namespace QRVFW::uGUI

/*
 * Keeps the layers of a flat background opaque and fades them against an older background. awake()
 * collects the graphics, and after LoadData() each update() writes an opacity of 1 to their
 * materials, so a value that something else leaves there doesn't last. Fades go through the
 * graphic's colour instead, so the two don't undo each other.
 */
#include "game/chara/drawn/load_jpeg.h"

#include "game/chara/drawn/flat_picture.h"
#include "game/chara/drawn/model_opacity.h"

KNOWN(LoadJpeg)
KNOWN(LoadJpegParam)

using platform::Node;
using platform::Ref;
using platform::Vec3;

static void makeOpaque(const std::vector<Ref<platform::Graphic>>& layers) {
  for (auto& layer : layers)
    if (layer && layer->material()) layer->material()->set(kModelOpacity, 1.0f);
}

void LoadJpeg::awake() { m_rens = node().componentsBelow<platform::Graphic>(true); }

void LoadJpeg::start() {
  if (m_debugLoad) LoadData();
}

void LoadJpeg::LoadData() {
  m_param = component<LoadJpegParam>();
  m_bgTextures.assign(node().children().begin(), node().children().end());
  makeOpaque(node().componentsBelow<platform::Graphic>(true));
  m_inited = true;
}

void LoadJpeg::update() {
  if (m_inited) makeOpaque(m_rens);
}

void LoadJpeg::SetOpacity(float val) {
  m_opacity = std::clamp(val, 0.0f, 1.0f);
  // If awake() found no layers, those added since are picked up here.
  if (m_rens.empty()) m_rens = node().componentsBelow<platform::Graphic>(true);
  for (auto& layer : m_rens)
    if (layer) layer->setColor({1, 1, 1, m_opacity});
}

void LoadJpeg::CrossFade(float val) {
  if (!m_old) return;
  // m_crossFade decides whether the fade still runs, while `val` only sets the opacities: 0.3
  // gives this one 0.3 and the older one 0.7.
  bool isUnderWay = m_crossFade < 1;
  node().setLocalScale(isUnderWay ? Vec3(1, 1, 0.1f) : Vec3(1));
  if (isUnderWay) m_old->setActive(true);
  SetOpacity(val);
  if (auto old = m_old->component<LoadJpeg>()) old->SetOpacity(1 - val);
  if (!isUnderWay) m_old->setActive(false);
}

Ref<Node> makeStillLayer(const Ref<Node>& parent, const std::shared_ptr<platform::Texture>& picture,
                         platform::Vec2 size) {
  auto layer = Node::create("Quad", parent);
  auto shown = layer->add<FlatPicture>();
  shown->setTexture(picture);
  shown->setSize(size);
  return layer;
}

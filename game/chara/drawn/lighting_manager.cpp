/*
 * Finds the pictures of light for a model's materials and passes a place's light on to them.
 * Init() has to run first: it makes names from those of the materials and hands them to a loader,
 * without which SetColor() does nothing. SetColor() leaves the fetching to that loader, which
 * calls back into SetColorCore() for each lit material it finds, and IsInitialized() turns true
 * when the loader reports the end. Glasses, places for effects and the sun behind the character
 * don't depend on any of this.
 */
#include "game/chara/drawn/lighting_manager.h"

#include "framework/living/character.h"
#include "game/chara/drawn/lighting_param.h"
#include "game/chara/drawn/lighting_textures.h"
#include "game/chara/drawn/sun_cover.h"
#include "platform/ui/graphic.h"

KNOWN(CharaLightingManager)

using platform::Node;
using platform::Ref;
using platform::Vec2;
using platform::Vec3;

namespace {

bool isLit(const platform::Material* material) {
  return material && material->shader() == CharaLightingManager::SHADER_NAME;
}

void replace(std::string& text, std::string_view what, std::string_view with) {
  // The search goes on behind the inserted text, so a `with` that contains `what` can't keep the
  // loop going for ever.
  for (auto at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
}

}  // namespace

void CharaLightingManager::Init() {
  if (!mat)
    for (auto& part : node().componentsBelow<platform::Graphic>(true))
      if (isLit(part->material().get())) mat = part->material();
  // Without a material no loader is made, so IsInitialized() stays false and SetColor() returns at
  // once.
  if (!mat) return;
  if (!m_loader) {
    // The loader lights what lies below its own node, so from the parent it reaches the neighbours
    // of this model too.
    auto place = node().parent() ? node().parent() : Ref<Node>(&node());
    m_loader = place->component<VexaLive2DTextureLoader>();
    if (!m_loader) m_loader = place->add<VexaLive2DTextureLoader>();
    m_loader->m_mng = this;
  }
  m_loader->SetLoadEnd(false);
  nameTextures(mat.get(), 0, "body");
  nameTextures(mat2.get(), 1, "face");
  nameTextures(mat3.get(), 2, nullptr);
  // The loader works with copies: a name that changes later reaches it only with another Init().
  m_loader->m_left = m_left, m_loader->m_right = m_right, m_loader->m_back = m_back;
}

// A material without a name has no pictures of light; the shader finds the edges that the light meets by
// itself.
void CharaLightingManager::nameTextures(platform::Material* material, int slot, const char* part) {
  if (!isLit(material) || material->name.empty()) return;
  std::string name = material->name;
  replace(name, "live2d_", "");
  // Body and face end up with one name: "live2d_a1_body" and "live2d_a1_face" both become
  // "a1_mix", which gives "a1_mix_left", "a1_mix_right" and "a1_mix_back". With the override all
  // three are "a1_mix_left".
  if (part) replace(name, part, "mix");
  m_left[slot] = name + "_left";
  m_right[slot] = m_overrideLightingTexture ? m_left[slot] : name + "_right";
  m_back[slot] = m_overrideLightingTexture ? m_left[slot] : name + "_back";
}

bool CharaLightingManager::IsInitialized() const { return m_loader && m_loader->IsLoadEnd(); }

void CharaLightingManager::SetColor(const L2DLightingParam& param, bool debug) {
  if (!m_loader) return;
  // If the main material isn't lit, nothing is fetched, and the end is reported at once so that
  // whoever polls IsInitialized() isn't kept waiting.
  if (isLit(mat.get()))
    m_loader->DoIt("_Tex2", param, debug);
  else
    m_loader->SetLoadEnd(true);
}

bool CharaLightingManager::SetColorCore(platform::Material* material, const L2DLightingParam& param) {
  constexpr float kBlack = 0.001f, kEdge = 9;  // pixels of the picture that an edge's light is wide
  static constexpr Vec2 kFrom[] = {{-0.85f, 0.5f}, {0.85f, 0.5f}, {-0.3f, 0.95f}};
  auto shade = param.Ambient1();
  // Judged after scaling, so an m_ambientScale of 0 counts as black too; alpha has no say.
  if (!material || (shade.r < kBlack && shade.g < kBlack && shade.b < kBlack)) return false;
  material->set("_Ambient", shade);
  material->set("_Ambient2", param.Ambient2());
  material->set("_Ambient3", param.Ambient3());
  material->set("_Specular", param.specular);
  material->set("_Filter", param.filter);
  material->set("_ColorScale", param.scale);
  material->set("_ClampScale", param.clampScale);
  material->set("_Tex3", param.globalTex);
  material->set("_Tex4", param.grad);
  material->set("_Tex5", param.shadowGrad);
  material->set("_GradScale", param.gradScale);
  material->set("_GradScale2", param.shadowGradScale);
  material->set("_GlobalTexColor", param.gradationColor);
  material->set("_AnimationScale", param.animationScale);
  material->set("_Speed", param.speed);
  // Type 0 gives (-0.85, 0.5) * 9 = (-7.65, 4.5). A type outside 0 to 2 takes the nearest one: 5
  // counts as 2.
  material->set("_Light", kFrom[std::clamp(param.type, 0, 2)] * kEdge);
  return true;
}

void CharaLightingManager::ShowGlasses(bool show) {
  glasses_ = show;
  // Only alpha changes; red, green and blue stay as they are for the next time the glasses show.
  for (auto& part : m_glasses)
    if (auto graphic = part ? part->component<platform::Graphic>() : nullptr)
      graphic->setColor(graphic->color().withAlpha(show ? 1 : 0));
  if (auto figure = componentBelow<QRVFW::Living::Character>(true)) figure->showExtra(show);
}

// ---------------------------------------------------------------- where effects belong

Vec3 CharaLightingManager::GetHeadEffectPosition() const {
  if (m_head) return m_head->position();
  if (m_headPosition.y != 0) return node().toWorld({m_headPosition.x, m_headPosition.y, 0});
  return node().toWorld({0, 0.358f, 0});
}

Vec3 CharaLightingManager::GetBaseEffectPosition() const {
  if (m_bodyPosition.y != 0) return node().toWorld({m_bodyPosition.x, m_bodyPosition.y, 0});
  // The 7 units down are added after toWorld(), so the model's own scale and rotation don't alter
  // them.
  return node().toWorld(m_headPosition) + Vec3(0, -7, 0);
}

// ---------------------------------------------------------------- the sun

Ref<Node> CharaLightingManager::HasSun(const Ref<Node>& effect) {
  return effect ? effect->find("main_ctrl/SUN") : nullptr;
}

// One hit test serves all effects: a later sun takes the place of the one before.
void CharaLightingManager::SetSunEffect(const Ref<Node>& effect) {
  auto sun = HasSun(effect);
  if (!sun) return;
  auto test = component<VexaCubismHitTest>();
  if (!test) test = node().add<VexaCubismHitTest>();
  test->m_obj = sun;
}

void CharaLightingManager::DeleteSunEffect(const Ref<Node>& effect) {
  auto test = component<VexaCubismHitTest>();
  // Compared first, so that the end of an older effect doesn't take away the sun of a newer one.
  if (test && test->m_obj && test->m_obj == HasSun(effect)) test->m_obj = {};
}

void CharaLightingManager::destroy() {
  // The materials are shared and can outlive this component; they would go on holding the picture
  // of light.
  for (auto& material : {mat, mat2, mat3})
    if (material) material->set("_Tex2", std::shared_ptr<platform::Texture>());
}

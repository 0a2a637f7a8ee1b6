/*
 * Builds the stage from things at different depths and shifts and scales them against the camera,
 * so that near and far move apart. Backgrounds are prepared hidden, then shown one at a time with
 * a fade; people and effects are kept by name. Each is stored with its position at rest, and
 * lateUpdate() works out the shown place from that in every frame, so nothing adds up over time.
 * This node's own position serves as the camera's. The shown background also gives the people
 * their light.
 */
#include "game/story/stage/deho_bg_manager.h"

#include "game/chara/drawn/chara_model_base.h"
#include "game/story/stage/bg_fade.h"
#include "platform/animation/tween.h"

KNOWN(VexaDehoBgManager)

using platform::Log;
using platform::Node;
using platform::Ref;
using platform::Tween;
using platform::Vec3;

// The depth of the horizon, and the power by which sinks() fades towards it: halfway between the
// front and the horizon 0.5^5, about 0.03, is left.
constexpr float kBack = 30, kPower = 5;

// Cameras tell what stands on the stage by its layer.
static void putOnLayer(Node& node, int layer) {
  node.setLayer(layer);
  for (Node* child : node.children()) putOnLayer(*child, layer);
}

void VexaDehoBgManager::awake() {
  // Beside this node and not below it, like the backgrounds and people: as a child it would be
  // carried along by the camera's position as well.
  effectRoot = Node::create("3DEffectRoot", node().parent());
  effectRoot->setLayer(node().layer());
}

// ---------------------------------------------------------------- backgrounds

void VexaDehoBgManager::AddBg(const std::string& bg_name, const std::vector<Ref<Node>>& bg,
                              const Ref<L2DLightingParam>& lightParam) {
  if (objMap.contains(bg_name)) return;
  Place place{.root = Node::create(bg_name, node().parent())};
  Vec3 middle = m_pivot ? m_pivot->localPosition() : Vec3(0);
  for (auto& layer : bg) {
    if (!layer) continue;
    // The pivot gets the layer's depth but the x and y of the middle, so that scaling it later
    // grows the layer from the middle of the stage.
    float z = layer->position().z;
    auto pivot = Node::create(layer->name(), place.root);
    pivot->setLocalPosition({middle.x, middle.y, z});
    layer->setParent(pivot);
    place.layers.push_back({pivot});
  }
  putOnLayer(*place.root, node().layer());
  // SetBg() and Opacity() use this fader without asking whether it exists, so each background
  // needs one.
  place.root->add<VexaBgFade>();
  place.root->setActive(false);
  // The template goes; its light stays with the background.
  auto light = place.root->add<L2DLightingParam>();
  // eachField() walks one object at a time, so for each field of the template the second walk
  // looks for the one with the same name and type. Without a template the light keeps its
  // defaults.
  if (lightParam)
    L2DLightingParam::eachField(*lightParam, [&](std::string_view name, auto& value) {
      L2DLightingParam::eachField(*light, [&](std::string_view other, auto& own) {
        if constexpr (std::is_same_v<decltype(own), decltype(value)>)
          if (name == other) own = value;
      });
    });
  paramMap[bg_name] = light;
  m_scaleFactor = light->m_depthScaleFactor;
  objMap[bg_name] = std::move(place);
}

Ref<L2DLightingParam> VexaDehoBgManager::GetLightingParam(const std::string& name) const {
  auto found = paramMap.find(name);
  return found == paramMap.end() ? nullptr : found->second;
}

void VexaDehoBgManager::SetBg(const std::string& bg_name, float fade) {
  if (mainObj && shown_ == bg_name) return;
  auto place = objMap.find(bg_name);
  if (place == objMap.end()) return Log::error("BgManager.Set : can't find bg data : " + bg_name);
  // There is room for only one outgoing background, and oldObj is overwritten below.
  if (isFadeActive()) SkipFadeAnime();
  Vec3 middle = m_pivot ? m_pivot->localPosition() : Vec3(0);
  for (auto& layer : place->second.layers) {
    // lateUpdate() may have moved and scaled the pivot when this background was last shown. Only
    // its z is never changed, so that alone is read back.
    layer.pos = {middle.x, middle.y, layer.pivot->localPosition().z};
    layer.pivot->setLocalPosition(layer.pos);
    layer.pivot->setLocalScale(layer.scale = Vec3(1));
  }
  oldObj = mainObj, mainObj = place->second.root, shown_ = bg_name;
  mainParam = paramMap[bg_name];
  // Needs the new shown_, since it looks at the layers of that background.
  calcFront();
  mainObj->setActive(true);
  mainObj->setLocalPosition(Vec3(0));
  if (oldObj) oldObj->setLocalPosition({0, 0, 0.01f});  // just behind it
  auto fader = mainObj->component<VexaBgFade>();
  if (!oldObj || fade <= 0) {
    // The fader may still hold the background it replaced in an earlier fade, and OnUpdate() would
    // act on that one.
    fader->m_old = {};
    fader->OnUpdate(1);
    return endFade();
  }
  fader->m_old = oldObj;
  // Makes the new background clear at once, so that it can't flash up before the first step of the
  // fade.
  fader->OnUpdate(0);
  fadeTime_ = fade;
  Tween::value(mainObj, 0, 1,
               {.seconds = fade, .ease = platform::Ease::OutQuad, .onEnd = {this, [this] { endFade(); }}},
               {fader.get(), [fader](float value) { fader->OnUpdate(value); }});
}

void VexaDehoBgManager::endFade() {
  // People already on the stage change their light only now, though mainParam has been the new one
  // since the fade began.
  SetLightingData();
  if (oldObj) oldObj->setActive(false);
  oldObj = {};
}

void VexaDehoBgManager::DebugInit() {
  const char* kName = "debug";
  AddBg(kName, m_bg, {});
  SetBg(kName, 0);
}

bool VexaDehoBgManager::isFadeActive() const { return mainObj && Tween::any(*mainObj); }
void VexaDehoBgManager::SkipFadeAnime() {
  if (mainObj) Tween::finish(*mainObj);
}

void VexaDehoBgManager::Opacity(float value) {
  // Values out of range are ignored, not clamped.
  if (value < 0 || value > 1) return;
  m_opacity = value;
  if (mainObj) mainObj->component<VexaBgFade>()->SetOpacity(value);
}

// ---------------------------------------------------------------- people

void VexaDehoBgManager::SetChara(const std::string& name, float z, const Ref<Node>& charaModel) {
  if (m_people.contains(name) || !charaModel) return;
  Vec3 middle = m_pivot ? m_pivot->localPosition() : Vec3(0);
  auto holder = Node::create(name, node().parent());
  holder->setLocalPosition({middle.x, middle.y, z});
  charaModel->setParent(holder);
  putOnLayer(*holder, node().layer());
  m_people[name] = {holder, holder->localPosition(), Vec3(1)};
  light(m_people[name]);
  // Effects that were set before this person came are handed over here; SetSunEffect() reaches
  // those who are already on the stage.
  auto lighting = lightingOf(m_people[name]);
  for (auto& [effect, root] : effectRootMap)
    if (lighting && root) lighting->SetSunEffect(root);
}

void VexaDehoBgManager::SetCharaPosZ(const std::string& name, float z) {
  auto person = m_people.find(name);
  if (!person) return;
  // Has to go into the position at rest: lateUpdate() places the holder from it and would undo a
  // change made to the node alone.
  person->pos.z = z;
  if (person->holder) person->holder->setLocalPosition(person->pos);
}

float VexaDehoBgManager::GetPosZ(const std::string& name) const {
  auto person = m_people.find(name);
  // An unknown name gives 0, which can't be told from a real depth of 0.
  return person ? person->pos.z : 0;
}

Ref<CharaLightingManager> VexaDehoBgManager::lightingOf(const Person& person) {
  // The model is found as the holder's first child, so nothing may be put before it.
  if (!person.holder || person.holder->children().empty()) return {};
  auto model = person.holder->children().front()->component<Vexa::Scenes::Drama::CharaModelBase>();
  return model ? model->lightingManager() : nullptr;
}

void VexaDehoBgManager::light(const Person& person) const {
  if (auto lighting = mainParam ? lightingOf(person) : nullptr) lighting->SetColor(*mainParam);
}

void VexaDehoBgManager::SetLightingData() const {
  for (auto& [name, person] : m_people) light(person);
}

// ---------------------------------------------------------------- effects

void VexaDehoBgManager::AddEffect(const std::string& name, const std::vector<Ref<Node>>& objList) {
  if (effectMap.contains(name)) return;
  auto& parts = effectMap[name];
  // The place and size at this moment become the ones at rest; lateUpdate() overwrites whatever
  // moves the parts later.
  for (auto& part : objList) parts.push_back({part, part->localPosition(), part->localScale()});
  calcFront();
}

void VexaDehoBgManager::RemoveEffect(const std::string& name) {
  if (effectMap.erase(name)) calcFront();
}

void VexaDehoBgManager::SetSunEffect(const std::string& name, const Ref<Node>& eff) {
  // The name is taken before the sun is looked for, so an effect without one is listed too.
  if (!effectRootMap.emplace(name, eff).second || !CharaLightingManager::HasSun(eff)) return;
  for (auto& [who, person] : m_people)
    if (auto lighting = lightingOf(person)) lighting->SetSunEffect(eff);
}

void VexaDehoBgManager::RemoveSunEffect(const std::string& name) {
  auto effect = effectRootMap.extract(name);
  if (!effect) return;
  for (auto& [who, person] : m_people)
    if (auto lighting = lightingOf(person)) lighting->DeleteSunEffect(effect.mapped());
}

// ---------------------------------------------------------------- depth

void VexaDehoBgManager::calcFront() {
  // Finds the smallest depth among the shown background's layers and all effects, never more than
  // kBack; people don't count. It must run again whenever one of these changes, as sinks()
  // measures from it.
  m_front = kBack;
  if (auto place = objMap.find(shown_); place != objMap.end())
    for (auto& layer : place->second.layers)
      if (layer.pivot) m_front = std::min<double>(m_front, layer.pivot->localPosition().z);
  for (auto& [name, parts] : effectMap)
    for (auto& part : parts) m_front = std::min<double>(m_front, part.pos.z);
}

// The share of the camera's movement that a thing at this depth goes along with. With a factor of
// 1 the horizon, z 30, gets 1 and z 0 gets 0; at z 27 it is 0.9 whatever the factor.
float VexaDehoBgManager::follows(float z) const { return m_scaleFactor * (z / kBack - 0.9f) + 0.9f; }

float VexaDehoBgManager::sinks(float z) const {
  if (m_front >= kBack) return 0;  // nothing is nearer than the horizon
  // The divisor is negative, and the odd power keeps that sign. With the front at 0 and a factor
  // of 1, z 0 gives -1, z 15 about -0.03 and z 30 gives 0. An even power would turn the shift in
  // lateUpdate() around.
  return static_cast<float>(std::pow(std::abs(z - kBack) / (m_front - kBack), kPower) * m_scaleFactor);
}

// After all others, so that what moved the camera in this frame counts.
void VexaDehoBgManager::lateUpdate() {
  Vec3 camera = node().localPosition();
  if (auto place = objMap.find(shown_); place != objMap.end())
    for (auto& layer : place->second.layers) {
      if (!layer.pivot) continue;
      float z = layer.pivot->localPosition().z, k = follows(z);
      // The less a layer follows, the more it grows with camera.z: k 0.5 and camera.z 0.2 give 0.5
      // * 0.2 + 1 = 1.1, while k 1 keeps its size.
      float scale = layer.scale.x * ((1 - k) * camera.z + 1);
      layer.pivot->setLocalPosition(
          {layer.pos.x + camera.x * k, layer.pos.y + camera.y * k - k * sinks(z) * camera.z, layer.pos.z});
      layer.pivot->setLocalScale({scale, scale, 1});
    }
  for (auto& [name, person] : m_people) {
    if (!person.holder) continue;
    // The same movement and growth as for a layer, but without the sinks() part.
    float k = follows(person.pos.z), scale = person.scale.x * ((1 - k) * camera.z + 1);
    person.holder->setLocalPosition({person.pos.x + camera.x * k, person.pos.y + camera.y * k, person.pos.z});
    person.holder->setLocalScale({scale, scale, 1});
  }
  for (auto& [name, parts] : effectMap)
    for (auto& part : parts) {
      if (!part.obj) continue;
      // Effect parts have no pivot in the middle, so their own offset is multiplied by the growth
      // too; otherwise they would get bigger without spreading apart.
      float k = follows(part.pos.z), grow = (1 - k) * camera.z + 1;
      part.obj->setLocalPosition({camera.x * k + part.pos.x * grow,
                                  camera.y * k + part.pos.y * grow - k * sinks(part.pos.z) * camera.z,
                                  part.pos.z});
      part.obj->setLocalScale({part.scale.x * grow, part.scale.y * grow, part.scale.z});
    }
}

void VexaDehoBgManager::Destroy() {
  // The map is emptied before the nodes go, so nothing that runs during a removal can find a
  // half-removed background in it.
  for (auto& [name, place] : std::exchange(objMap, {}))
    if (place.root) place.root->remove();
  for (auto& [name, person] : std::exchange(m_people, {}))
    if (person.holder) person.holder->remove();
  paramMap.clear(), effectMap.clear(), effectRootMap.clear();
  if (effectRoot) effectRoot->remove();
  shown_.clear();
}

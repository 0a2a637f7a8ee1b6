/*
 * Dresses a stage for a song and drives the effect and the movies that belong to it. Init fetches
 * the stage's list, dress then asks for the textures, effects and screen pictures of the song's
 * entry, and each request holds a token of `loading_` until its answer is done with. IsLoadEnd
 * therefore needs both the list's answer and no request underway. After that update hands the
 * ambient light to the materials in each frame.
 */
#include "game/minigame/live/stage/stage_set.h"

#include "framework/sound/se_player.h"
#include "platform/render/material.h"

KNOWN(LiveStageScriptableObject)
KNOWN(StageManager)
KNOWN(VexaStageTextureManager)

using platform::Material;
using platform::Node;
using platform::Ref;
using platform::Texture;

// ---------------------------------------------------------------- what a stage has of its own

void StageManager::start() {
  // Hidden until Fire shows it.
  if (m_effect) m_effect->setActive(false);
}

void StageManager::Fire() {
  if (m_effect) m_effect->setActive(true);
  QRVFW::CRI::Sound::SE::Player::Play("SE", "se_live_04");
}

void StageManager::Play() {
  if (mMovieController) mMovieController->play();
  if (m_video) m_video->play();
}

void StageManager::Pause() {
  if (mMovieController) mMovieController->setPaused(true);
}

void StageManager::Continue() {
  if (mMovieController) mMovieController->setPaused(false);
}

std::string StageManager::LoadText(const std::string& filename) {
  auto text = platform::Asset::builtIn(filename)->as<const std::string>();
  return text ? *text : std::string();
}

// ---------------------------------------------------------------- for a song

void VexaStageTextureManager::Init(int tune) {
  // Has to come before the request, because the answer may arrive inside the call and sets it to
  // true.
  m_isLoadEnd2 = false;
  // Both must agree, or update would start Init again in every frame.
  m_tune = m_bkup = tune;
  auto arrived = [this, tune, one = loading_.one()](const Ref<Node>& data) {
    m_lsso = data ? data->component<LiveStageScriptableObject>() : nullptr;
    // A missing list, or one without this song, leaves the look as it is, and loading still counts
    // as finished.
    if (auto* song = m_lsso ? m_lsso->find(tune) : nullptr) dress(*song);
    // Only after dress has made its requests, so that IsLoadEnd can't be true for a moment in
    // between.
    m_isLoadEnd2 = true;
  };
  LoadStageAsset(kStageFolder + ("LSSO_" + node().name()) + ".asset", GROUP, {this, arrived});
}

// Names and materials belong together by index: the texture m_texs_ab[1] goes onto the materials
// called m_mats_ab[1].
void VexaStageTextureManager::dress(const LiveStageScriptableObject::LiveStageTexture& song) {
  m_ambientColor = song.m_ambient;
  m_ambientScale = song.m_ambientScale;
  isDressed_ = true;
  for (std::size_t i = 0; i < song.m_texs_ab.size(); ++i)
    Vexa::MGCommonLoad<Texture>(
        song.m_texs_ab[i] + ".tga", GROUP,
        {this, [this, i, one = loading_.one()](const auto& texture) { paint(i, texture); }});
  for (auto& name : song.m_effects_ab)
    LoadStageAsset(kStageEffects + name + ".prefab", GROUP,
                   {this, [this, one = loading_.one()](const Ref<Node>& effect) {
                      if (effect) Node::copy(effect, &node());
                    }});
  // Gets its full size before the first request, so each answer finds its place in whatever order
  // they come. A picture that fails stays null there.
  m_movieImages.assign(song.m_movieTexs_ab.size(), nullptr);
  for (std::size_t i = 0; i < m_movieImages.size(); ++i)
    Vexa::MGCommonLoad<Texture>(
        "Assets/DownloadAssets/AssetBundle/Images/MG/MGMovie/" + song.m_movieTexs_ab[i] + ".png", GROUP,
        {this, [this, i, one = loading_.one()](const auto& texture) { m_movieImages.at(i) = texture; }});
}

// On all materials of the stage that have the name for it.
void VexaStageTextureManager::paint(std::size_t index, const std::shared_ptr<Texture>& texture) {
  // A texture that didn't come leaves the materials alone, and textures beyond the last material
  // name are ignored.
  if (!texture || !m_lsso || index >= m_lsso->m_mats_ab.size()) return;
  for (auto& solid : node().componentsBelow<platform::Solid>())
    for (std::size_t i = 0; i < solid->materialCount(); ++i)
      if (solid->material(i).name == m_lsso->m_mats_ab[index]) solid->ownMaterial(i).set("picture", texture);
}

Ref<platform::Solid> VexaStageTextureManager::GetMobArea() const {
  return m_lsso ? m_lsso->m_mobArea : Ref<platform::Solid>();
}

// Without a list this is the same place that a list has by default.
platform::Vec3 VexaStageTextureManager::GetMobPosition() const {
  return m_lsso ? m_lsso->m_mobTranslate : platform::Vec3(0, -1, 12.5f);
}

void VexaStageTextureManager::update() {
  if (m_tune != m_bkup) Init(m_tune);
  // An entry's light waits for its textures and effects. Without an entry the global values aren't
  // touched.
  if (!isDressed_ || !IsLoadEnd()) return;
  Material::setGlobal("_AmbientColor",
                      platform::Vec4(m_ambientColor.r, m_ambientColor.g, m_ambientColor.b, m_ambientColor.a));
  Material::setGlobal("_AmbientScale", m_ambientScale);
}

// Every load above is made under GROUP, so this one call covers them all.
void VexaStageTextureManager::destroy() { Vexa::Util::Loader::Manager::UnLoadGroup(GROUP); }

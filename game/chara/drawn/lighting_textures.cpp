/*
 * Loads the pictures of light for a direction, then writes the setting and the matching picture to
 * the lit materials below its node. DoIt() starts it: DownloadTextures() asks for what hasn't been
 * asked for yet, and light() runs from its callback. The names must be there by then, which
 * CharaLightingManager::Init() sees to. m_texs keeps the pictures by direction and slot, so a
 * return to an earlier direction loads nothing.
 */
#include "game/chara/drawn/lighting_textures.h"

#include "game/chara/drawn/lighting_manager.h"
#include "game/chara/drawn/lighting_param.h"
#include "game/common/common_load.h"
#include "platform/ui/graphic.h"

KNOWN(VexaLive2DTextureLoader)

void VexaLive2DTextureLoader::DownloadTextures(platform::Callback<> loadend, const std::vector<int>& types,
                                               bool debug) {
  constexpr const char* kFolder = "Assets/DownloadAssets/AssetBundle/Prefabs/Models/Drama/Live2DTextures/";
  GROUP = (node().parent() ? *node().parent() : node()).name();
  // It lives in what every load calls back, and ends the wait when the last of them has gone.
  struct End {
    platform::Ref<VexaLive2DTextureLoader> loader;
    platform::Callback<> done;
    // `done` comes first, so the materials are lit by the time IsLoadEnd() turns true.
    ~End() {
      done();
      if (loader) loader->SetLoadEnd(true);
    }
  };
  // Shared by this function and both callbacks of each load. With `debug`, or when nothing is left
  // to load, the last share goes as the function returns, and `done` runs then.
  auto end = std::make_shared<End>(this, std::move(loadend));
  for (int type : types) {
    if (type < 0 || type > 2 || m_texs[type].m_loaded) continue;
    // Set on asking, not on arrival, so that no set is requested twice before destroy() clears it.
    m_texs[type].m_loaded = true;
    auto& names = type == 0 ? m_left : type == 1 ? m_right : m_back;
    for (int slot : {0, 2}) {  // body and face share a picture
      if (names[slot].empty()) continue;
      auto take = [this, type, slot,
                   mark = debug ? nullptr : end](const std::shared_ptr<platform::Texture>& picture) {
        m_texs[type].m_textures[slot] = picture;
        if (slot == 0) m_texs[type].m_textures[1] = picture;
      };
      Vexa::MGCommonLoad<platform::Texture>(kFolder + names[slot] + ".png", GROUP, {this, take},
                                            {this, [mark = debug ? nullptr : end] {}});
    }
  }
}

void VexaLive2DTextureLoader::DoIt(const std::string& tex2, const L2DLightingParam& param, bool debug) {
  // Loading can outlast the place, so the setting is held as a Ref and checked before use.
  platform::Ref<const L2DLightingParam> setting = &param;
  auto apply = [this, tex2, setting] {
    if (setting) light(tex2, *setting);
  };
  DownloadTextures({this, apply}, param.type, debug);
}

void VexaLive2DTextureLoader::light(const std::string& tex2, const L2DLightingParam& param) {
  auto& pictures = m_texs[std::clamp(param.type, 0, 2)].m_textures;
  for (auto& part : node().componentsBelow<platform::Graphic>(true)) {
    auto* material = part->material().get();
    if (!material || material->shader() != CharaLightingManager::SHADER_NAME) continue;
    auto has = [&](const char* word) { return material->name.find(word) != std::string::npos; };
    // "live2d_a1_face" goes to slot 1, a name with "body" or an empty one to 0, and
    // "live2d_a1_hair" to 2.
    int slot = has("face") ? 1 : has("body") || material->name.empty() ? 0 : 2;
    if (CharaLightingManager::SetColorCore(material, param)) material->set(tex2, pictures[slot]);
  }
}

void VexaLive2DTextureLoader::destroy() {
  // Has to be found out before m_texs is emptied. Slot 1 needs no look, as it only repeats slot 0.
  bool any = std::ranges::any_of(m_texs, [](auto& set) { return set.m_textures[0] || set.m_textures[2]; });
  m_texs = {};
  if (any) Vexa::Util::Loader::Manager::UnLoadGroup(GROUP);
}

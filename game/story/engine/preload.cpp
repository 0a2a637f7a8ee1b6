/*
 * Walks the script from the current block on, asks for the assets its lines name and then loads
 * the character models. LoadAsyncSceneData() hands each line to preload(), which picks a loader;
 * the loaders' callbacks hold copies of `loads_`, whose use count tells when nothing is under way.
 * Then the lights are chosen and LoadAsyncCharaModel() runs. Of a very large cast it loads what
 * ModelBudget lets in, and UpdateAsyncCharaLoad() goes on with others while the story plays.
 */
#include "framework/sound/se_player.h"
#include "framework/sound/sheets.h"
#include "framework/sound/voice_player.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/chara/drawn/lighting_param.h"
#include "game/chara/drawn/load_jpeg.h"
#include "game/common/common_load.h"
#include "game/story/engine/drama_asset_manager.h"
#include "game/story/engine/drama_def.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/stage/deho_bg_manager.h"
#include "game/story/stage/flip_image.h"

// Before the story opens, all that its script names is loaded. What is missing costs a line in the log.

namespace Vexa::Scenes::Drama {

using platform::Log;
using Assets = DramaAssetManager;
using Loader = Util::Loader::Manager;
using Voices = QRVFW::CRI::Sound::Voice::Player;

namespace {

constexpr const char* kAssets = "Assets/DownloadAssets/AssetBundle/";

bool showsSomebody(const ScriptLine& line) {
  return line.is("chara") && !line.is(2, "del") && !line.is(2, "delall");
}

}  // namespace

// Blocks before scene_num are left out, so a story that goes on after a mini-game loads nothing
// for what is behind it. With `endsAtGame` the first `minigame` line ends the whole walk, not just
// its block.
void ScriptEngine::eachLineAhead(const std::function<void(const ScriptLine&, int block)>& see) const {
  bool endsAtGame = m_ScriptController->mg_id != 0 && m_ScriptController->advCbType == CallbackAdvType::None;
  for (int block = scene_num; block < script_.scene_max(); ++block)
    for (auto& line : script_.sceneData[block]) {
      if (endsAtGame && line.is("minigame")) return;
      see(line, block);
    }
}

// The member itself is one owner of the mark, so a use count of 1 means that the callbacks have
// let go of theirs. Success and failure callbacks both hold it; a loader that didn't would not be
// waited for.
platform::Routine ScriptEngine::LoadAsyncSceneData() {
  isLoadedAb = isLoadedL2d = false;
  eachLineAhead([this](auto& line, int) { preload(line); });
  LoadAbImage("img_adv_win_image_frame");
  while (loads_.use_count() > 1) co_yield platform::Wait{};
  isLoadedAb = true;
  // Asks bgManager for the lights of backgrounds that the callbacks have added, so it comes after
  // the wait, and before the routine that calls the models' Load().
  chooseLighting();
  startRoutine(LoadAsyncCharaModel());
}

void ScriptEngine::preload(const ScriptLine& line) {
  if (line.is("bg") || line.is("bglesson"))
    LoadAbBg(bgName(line));
  else if (line.is("still"))
    LoadAbStill(line[1]);
  else if (line.is("image") && line.is(1, "on"))
    LoadAbImage(line[2]);
  else if (showsSomebody(line))
    LoadAbLive2d(line[1]);
  else if (line.is("effect") && (line.is(1, "start") || line.is(1, "linkstart")))
    LoadAbEffect(EffectPrefabMap, line[2], "Effectファイルが存在しません:");
  else if (line.is("emotion") && line.is(1, "start"))
    LoadAbEmotion(line[3]);
  else if (line.is("breath") && (line.is(1, "on") || line.is(1, "set")))
    for (auto* breath : {DramaDef::EMO_BREATH_C_PREFAB_NAME, DramaDef::EMO_BREATH_L_PREFAB_NAME,
                         DramaDef::EMO_BREATH_R_PREFAB_NAME})
      LoadAbEmotion(breath);
  else if (line.is("voice"))
    LoadAbVoice(line[1]);
  else if (line.is("voiceload"))
    Voices::AddCueSheet(line[1], true);
  else if (line.is("movie"))
    LoadAbMovie(line[1]);
  else if (line.is("se") && line.is(1, "play"))
    LoadAbSe(line[2]);
  else if (line.is("bgm") && line.is(1, "play"))
    LoadAbBgm(line[2]);
}

// ---------------------------------------------------------------- pictures and templates

void ScriptEngine::LoadAbBg(const std::string& name) {
  // The name goes in before the load starts, so a second line with the same background doesn't ask
  // again. Stills share this set. A failure takes the name out.
  if (name.empty() || !bgPrefabMap.insert(name).second) return;
  MGCommonLoad<Node>(std::string(kAssets) + "Prefabs/Models/Drama/BG/" + name + ".prefab",
                     Assets::BG_PREFAB_KEY,
                     {this,
                      [this, name, mark = loads_](const Ref<Node>& found) {
                        // A passing copy: it is switched off, its layers are built and handed to
                        // bgManager with the light, and then it is removed. A background without a
                        // light is logged but added all the same.
                        auto place = Node::copy(found, stage_);
                        place->setActive(false);
                        auto layers = place->add<LoadJpeg>();
                        layers->LoadData();
                        auto light = place->component<L2DLightingParam>();
                        if (!light) Log::error("can't get LightParam Component in BG : " + name);
                        bgManager->AddBg(name, layers->m_bgTextures, light);
                        place->remove();
                      }},
                     {this, [this, name, mark = loads_] {
                        Log::warning("can't load BG file:" + name);
                        bgPrefabMap.erase(name);
                      }});
}

void ScriptEngine::LoadAbStill(const std::string& name) {
  constexpr float kDepth = 27, kStageHeight = 10.1f;  // with a little to spare
  const platform::Vec2 kSize{17.8f, 12.54f};
  // What of a photo has no room goes below, behind the words: faces are near its top.
  float y = name.starts_with("img_card_") ? (kStageHeight - kSize.y) / 2 : 0;
  if (name.empty() || !bgPrefabMap.insert(name).second) return;
  MGCommonLoad<platform::Texture>(
      std::string(kAssets) + "Images/Card/Card/L/" + name + ".png", Assets::PHOTO_KEY,
      {this,
       [this, name, kSize, y, mark = loads_](const std::shared_ptr<platform::Texture>& picture) {
         auto still = Node::create(name, stage_);
         auto quad = makeStillLayer(still, picture, kSize);
         // For an `img_card_` name y is (10.1 - 12.54) / 2 = -1.22, which puts the top of a quad
         // centred there at -1.22 + 6.27 = 5.05, half of kStageHeight. Other stills get y = 0.
         quad->setLocalPosition({0, y, kDepth});
         bgManager->AddBg(name, std::vector{quad}, still->add<L2DLightingParam>());
         still->remove();
       }},
      {this, [this, name, mark = loads_] {
         Log::error("スチル画像が存在しません:" + name);
         bgPrefabMap.erase(name);
       }});
}

void ScriptEngine::LoadAbImage(const std::string& name) {
  if (name.empty()) return;
  MGCommonLoad<platform::Texture>(
      std::string(kAssets) + "Images/ADV/ADVItem/" + name + ".png", Assets::ADV_ITEM_KEY,
      {this,
       [this, name, mark = loads_](const auto& picture) { flipImgManager->AddImageOnMemory(name, picture); }},
      {this, [name, mark = loads_] {
         Log::error("アイテム表示で指定されている画像ファイルが存在しません。:" + name);
       }});
}

void ScriptEngine::LoadAbEmotion(const std::string& name) {
  LoadAbEffect(emotionPrefabMap, name, "Emotionファイルが存在しません:");
}

void ScriptEngine::LoadAbEffect(Templates& templates, const std::string& name, const char* missing) {
  if (name.empty() || templates.contains(name)) return;
  // An empty entry marks the name as asked for while the load runs; the callbacks fill or remove
  // it. They hold `templates` by reference, so it has to be a map that outlives the load.
  templates[name];
  MGCommonLoad<Node>(
      std::string(kAssets) + "Prefabs/Effects/ADV/" + name + ".prefab", Assets::EFFECT_KEY,
      {this, [&templates, name, mark = loads_](const auto& found) { templates[name] = found; }},
      {this, [&templates, name, missing, mark = loads_] {
         Log::error(missing + name);
         templates.remove(name);
       }});
}

// ---------------------------------------------------------------- sounds and movies

void ScriptEngine::LoadAbVoice(const std::string& name) {
  if (QRVFW::Ab::Manager::Exists(name + ".awb") && QRVFW::Ab::Manager::Exists(name + ".acb"))
    Voices::AddCueSheet(name);
  else
    Log::info("Voice AB 未DL");
}

void ScriptEngine::LoadAbMovie(const std::string& name) {
  auto entry = Loader::Store::GetData(platform::lowerCase(name) + ".usm");
  if (!entry) return Log::info("ムービーファイルがABに存在しません。");
  Loader::Download(entry, {this, [mark = loads_](auto&) {}}, {this, [mark = loads_] {}});
}

void ScriptEngine::LoadAbSe(const std::string& name) {
  // The set serves twice: it turns away repeats here and tells Dispose() which sheets to remove.
  if (name.empty() || platform::equalIgnoringCase(name, "SE") || !loadSECuesheetList.insert(name).second)
    return;
  auto add = [name, mark = loads_] {
    // Runs once the `.acb` is downloaded. The `.awb` is optional, and the player is told whether
    // there is one.
    bool hasBank = Loader::Store::GetData(platform::lowerCase(name) + ".awb") != nullptr;
    QRVFW::CRI::Sound::SE::Player::AddCueSheet(name, false, hasBank);
  };
  auto entry = Loader::Store::GetData(platform::lowerCase(name) + ".acb");
  if (entry)
    Loader::Download(entry, {this, [add](auto&) { add(); }}, {this, [mark = loads_] {}});
  else
    Log::error("can't find the sounds " + name);
}

void ScriptEngine::LoadAbBgm(const std::string& name) {
  std::string file = platform::lowerCase(name);
  if (!Loader::Store::GetData(file + ".awb") || !Loader::Store::GetData(file + ".acb")) return;
  Loader::DownloadSound(name, {this, [mark = loads_] {}}, {this, [mark = loads_] {}});
}

// ---------------------------------------------------------------- characters

void ScriptEngine::LoadAbLive2d(const std::string& name) {
  // Only the node and its model are made here; Load() waits until the lighting is chosen. The
  // entry in charaModelList also keeps a second line from making the same character twice.
  if (name.empty() || charaModelList.contains(name)) return;
  auto made = Node::copy(charaModelPrefab, stage_);
  made->setName("Chara_Model_" + name);
  made->setLocalPosition(Vec3(0));
  made->setLocalScale(Vec3(1));
  auto model = made->component<CharaModelBase>();
  model->setEnabled(true);
  model->Init(name);
  charaModelList[name] = model;
}

// Everybody gets the light of the places in which they appear.
void ScriptEngine::chooseLighting() {
  // The last light found holds until another background brings one, so a character shown under
  // types 2 and 5 gets both. With -1, before the first light, nobody gets any.
  int type = -1;
  eachLineAhead([&](auto& line, int) {
    if (line.is("bg") || line.is("bglesson")) {
      if (auto light = bgManager->GetLightingParam(bgName(line))) type = light->type;
    } else if (auto model = showsSomebody(line) && type >= 0 ? GetCharaModelBase(line[1]) : nullptr) {
      model->AddLoadLightingTexture(type);
    }
  });
}

platform::Routine ScriptEngine::LoadAsyncCharaModel() {
  std::vector<std::string> first;
  // Up to 1004 models are all loaded here. With 1005 the first 999 by appearance are taken, and
  // the other 6 wait for ModelBudget::shown().
  if (charaModelList.size() > ModelBudget::L2DMODEL_ONMEMORY_MAX) {
    budget_.begin();
    eachLineAhead([&](auto& line, int block) {
      if (showsSomebody(line) && charaModelList.contains(line[1]) && !budget_.holds(line[1]) &&
          budget_.take(line[1], block))
        first.push_back(line[1]);
    });
  } else {
    for (auto& [name, model] : charaModelList) first.push_back(name);
  }
  for (auto& name : first) {
    // One after another; a failed model counts as done, so it doesn't hold up those behind it.
    auto model = GetCharaModelBase(name);
    if (model) model->Load();
    while (model && !model->IsLoaded() && !model->IsFailed()) co_yield platform::Wait{};
  }
  isLoadedL2d = true;
}

// Those who come later, one at a time.
void ScriptEngine::UpdateAsyncCharaLoad() {
  if (!budget_.isOn() || isSkipMode()) return;
  auto isOpen = [this](const std::string& name) {
    auto model = GetCharaModelBase(name);
    return model && !model->IsLoaded() && !model->IsFailed();
  };
  // A load still under way blocks the next one. When it has ended, the first held model that is
  // neither loaded nor failed follows, which is how those let in by shown() get their turn.
  if (isOpen(budget_.loading)) return;
  budget_.loading.clear();
  for (auto& [name, block] : budget_.held())
    if (isOpen(name)) {
      budget_.loading = name;
      return GetCharaModelBase(name)->Load();
    }
}

}  // namespace Vexa::Scenes::Drama

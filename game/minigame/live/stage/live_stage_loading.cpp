/*
 * Gathers what a show needs and wires it to the timeline's director. DataLoad sends out the
 * requests; each callback holds a token from loading_, and the routine finishLoading waits until
 * none is left before it binds figures and cameras, rebuilds the director and sets m_isLoadEnd.
 * Idols and appeal figures must be set before DataLoad, because an appeal held by the template is
 * cast within that call. ToAssetBundle belongs to another time: it turns the template's effects
 * into the names that loadEffects later asks for.
 */
#include <numbers>

#include "game/chara/effect_parts.h"
#include "game/minigame/live/stage/live_stage.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/timeline/shots.h"
#include "platform/values/format.h"
#include "platform/values/random.h"

// What is missing costs only itself: the show begins once all that was asked for has been answered.

using platform::Ref;
using platform::TimelineTrack;
using Loader = Vexa::Util::Loader::Manager;

// An idol beyond the end of m_index keeps her own number as her part. With m_index {2, 0, 1}, idol
// 0 dances part 2 and idol 3 dances part 3.
void TimelineManagerMG00::set(int idol, const Node& go, const std::string& name) {
  SetCharacter(idol < std::ssize(m_index) ? m_index[idol] : idol, go, name);
}

// A part outside 0 to 4 is ignored. The whole entry is replaced, so a place noted earlier goes
// back to zero.
void TimelineManagerMG00::SetCharacter(int part, const Node& chara, const std::string& name) {
  if (part >= 0 && part < std::ssize(dancers_)) dancers_[part] = {chara, name};
}

void TimelineManagerMG00::DataLoad(const std::string&, const std::string& stagename, const std::string& ssa,
                                   int tune, int psyllium_value) {
  m_psyllium_value = psyllium_value;
  _director = component<platform::Director>();
  // finishLoading is not started in this case, so this call never makes IsLoadEnd true.
  if (!_director) return;
  _director->setManual(true);
  LoadStageAsset(kStageEffects + std::string(COMMON_PSYLLIUM) + ".prefab", GROUP,
                 {this, [this, one = loading_.one()](const Node& effect) {
                    if (effect) m_commonPsyllium = platform::Node::copy(effect, &node());
                  }});
  loadMovies();
  // This must come before loadStage, whose callback turns the director on again: in the other
  // order, a stage that arrived at once would leave it off.
  _director->setEnabled(false);
  loadStage(stagename, tune);
  loadEffects(m_baloonAB, _baloon, m_baloonGo);
  loadEffects(m_psylliumAB, _psyllium, m_psylliumGo);
  loadEffects(m_spotlightAB, _spotlight, m_spotlightGo);
  loadEffects(m_laserAB, _laser, m_laserGo);
  // Strong devices draw right onto the screen, unless the show is to be softened.
  if (_lowCamera && (!VexaCameraLowResolution::GetPerformance() || _director->track("BlurTrack"))) {
    // Set up before any appeal is taken, because takeLinkSkill hands the appeal's camera to
    // m_lowRes.
    m_validLowCamera = platform::Node::copy(_lowCamera, &node());
    m_validLowCamera->setActive(true);
    m_lowRes = m_validLowCamera->componentBelow<VexaCameraLowResolution>(true);
    if (m_lowRes) m_lowRes->DoIt();
  }
  // An appeal that stands in the template wins over the name in ssa.
  if (m_linkskillPrefab) {
    linkSkill_ = platform::Node::copy(m_linkskillPrefab, &node());
    takeLinkSkill();
  } else if (!ssa.empty()) {
    InitSSA(ssa);
  }
  startRoutine(finishLoading());
}

// ---------------------------------------------------------------- music and movies

void TimelineManagerMG00::loadMovies() {
  for (TimelineTrack* track : _director->tracks()) {
    // The clips of this track are passed over; its presence only changes the name of the main
    // track.
    if (track->name() == "MainEx") {
      m_mainName = "MainEx";
      continue;
    }
    for (auto* one : track->clips()) {
      auto* clip = dynamic_cast<MoviePlayableScriptAsset*>(one);
      if (!clip) continue;
      // Zero counts as not yet found, so the first clip that has a tune and starts later than 0
      // decides.
      if (!clip->_tune.empty() && tuneBegins_ == 0) tuneBegins_ = clip->start;
      for (int i = 0; i < std::ssize(clip->_movie); ++i) {
        const std::string& name = clip->_movie[i];
        // Each clip index owns a block of slots: index 2 with its third movie (i = 2) gives 2 * 10
        // + 10 + 2 = 32. Slots outside 0 to 99 are dropped, as with index 9, whose block would
        // begin at 100.
        int slot = GetMovieIndex(clip->_index, i);
        if (name.empty() || slot < 0 || slot >= std::ssize(m_movie)) continue;
        // In debug the slot takes the bare file name, without a download, and the tune is not
        // loaded either.
        if (m_debug)
          m_movie[slot] = name + ".usm";
        else
          Loader::Download(platform::lowerCase(name + ".usm"),
                           {this, [this, slot, under = loading_.one()](auto& file) {
                              m_movie[slot] = file->StorageFullPath();
                            }});
      }
      if (!clip->_movie.empty() && !clip->_tune.empty() && !m_debug) loadTune(clip->_tune);
    }
  }
}

void TimelineManagerMG00::loadTune(const std::string& name) {
  // When the store has no .acb entry, the .awb is not asked for either, and finishLoading has
  // nothing to wait for here.
  if (!Loader::Store::GetData(platform::lowerCase(name + ".acb")))
    return platform::Log::warning("The show goes on without its music, " + name);
  auto fetch = [this, &name](const char* extension, std::string& path) {
    // path refers to the member m_acb or m_awb, not to a local, so it is still valid when the file
    // arrives after loadTune has returned.
    Loader::Download(platform::lowerCase(name + extension),
                     {this, [&path, one = loading_.one()](auto& file) { path = file->StorageFullPath(); }});
  };
  fetch(".acb", m_acb);
  fetch(".awb", m_awb);
}

// ---------------------------------------------------------------- stage and effects

void TimelineManagerMG00::loadStage(const std::string& name, int tune) {
  // The token lives in the callback, so loading counts as unfinished until the callback has run
  // and been let go. If no stage is found the plain one is used, and it still gets the requested
  // name.
  auto arrived = [this, name, tune, one = loading_.one()](const Node& found) {
    constexpr const char* kPlain = "Prefabs/Stage/stage_quay";
    auto stage = platform::Node::copy(found ? found : platform::Templates::get(kPlain), &node());
    if (!name.empty()) stage->setName(name);
    // takeStage sets m_stm, so the tune can be passed on only after it.
    takeStage(stage);
    if (m_stm) m_stm->Init(tune);
    _director->setEnabled(true);
  };
  LoadStageAsset(kStageFolder + name + ".prefab", GROUP, {this, arrived});
}

void TimelineManagerMG00::takeStage(const Node& stage) {
  _validStage = stage;
  m_stm = stage->component<VexaStageTextureManager>();
  screens_ = stage->componentBelow<VexaStageMovieManager>(true);
  _director->bind("Stage", stage);
  // Lights and the like that a show plays stand on the stage.
  for (TimelineTrack* track : _director->tracks())
    for (std::string_view kind : {"Flash ", "Lamps ", "Stage "}) {
      // The rest of the track's name is the object's name: "Lamps left" looks for "left" on the
      // stage and binds it under the full "Lamps left". A track without such an object is left
      // unbound here.
      if (!track->name().starts_with(kind)) continue;
      if (auto object = stage->descendant(track->name().substr(kind.size())))
        _director->bind(track->name(), object);
    }
}

// Fills each variant by itself: a name goes before a prefab, and with neither the place stays as
// it was. With names {"", "x"} and one prefab, variant 0 is that prefab, variant 1 is loaded and
// variant 2 stays empty. found must be a member, because the callbacks keep references into it.
void TimelineManagerMG00::loadEffects(const Names& names, const Nodes& prefabs, Variants& found) {
  for (int i = 0; i < kVariants; ++i) {
    if (i < std::ssize(names) && !names[i].empty())
      LoadStageAsset(
          kStageEffects + names[i] + ".prefab", GROUP,
          {this, [&place = found[i], one = loading_.one()](const Node& effect) { place = effect; }});
    else if (i < std::ssize(prefabs))
      found[i] = prefabs[i];
  }
}

// Runs after all loading, since it joins the stage's area for the crowd to light sticks that came
// separately.
void TimelineManagerMG00::fillAudience() {
  auto area = m_stm ? m_stm->GetMobArea() : Ref<platform::Solid>();
  auto common = m_commonPsyllium ? m_commonPsyllium->componentBelow<VexaPsylliumComponent>(true) : nullptr;
  // An area exists only where m_stm does, so m_stm needs no further test inside. Without the
  // common sticks the variants are not placed either.
  if (area && common) {
    for (auto& effect : m_psylliumGo)
      if (auto sticks = effect ? effect->componentBelow<VexaPsylliumComponent>(true) : nullptr)
        sticks->Init(area, m_stm->GetMobPosition(), m_psyllium_value);
    common->Init(area, m_stm->GetMobPosition(), m_psyllium_value);
  }
  constexpr float kSwing = 4 * std::numbers::pi_v<float>;  // twice a bar
  // They jump when the show says so.
  if (auto crowd = m_commonPsyllium ? m_commonPsyllium->componentBelow<VexaCrowd>(true) : nullptr)
    crowd->Follow(_validStage ? _validStage->descendant("crowd") : nullptr);
  // The variants are listed by hand and must be kept in step with kVariants.
  for (auto* effect : {&m_commonPsyllium, &m_psylliumGo[0], &m_psylliumGo[1], &m_psylliumGo[2]})
    if (auto swing = *effect ? (*effect)->componentBelow<VexaRotateParticles>(true) : nullptr)
      swing->m_speed = kSwing / static_cast<float>(bar());
  auto sea = _validStage ? _validStage->componentBelow<VexaStagePsylliumManager>() : nullptr;
  // Colours are used only if there is a gradient for every variant; the plainest one's first
  // colour is the start.
  if (m_gradient.size() == kVariants && !m_gradient[0].colors.empty()) {
    if (sea) sea->SetColor(m_gradient[0].colors[0]);
    if (common) common->SetColor(m_gradient[0].colors[0]);
  }
  if (sea) sea->SetWeight(m_psyllium_value);
  if (!m_commonPsyllium) return;
  // Kept last, so that the restart finds area, speed and colour already set.
  m_commonPsyllium->setActive(false);  // all of it begins anew in its place
  m_commonPsyllium->setActive(true);
}

// ---------------------------------------------------------------- a special appeal

void TimelineManagerMG00::InitSSA(const std::string& ssa) {
  // The manager's own loading takes a second token while this callback still holds the first, so
  // loading_ does not look finished between the two steps. If nothing is found, no appeal player
  // is set and the show runs without one.
  auto arrived = [this, ssa, one = loading_.one()](const Node& found) {
    if (!found) return;
    linkSkill_ = platform::Node::copy(found, &node());
    linkSkill_->setName(ssa);
    auto manager = linkSkill_->component<LinkskillManagerMG00>();
    // takeLinkSkill turns down an appeal without a director, so a missing one is added before the
    // manager loads.
    if (!linkSkill_->component<platform::Director>()) linkSkill_->add<platform::Director>()->setManual(true);
    if (!manager) return linkSkill_->setActive(false);
    manager->DataLoad({this, [this, one = loading_.one()] { takeLinkSkill(); }}, false);
  };
  LoadStageAsset(kStageTimelines + platform::lowerCase(ssa) + ".prefab", GROUP, {this, arrived});
}

// Casts the appeal and keeps it inactive until it is wanted. m_linkskillPlayer is set only near
// the end, so HasLinkSkill stays false if a manager, director or timeline is lacking.
void TimelineManagerMG00::takeLinkSkill() {
  auto manager = linkSkill_->component<LinkskillManagerMG00>();
  auto player = linkSkill_->component<platform::Director>();
  linkSkill_->setActive(false);
  if (!manager || !player || !player->hasTimeline()) return;  // the appeal is staged without
  manager->m_parent = this;
  manager->Init();
  m_linkSkillCamera = manager->GetCamera();
  if (!m_linkSkillCamera && m_SACameraPrefab) m_linkSkillCamera = platform::Node::copy(m_SACameraPrefab);
  if (m_linkSkillCamera) m_linkSkillCamera->setActive(false);
  if (m_lowRes && m_linkSkillCamera) m_lowRes->SetRenderTexture(m_linkSkillCamera);

  std::vector<Dancer> order(dancers_.begin(), dancers_.end());
  // The first figure decides for all five: once it is set, a part without a figure of its own is
  // left unbound. Figures are swapped before sorting, so each one moves with her idol's name.
  if (appealFigures_[0])
    for (std::size_t part = 0; part < order.size(); ++part) order[part].figure = appealFigures_[part];
  auto place = [&](const Dancer& dancer) {
    return std::ranges::find(manager->cast(), dancer.name) - manager->cast().begin();
  };
  // Dancers are put in the order of the manager's cast. Those not in it get the position past its
  // end and, as the sort is stable, keep their order there: cast {a2, a1} and dancers a1, a2, a3
  // give a2, a1, a3, so "CharaA" is a2.
  std::ranges::stable_sort(order, {}, place);
  for (std::size_t part = 0; part < order.size(); ++part) {
    if (!order[part].figure) continue;
    player->bind(order[part].name, order[part].figure);
    player->bind(std::string("Chara") + static_cast<char>('A' + part), order[part].figure);
  }
  for (auto* other : {"Spotlight", "Baloon", "Sai", "CamM", "CamB", "Lose"})  // it has but one camera
    if (auto* track = player->track(other)) track->setEnabled(false);
  m_linkskillPlayer = player;
  // bindAll looks up the light only after loading, and finishLoading calls PostInit then; this
  // call is for a light that was already set.
  if (mColorLight) manager->PostInit();
}

// ---------------------------------------------------------------- all is there

platform::Routine TimelineManagerMG00::finishLoading() {
  while (loading_.any()) co_yield platform::Wait{};
  while (m_stm && !m_stm->IsLoadEnd()) co_yield platform::Wait{};
  // The order of the two waits matters: m_stm is set when the stage arrives, so testing it earlier
  // would pass over the textures. Bindings and camera references are made before the director is
  // rebuilt, and m_isLoadEnd comes last because the game polls it.
  fillAudience();
  bindAll();
  ReviveCameraShots();
  if (m_linkskillPlayer) linkSkill_->component<LinkskillManagerMG00>()->PostInit();
  _director->rebuild();
  m_muter = component<VexaRuntimeMuter>();
  if (m_muter) m_muter->Init();
  solo(m_stageType == StageType::Middle ? "CamM" : "CamB");
  m_time = m_supportTime = 0;
  m_isLoadEnd = true;
}

void TimelineManagerMG00::bindAll() {
  _mainCamera = node().find("TimelineCamera");
  auto light = node().find("Directional light");
  // This replaces a light given through SetDirLight, even with none if the template lacks the
  // node.
  mColorLight = light ? light->component<platform::Light>() : nullptr;
  for (std::size_t part = 0; part < dancers_.size(); ++part)
    if (dancers_[part].figure)
      _director->bind(std::string("Chara") + static_cast<char>('A' + part), dancers_[part].figure);
  equipSoloists();
  for (auto* camera : {"Spotlight", "Baloon", "Sai", "CamM", "CamB", "Lose", "Main", "MainEx"})
    _director->bind(camera, _mainCamera);
  if (m_lowRes) _director->bind("BlurTrack", m_lowRes);
}

// To those who sing alone in this show: a microphone, a lamp, perhaps in the colour of their unit, and a
// portrait on the stage's screen.
void TimelineManagerMG00::equipSoloists() {
  for (std::size_t part = 0; part < dancers_.size(); ++part) {
    // Makes the thing only if there is a place for it and the timeline has its track, such as
    // "HeldB" for part 1. Otherwise the result is empty, which the lamp below tests before use.
    auto give = [&](const char* kind, const char* thing, const Node& to) {
      std::string track = kind + std::string(1, static_cast<char>('A' + part));
      if (!to || !_director->track(track)) return Node();
      _director->bind(track, soloThings_.emplace_back(platform::Templates::create(thing, to)));
      return soloThings_.back();
    };
    const Node& figure = dancers_[part].figure;
    give("Held", "models/prop_microphone", figure ? figure->descendant("c_grip_r") : nullptr);
    give("Spot", "Prefabs/Stage/Parts/spot", figure);
    if (auto lamp = give("Unit", "Prefabs/Stage/Parts/unit", figure))
      lamp->component<VexaSpotLit>()->ShowUnit(dancers_[part].name);
  }
  // m_part must be 0 to 4; at() throws for anything else.
  for (auto& portrait : _validStage->componentsBelow<VexaStagePortrait>(true))
    portrait->Show(dancers_.at(static_cast<std::size_t>(portrait->m_part)).name);
}

// A timeline is loaded apart from the cameras that it means: they are found by the names of its shots.
void TimelineManagerMG00::ReviveCameraShots() {
  // Each shot gets a key of its own, even when two shots name the same camera. If no node has the
  // shot's name, the key is left without a reference.
  for (TimelineTrack* track : _director->tracks())
    for (auto* one : track->clips())
      if (auto* shot = dynamic_cast<platform::ShotClip*>(one)) {
        std::string name = shot->node().name();
        shot->camera = GetUniqueID();
        if (auto camera = node().find(name)) _director->setReference(shot->camera, camera);
      }
}

// Within a run the counter alone keeps the keys apart; time and chance separate one run from
// another. It is written in hexadecimal, so the first key begins "Japanese-MG00989680-".
std::string TimelineManagerMG00::GetUniqueID() {
  static std::uint32_t m_cnt = 10000000;
  constexpr std::int64_t kSince = 8 * 60 * 60;  // the years are counted from eight o'clock
  auto whole = [](double value) { return static_cast<std::int64_t>(std::nearbyint(value)); };
  auto now = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
  std::string id = platform::format("Japanese-MG00{0:X}-{1:X}-{2:X}-{3:X}", m_cnt++, whole(now) - kSince,
                                    whole(platform::Clock::time()), platform::Random::range(0, 1000000000));
  platform::Log::info("Generated Unique ID: " + id);
  return id;
}

// Before the template is packed: effects are named in place of being held.
void TimelineManagerMG00::ToAssetBundle() {
  auto name = [](Nodes& prefabs, Names& names) {
    names.assign(kVariants, "");
    for (std::size_t i = 0; i < prefabs.size() && i < names.size(); ++i)
      if (prefabs[i]) names[i] = prefabs[i]->name();
    prefabs.clear();
  };
  // The colours must be read before the names are taken, because that step clears _psyllium. A
  // prefab without sticks still adds an empty gradient, which keeps the indices in line with the
  // variants.
  m_gradient.clear();
  for (auto& effect : _psyllium) {
    auto sticks = effect ? effect->componentBelow<VexaPsylliumComponent>(true) : nullptr;
    m_gradient.push_back({});
    if (sticks && sticks->psyllium()) m_gradient.back().colors = sticks->psyllium()->startColors();
  }
  name(_baloon, m_baloonAB);
  name(_psyllium, m_psylliumAB);
  name(_spotlight, m_spotlightAB);
  name(_laser, m_laserAB);
}

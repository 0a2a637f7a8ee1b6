/*
 * Loads a special appeal's timeline, stage, camera and effects, and ties them together. DataLoad()
 * starts the loads, and each result is copied below this node as it arrives. waitForAll() then
 * calls loadend, after which Init() can bind the camera and hang the effects on their parents.
 * PostInit() comes last, because it needs the light of the live stage in m_parent.
 */
#include "game/minigame/live/stage/link_skill_stage.h"

#include "game/minigame/common/timeline/effect_track.h"
#include "game/minigame/live/stage/live_stage.h"
#include "platform/particles/particle_system.h"

KNOWN(LinkskillManagerMG00)

using platform::Callback;

// ---------------------------------------------------------------- loading

void LinkskillManagerMG00::DataLoad(Callback<> loadend, bool debug) {
  if (!debug) {
    // The lambda never reads `one`; it only carries it along, and waitForAll() goes by
    // loading_.any().
    auto take = [this, one = loading_.one()](const Node& timeline) {
      auto director = component<platform::Director>();
      if (!director || !timeline) return;
      director->setTimeline(timeline);
      ReviveVexaTimelineEffects(*director);
    };
    LoadStageTimeline(node().name(), GROUP, {this, take});
  }
  load(m_stageAB, m_stagePrefab, &LinkskillManagerMG00::takeStage);
  load(m_cameraAB, m_cameraPrefab, &LinkskillManagerMG00::takeCamera);
  for (std::size_t i = 0; i < m_effects.size(); ++i) {
    // The effect is remembered by its index, so m_effects must keep its order until everything has
    // arrived.
    auto take = [this, i, one = loading_.one()](const Node& effect) {
      if (effect) m_effects[i].m_go = platform::Node::copy(m_effects[i].m_prefab = effect, &node());
    };
    if (m_effects[i].m_prefab)
      take(m_effects[i].m_prefab);
    else if (!m_effects[i].m_AB.empty())
      LoadStageAsset(kStageEffects + m_effects[i].m_AB + ".prefab", GROUP, {this, take});
  }
  // With debug there is no waiting: loadend runs before DataLoad() returns.
  if (debug) return loadend();
  startRoutine(waitForAll(std::move(loadend)));
}

// By its file when it has one, else from the template at hand.
void LinkskillManagerMG00::load(const std::string& file, const Node& prefab,
                                void (LinkskillManagerMG00::*take)(const Node&)) {
  auto arrived = [this, take, one = loading_.one()](const Node& found) {
    if (found) (this->*take)(found);
  };
  // A file name wins over the template. With neither, `arrived` gets an empty node and passes it
  // over.
  file.empty() ? arrived(prefab) : LoadStageAsset(kStageFolder + file + ".prefab", GROUP, {this, arrived});
}

// A routine outlives the call that starts it, so it takes loadend by value.
platform::Routine LinkskillManagerMG00::waitForAll(Callback<> loadend) {
  while (loading_.any()) co_yield platform::Wait{};
  // Set before loadend, so that whatever this calls already finds the loading finished.
  m_isLoadEnd = true;
  loadend();
}

void LinkskillManagerMG00::takeCamera(const Node& camera) {
  m_cameraGo = platform::Node::copy(camera, &node());
  m_cameraGo->setName(camera->name());  // effects hang on it by that name
}

void LinkskillManagerMG00::ReviveVexaTimelineEffects(platform::Director& director) const {
  for (auto* track : director.tracks()) {
    if (!dynamic_cast<VexaTimelineEffectTrack*>(track)) continue;
    for (auto* one : track->clips()) {
      auto* clip = dynamic_cast<VexaTimelineEffectClip*>(one);
      if (!clip) continue;
      // The new id is the key under which the director keeps the node for this clip. It must be
      // set before setReference() uses it.
      clip->m_position = TimelineManagerMG00::GetUniqueID();
      // Only direct children are compared. A clip whose name isn't among them gets no reference.
      auto place = std::ranges::find(node().children(), clip->node().name(), &platform::Node::name);
      if (place != node().children().end()) director.setReference(clip->m_position, *place);
    }
  }
}

// ---------------------------------------------------------------- putting it together

void LinkskillManagerMG00::Init() {
  _d = component<platform::Director>();
  // Comes before the bindings and before attach(), which both need the camera.
  if (!m_cameraGo) m_cameraGo = node().find("TimelineCamera");  // one that it brings along
  Bind(m_cameraGo, "Camera");
  Bind(m_cameraGo, "CameraEffect");
  for (auto& effect : m_effects) {
    if (!effect.m_go) continue;
    if (auto particles = effect.m_go->component<platform::ParticleSystem>()) particles->setPlaysAtOnce(false);
    BindEffect(effect);
    attach(effect);
  }
}

void LinkskillManagerMG00::attach(EffectParam& effect) {
  if (effect.m_parent.empty()) return;
  // The camera is asked first, so an effect with the same name as the camera can't become the
  // parent.
  if (m_cameraGo && effect.m_parent == m_cameraGo->name()) return effect.m_go->setParent(m_cameraGo);
  auto parent = std::ranges::find_if(m_effects, [&](auto& other) {
    // An effect that names itself as its parent must not be hung below itself. If no other fits,
    // it stays where it is.
    return other.m_go && other.m_name == effect.m_parent && &other != &effect;
  });
  if (parent != m_effects.end()) effect.m_go->setParent(parent->m_go, false);
}

void LinkskillManagerMG00::PostInit() {
  if (!m_parent) return;
  if (auto light = m_parent->DirLight()) Bind(&light->node(), "Light");
}

bool LinkskillManagerMG00::SetActive(bool v) {
  if (m_stage) m_stage->setActive(v);
  return bool(m_stage);
}

void LinkskillManagerMG00::ToAssetBundle() {
  for (auto& effect : m_effects) BaseTimelineManager::ToAssetBundle(effect);
  if (m_stagePrefab) m_stageAB = m_stagePrefab->name();
  if (m_cameraPrefab) m_cameraAB = m_cameraPrefab->name();
  // The names have to be read before this. From then on load() finds a file name and goes by it.
  m_stagePrefab = m_cameraPrefab = nullptr;
}

void LinkskillManagerMG00::update() {
  // The exchange takes the flag down, so this happens once and not in each frame.
  if (std::exchange(m_doInit, false)) DataLoad({this, [this] { Init(); }}, true);
}

// DataLoad() asks for its files under the same group name, which is what releases them here.
void LinkskillManagerMG00::destroy() { Vexa::Util::Loader::Manager::UnLoadGroup(GROUP); }

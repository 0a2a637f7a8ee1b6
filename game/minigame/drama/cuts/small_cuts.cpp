/*
 * Builds small scenes with copies of the idols, at a place of their own, and asks for photos of
 * them. `Make` loads or assembles the node, `SetActors` says who acts, and `initDirector` finds or
 * loads the timeline before `initCore` binds camera, doubles, sets and effects to it. With
 * `loadOnly`, as `LoadAB` uses it, things are fetched but not placed or bound. The loads a node
 * starts for itself hold a token of `loading_`, which tells the waiting routine when all have been
 * answered.
 */
#include "game/minigame/drama/cuts/small_cuts.h"

#include "framework/core/scene_object.h"
#include "game/chara/cat_eye_controller.h"
#include "platform/animation/animator.h"
#include "platform/core/log.h"
#include "platform/particles/particle_system.h"
#include "platform/render/camera.h"

// What is missing costs only itself: the photos are taken once all that was asked for has been answered.

KNOWN(TimelineManagerActionTiny)

using platform::Log;
using platform::Ref;
using platform::Templates;
using platform::Vec3;

namespace {

constexpr const char* kRoles = "ABCDE";
constexpr const char* kOwnFolder = "Prefabs/Cuts/";
constexpr std::string_view kSet = "Stage ", kProp = "Prop ";  // so begin the tracks of what a page names
constexpr Vec3 kFilmPlace{0, -8000, 0};

std::string roleName(std::size_t role) { return std::string(1, kRoles[role]); }

}  // namespace

void TimelineManagerActionTiny::Make(const std::string& name, const Node& parent, Made act) {
  auto make = [name, act, under = parent](const Node& found) {
    if (!act) return;  // nobody would remove them
    // A prefab isn't needed if the name has a page under "shows/": the common "Cuts" node is then
    // copied and given the name, by which `initDirector` later finds the page.
    bool hasPage = Templates::exists("shows/" + platform::lowerCase(name));
    if (!found && !hasPage) return Log::warning("There are no cuts " + name), act(nullptr);
    auto made = platform::Node::copy(found ? found : Templates::get(std::string(kOwnFolder) + "Cuts"), under);
    made->setName(name);
    act(made->component<TimelineManagerActionTiny>());
  };
  LoadTemplate(TIMELINE_PATH + name + ".prefab", "", GROUP, platform::Callback<Node>::always(make));
}

void TimelineManagerActionTiny::SetActors(const std::vector<Node>& figures) {
  Node* places[] = {&_A, &_B, &_C, &_D, &_E};
  // Roles without a figure become null, which `makeDoubles` passes over; figures after the fifth
  // are ignored.
  for (std::size_t i = 0; i < std::size(places); ++i) *places[i] = i < figures.size() ? figures[i] : nullptr;
}

void TimelineManagerActionTiny::awake() {
  m_doInit = m_initialized = false;
  // Wherever it hangs, what it films has its own size.
  node().setPosition(kFilmPlace);
  node().setRotation({1, 0, 0, 0});
  // Cancels the parents' scale: under a parent of scale 2 and with 1 of its own, this gives 1 / 2,
  // and the whole is 1 again.
  node().setLocalScale(node().localScale() / node().scale());
}

void TimelineManagerActionTiny::enable() {
  // Set once this node's own camera has drawn; other cameras neither set nor clear it. The
  // listener stays only while the node is enabled.
  auto look = [this](platform::Camera& camera) { isDrawn_ |= &camera.node() == m_cameraGo.get(); };
  listener_ = platform::Camera::afterDrawing().add({this, look});
}
void TimelineManagerActionTiny::disable() { platform::Camera::afterDrawing().remove(listener_); }

void TimelineManagerActionTiny::update() {
  if (m_doInit) GetRenderTextures();
  m_doInit = false;
}

void TimelineManagerActionTiny::destroy() { Vexa::Util::Loader::Manager::UnLoadGroup(GROUP); }

// ---------------------------------------------------------------- loading

void TimelineManagerActionTiny::LoadAB() {
  Log::info("!!!LoadAB");
  m_isABEnd = false;
  m_loadAB = true;
  // Has to come before the routine starts: it makes the requests, and with none underway the wait
  // would end at once.
  initDirector(true);
  startRoutine(waitForLoads());
}

platform::Routine TimelineManagerActionTiny::waitForLoads() {
  while (loading_.any()) co_yield platform::Wait{};
  m_isABEnd = true;
}

void TimelineManagerActionTiny::initDirector(bool loadOnly) {
  _d = component<platform::Director>();
  if (_d) {
    _d->setEnabled(true);
    return initCore(loadOnly);
  }
  // No Director is added when only loading: the next full call would find it above and return
  // without asking for the timeline.
  if (!loadOnly) {
    _d = node().add<platform::Director>();
    _d->setManual(true);
  }
  // `one` lives on while `initCore` makes further requests, so `loading_` doesn't run empty
  // between the timeline and what it calls for.
  auto take = [this, loadOnly, one = loading_.one()](const Node& timeline) {
    if (!timeline) return;
    nameSets(timeline);
    if (_d) _d->setTimeline(timeline);
    initCore(loadOnly);
  };
  const std::string& name = node().name();
  LoadTemplate(TIMELINE_PATH + name + "_p.playable", "shows/" + platform::lowerCase(name), GROUP,
               {this, take});
}

void TimelineManagerActionTiny::initCore(bool loadOnly) {
  if (!loadOnly) {
    makeCamera();
    BindCharacters();
  }
  initBackgrounds(loadOnly);
  initEffects(loadOnly);
}

// A page names its sets by the tracks that show them.
void TimelineManagerActionTiny::nameSets(const Node& timeline) {
  for (const platform::Node* track : timeline->children())
    if (track->name().starts_with(kSet) &&
        std::ranges::find(m_bgs, track->name(), &BackgroundParam::m_name) == m_bgs.end())
      m_bgs.push_back(
          {.m_name = track->name(), .m_prefab = {}, .m_go = {}, .m_AB = track->name().substr(kSet.size())});
}

void TimelineManagerActionTiny::initBackgrounds(bool loadOnly) {
  for (std::size_t i = 0; i < m_bgs.size(); ++i) {
    const BackgroundParam& entry = m_bgs[i];
    if (entry.m_go) {
      if (!loadOnly) Bind(entry.m_go, entry.m_name);
      continue;
    }
    // Takes the index, not a reference, because `nameSets` can grow `m_bgs` and move its entries
    // before the answer comes.
    auto place = [this, i, loadOnly, one = loading_.one()](const Node& found) {
      if (found && !loadOnly) placeBackground(m_bgs[i], found);
    };
    const char* folder = entry.m_AB.find("ch_obj") != std::string::npos ? OBJ_PATH : STAGE_PATH;
    if (!entry.m_AB.empty())
      LoadTemplate(folder + entry.m_AB + ".prefab", kOwnFolder + entry.m_AB, GROUP, {this, place});
    else
      place(entry.m_prefab);
  }
}

void TimelineManagerActionTiny::initEffects(bool loadOnly) {
  for (std::size_t i = 0; i < m_effects.size(); ++i) {
    const EffectParam& entry = m_effects[i];
    if (entry.m_go) {
      if (!loadOnly) Bind(entry.m_go, entry.m_name);
      continue;
    }
    auto place = [this, i, loadOnly, one = loading_.one()](const Node& found) {
      if (!found) return;
      m_effects[i].m_prefab = found;
      if (!loadOnly) placeEffect(m_effects[i], found);
    };
    if (!entry.m_AB.empty()) {
      Log::info("load effect " + entry.m_AB);
      LoadTemplate(EFFECT_PATH + entry.m_AB + ".prefab", kOwnFolder + entry.m_AB, GROUP, {this, place});
    } else {
      place(entry.m_prefab);
    }
  }
}

// ---------------------------------------------------------------- what stands in the picture

void TimelineManagerActionTiny::makeCamera() {
  // Made once; later calls only bind it again. Its mask lets it draw just the layer `kLayer`.
  if (!m_cameraGo && m_cameraPrefab) {
    m_cameraGo = platform::Node::copy(m_cameraPrefab, &node());
    if (auto camera = m_cameraGo->component<platform::Camera>()) camera->setCullingMask(1u << kLayer);
  }
  Bind(m_cameraGo, "Camera");
  Bind(m_cameraGo, "CameraFx");
}

void TimelineManagerActionTiny::placeBackground(BackgroundParam& entry, const Node& data) {
  // "Stage park/lamp" means the track "Stage park" and the child "lamp". Without data, the copy
  // belonging to the entry "Stage park" is used; without a slash, the whole copy is moved.
  std::size_t slash = entry.m_name.find('/');
  std::string track = entry.m_name.substr(0, slash);
  Node made;
  if (data) {
    made = platform::Node::copy(data, &node());
    made->setActive(true);
  } else if (auto owner = std::ranges::find(m_bgs, track, &BackgroundParam::m_name); owner != m_bgs.end()) {
    made = owner->m_go;
  }
  if (!made) return;
  // What isn't the stage itself waits out of sight until the timeline moves it.
  if (auto scale = made->find("scale"); scale && !entry.isStage()) scale->setLocalPosition({0, -10000, 0});
  Node moved = slash == std::string::npos ? made : made->find(entry.m_name.substr(slash + 1));
  Bind(moved, track);
  Bind(moved, track + "Anim");
  // The whole copy, even when only a part of it is moved; it may be shared with the entry that
  // owns it.
  entry.m_go = made;
}

// What is made for others, and parts of it.
void TimelineManagerActionTiny::InitBG2() {
  for (auto& entry : m_bgs)
    if (!entry.m_prefab && entry.m_AB.empty()) placeBackground(entry, nullptr);
}

void TimelineManagerActionTiny::placeEffect(EffectParam& entry, const Node& data) {
  if (!m_cameraGo) {
    Log::info("create Camera");
    makeCamera();
  }
  entry.m_go = platform::Node::copy(data, m_cameraGo ? m_cameraGo : Node(&node()));
  if (auto particles = entry.m_go->component<platform::ParticleSystem>()) particles->setPlaysAtOnce(false);
  BindEffect(entry);
}

void TimelineManagerActionTiny::HideAllStages() {
  for (auto& entry : m_bgs)
    if (entry.m_go && entry.isStage()) entry.m_go->setActive(false);
}

void TimelineManagerActionTiny::ToAssetBundle() {
  for (auto& entry : m_bgs) entry.ToAssetBundle();
  for (auto& effect : m_effects) BaseTimelineManager::ToAssetBundle(effect);
}

// ---------------------------------------------------------------- who acts

void TimelineManagerActionTiny::makeDoubles() {
  const Node idols[] = {_A, _B, _C, _D, _E};
  for (std::size_t role = 0; role < doubles_.size(); ++role) {
    // Old doubles go first, so a second call leaves no more than one per role; a role without an
    // idol ends with null.
    if (doubles_[role]) doubles_[role]->remove();
    doubles_[role] = nullptr;
    if (!idols[role]) continue;
    Node& made = doubles_[role] = platform::Node::copy(idols[role], &node());
    QRVFW::Common::ResetLocalTransform(*made);
    made->setActive(true);
    // The timeline poses the copy, so its own animator must not.
    if (auto own = made->component<platform::Animator>()) own->setEnabled(false);
    if (auto face = made->componentBelow<CatEyeController>(true)) {
      face->CollectMaterials();
      face->m_mabataki = false;  // no photo catches a blink
    }
  }
}

void TimelineManagerActionTiny::BindCharacters() {
  makeDoubles();
  for (std::size_t role = 0; role < doubles_.size(); ++role) {
    Bind(doubles_[role], roleName(role) + "_OK");
    InitShape(doubles_[role]);
  }
  // All names are freed before the first is bound. Just "_OK" is used here; there is no version
  // for failure.
  for (bool reset : {true, false})
    for (std::size_t role = 0; role < doubles_.size(); ++role)
      bindShape(doubles_[role], roleName(role), reset);
  giveThings();
}

// "Prop A letter": she holds it before her chest, or it flies about her.
void TimelineManagerActionTiny::giveThings() {
  constexpr Vec3 kInHands{0, 0.8f, 0.3f};
  if (!_d) return;
  for (auto* track : _d->tracks()) {
    const std::string& name = track->name();
    // In "Prop A letter" the role stands at index 5 and the thing begins at 7, so at least 8
    // characters are needed. A letter outside A to E leaves `actor` null.
    if (!name.starts_with(kProp) || name.size() < kProp.size() + 3) continue;
    std::size_t role = std::string_view(kRoles).find(name[kProp.size()]);
    Node actor = role < doubles_.size() ? doubles_[role] : nullptr;
    Node chest = actor ? actor->descendant("j_chest_c") : nullptr;
    std::string what = name.substr(kProp.size() + 2), model = "models/prop_" + what;
    if (!Templates::exists(model)) model = kOwnFolder + what;
    if (!chest || !Templates::exists(model)) continue;
    // `kInHands` is measured from the actor in her bind pose; only then does the thing move under
    // the chest bone, which carries it along.
    GoToBindPose(actor);
    Node thing = Templates::create(model, actor);
    thing->setLocalPosition(kInHands);
    thing->setParent(chest);
    Bind(thing, name);
  }
}

void TimelineManagerActionTiny::bindShape(const Node& go, const std::string& role, bool reset) {
  auto mesh = go && _d ? go->find("mesh") : nullptr;
  // Figures with just three parts are freed but not bound, so their parts follow no track from
  // here.
  if (!mesh || (!reset && mesh->children().size() == 3)) return;
  for (std::size_t i = 0; i < mesh->children().size(); ++i) {
    Node part = mesh->children()[i];
    std::string track = role + "_" + part->name() + (i > 2 ? "_1" : "");
    Bind(reset ? nullptr : part, track);
    Bind(reset ? nullptr : part, track + "_OK");
  }
}

void TimelineManagerActionTiny::SetTime(double t) {
  // Looked up late if need be, so a node with its own Director can be moved before `initDirector`;
  // without one nothing happens.
  if (!_d) _d = component<platform::Director>();
  if (!_d) return;
  _d->setTime(t);
  _d->evaluate();
}

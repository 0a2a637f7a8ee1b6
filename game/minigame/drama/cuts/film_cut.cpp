/*
 * Plays one cut of a film by binding actors, sets, effects and markers to the tracks of its
 * Director. When asked, `update` runs `Init`, which binds what is already there and starts loads
 * whose answers copy and bind the rest. The validity, clip and outcome of a role choose between
 * its "_OK" and "_NG" tracks and its marker. `Init` may run again after they change: sets and
 * effects already made are then bound anew, not copied twice.
 */
#include "game/minigame/drama/cuts/film_cut.h"

#include "game/minigame/drama/cuts/acting_film.h"
#include "game/minigame/drama/cuts/small_cuts.h"
#include "platform/core/log.h"
#include "platform/particles/particle_system.h"

KNOWN(TimelineManagerActionEx)

using platform::Log;
using Cut = TimelineManagerActionEx;

// The order must match `kLetters`: `roleOf` uses a letter's place there as the index here, and
// `bindSites` picks markers by the same index.
const Cut::Role Cut::kRoles[5] = {{&Cut::_A, &Cut::_validA, &Cut::_clipA, &Cut::_outcomeA},
                                  {&Cut::_B, &Cut::_validB, &Cut::_clipB, &Cut::_outcomeB},
                                  {&Cut::_C, &Cut::_validC, &Cut::_clipC, &Cut::_outcomeC},
                                  {&Cut::_D, &Cut::_validD, &Cut::_clipD, &Cut::_outcomeD},
                                  {&Cut::_E, &Cut::_validE, &Cut::_clipE, &Cut::_outcomeE}};

namespace {

constexpr std::string_view kLetters = "ABCDE";
std::string letterOf(std::size_t role) { return std::string(1, kLetters[role]); }
std::string otherThan(const std::string& clip) { return clip == "NG" ? "OK" : "NG"; }

}  // namespace

// ---------------------------------------------------------------- roles

const Cut::Role* Cut::roleOf(const std::string& letter) {
  // Only a single letter counts, so "A_OK" or an empty string ends in npos and callers get null.
  std::size_t place = letter.size() == 1 ? kLetters.find(letter[0]) : std::string_view::npos;
  return place == std::string_view::npos ? nullptr : &kRoles[place];
}

VexaActorManager::Actor Cut::original(const char* base) const {
  return m_parent && m_parent->m_actMng ? m_parent->m_actMng->GetOriginalActor(base) : nullptr;
}

// Goes by the role she plays, not by who she is: when C plays A, `_validA` answers for her.
bool Cut::ValidCharacter(const VexaActorManager::Actor& actor) const {
  const Role* role = actor ? roleOf(actor->m_destId) : nullptr;
  return role && this->*role->valid;
}

void Cut::SetWorkmanshipFlag(const VexaActorManager::Actor& actor, Outcome flag) {
  const Role* role = actor ? roleOf(actor->m_destId) : nullptr;
  if (!role) return;
  this->*role->outcome = flag;
  // The tracks know just two versions, so every outcome but NG plays "_OK"; the exact outcome
  // matters again in `bindSites`.
  this->*role->clip = flag == Outcome::NG ? "NG" : "OK";
}

Cut::Outcome Cut::outcomeOf(char letter) const {
  const Role* role = roleOf(std::string(1, letter));
  return role ? this->*role->outcome : Outcome::NG;
}

Cut::Node Cut::actorOf(char letter) const {
  const Role* role = roleOf(std::string(1, letter));
  return role ? this->*role->actor : Node();
}

Cut::Node Cut::subtitle() const { return m_parent ? m_parent->_subtitle : _subtitle; }

bool Cut::IsTrackValid(const std::string& trackName) const {
  auto found = m_siteDic.find(trackName);
  return found != m_siteDic.end() && found->second;
}

void Cut::AddRenderTexture(const std::shared_ptr<platform::Texture>& rt, const std::string& chara) {
  if (!m_parent || !m_parent->m_actMng) return;
  const ActionResult result{rt, chara};
  // The cut's own list keeps the photo alive; the debug list holds it weakly, so an entry there
  // can outlast its texture.
  m_coreResult[m_parent->m_actMng->GetActorOriginalIndex(chara)].push_back(result);
  m_debugResult.list.emplace_back(result);
}

// ---------------------------------------------------------------- setting up

void Cut::Init() {
  _d = component<platform::Director>();
  if (m_cam) {
    Bind(m_cam, "Cam");
    Bind(m_cam, "CamFx");
  }
  InitBG();
  BindCharacters();
  initEffects();
  bindSites();
  m_initialized = true;
  if (_d) _d->rebuild();
  if (m_parent) m_parent->InitSkipPoints(m_index);
  for (const Role& role : kRoles) TimelineManagerActionTiny::GoToBindPose(this->*role.actor);
}

// An entry goes one of three ways: an existing copy is bound again, a prefab without `m_AB` is
// placed at once, and the rest is loaded. The callback carries `one`, so `loading_` counts the
// load as underway until it is answered.
void Cut::InitBG() {
  for (std::size_t i = 0; i < m_bgs.size(); ++i) {
    const BackgroundParam& entry = m_bgs[i];
    if (entry.m_go)
      BindEx(entry.m_go, entry.m_name);
    else if (entry.m_AB.empty())
      placeBackground(m_bgs[i], entry.m_prefab);
    else
      LoadTemplate(
          entry.m_AB + ".prefab", "Prefabs/Cuts/" + entry.m_AB, GROUP,
          {this, [this, i, one = loading_.one()](const Node& found) { placeBackground(m_bgs[i], found); }});
  }
}

void Cut::initEffects() {
  for (std::size_t i = 0; i < m_effects.size(); ++i) {
    const EffectParam& entry = m_effects[i];
    if (entry.m_go)
      BindEx(entry.m_go, entry.m_name);
    else if (entry.m_AB.empty())
      placeEffect(m_effects[i], entry.m_prefab);
    else
      LoadTemplate(
          entry.m_AB + ".prefab", "Prefabs/Cuts/" + entry.m_AB, GROUP,
          {this, [this, i, one = loading_.one()](const Node& found) { placeEffect(m_effects[i], found); }});
  }
}

void Cut::placeBackground(BackgroundParam& entry, const Node& data) {
  if (!data) return;
  entry.m_go = platform::Node::copy(data, &node());
  // What isn't the stage itself waits out of sight until the timeline moves it.
  if (auto scale = entry.m_go->find("scale"); scale && !entry.isStage())
    scale->setLocalPosition({0, -10000, 0});
  bindMade(entry.m_go, entry.m_name);
}

void Cut::placeEffect(EffectParam& entry, const Node& data) {
  if (!data) return;
  entry.m_go = platform::Node::copy(data, &node());
  if (auto particles = entry.m_go->component<platform::ParticleSystem>()) particles->setPlaysAtOnce(false);
  bindMade(entry.m_go, entry.m_name);
}

// Tracks may use the plain name or the one with "Anim"; the last call picks the role's version if
// the name begins with a role, as "B_lamp" does.
void Cut::bindMade(const Node& made, const std::string& name) {
  Bind(made, name);
  Bind(made, name + "Anim");
  BindEx(made, name);
}

// ---------------------------------------------------------------- binding

void Cut::BindEx(const Node& go, const std::string& attr) {
  // With "B_lamp", B acting and her clip "OK", "B_lamp_NG" is emptied and "B_lamp_OK" gets the
  // node. A name without an underscore, or whose role doesn't act, goes to the track of exactly
  // that name.
  std::size_t sign = attr.find('_');
  const Role* role = sign == std::string::npos ? nullptr : roleOf(attr.substr(0, sign));
  if (!role || !(this->*role->valid)) {
    Bind(go, attr);
    return;
  }
  const std::string& clip = this->*role->clip;
  if (clip.empty()) Log::warning("Timeline Manager Action:clip is empty!");
  Bind(nullptr, attr + "_" + otherThan(clip));
  Bind(go, attr + "_" + clip);
}

void Cut::BindShape(const Node& go, const std::string& attr0, const std::string& success, bool reset) {
  auto mesh = go ? go->find("mesh") : nullptr;
  if (!mesh) return;
  for (std::size_t i = 0; i < mesh->children().size(); ++i) {
    Node part = mesh->children()[i];
    // Parts after the third get "_1": a second "hair" in fourth place becomes "A_hair_1" and
    // leaves "A_hair" to the first.
    std::string name = attr0 + "_" + part->name() + (i > 2 ? "_1" : "");
    Bind(reset ? nullptr : part, name);
    Bind(reset ? nullptr : part, name + "_" + success);
  }
}

void Cut::BindCharacters() {
  for (std::size_t i = 0; i < std::size(kRoles); ++i) {
    for (const char* clip : {"_OK", "_NG"}) Bind(nullptr, letterOf(i) + clip);
    Bind(this->*kRoles[i].actor, letterOf(i) + "_" + this->*kRoles[i].clip);
  }
  // Both clears come before the binding because `BindShape` also touches the name without a clip:
  // a clear that ran last would empty the "A_hair" just bound.
  auto each = [&](const char* clip, bool reset) {
    for (std::size_t i = 0; i < std::size(kRoles); ++i)
      if (this->*kRoles[i].valid)
        BindShape(this->*kRoles[i].actor, letterOf(i), clip ? clip : this->*kRoles[i].clip, reset);
  };
  each("NG", true);
  each("OK", true);
  each(nullptr, false);
}

// The markers that tell how each one did.
void Cut::bindSites() {
  // Emptied before the early return, so in a full movie or without a film `IsTrackValid` is false
  // for every name.
  m_siteDic.clear();
  if (!m_parent || m_parent->_fullMovie) return Log::info("<color=red>init siteDic failure!</color>");
  Log::info("<color=orange>init siteDic OK!</color>");
  for (auto& marker : m_parent->_site)
    if (marker) marker->setActive(false);
  for (const char* clip : {"", "_OK", "_NG"})
    for (char letter : kLetters) Bind(nullptr, std::string("Lock") + letter + clip);
  for (bool ofClip : {true, false})
    for (std::size_t i = 0; i < std::size(kRoles); ++i) {
      // Markers lie in groups of five, one group per outcome. GOOD counts as 2, so A doing GOOD
      // takes 2 * 5 + 0 = 10. A place past the end of `_site` gives null.
      std::size_t site = static_cast<std::size_t>(this->*kRoles[i].outcome) * std::size(kRoles) + i;
      bindSite("Lock" + letterOf(i) + (ofClip ? "_" + this->*kRoles[i].clip : ""),
               site < m_parent->_site.size() ? m_parent->_site[site] : nullptr);
    }
}

void Cut::bindSite(const std::string& track, const Node& marker) {
  if (Bind(marker, track)) m_siteDic[track] = true;
}

// ---------------------------------------------------------------- playing

void Cut::SetTime(double t) {
  if (!_d) _d = component<platform::Director>();
  if (!_d) return;
  _d->setTime(t);
  _d->evaluate();
}

void Cut::enable() {
  constexpr double kBeginning = 0.01;
  // Also hides actors whose role is idle here, whatever an earlier cut left visible.
  for (const Role& role : kRoles)
    if (auto& actor = this->*role.actor) actor->setActive(this->*role.valid);
  SetTime(kBeginning);
}

void Cut::update() {
  // The flag falls before `Init` runs, so a request made meanwhile is kept for the next update.
  if (std::exchange(m_doInit, false)) Init();
  if (!_d) _d = component<platform::Director>();
  m_isLoadEnd = m_initialized && !loading_.any();
}

void Cut::destroy() { Vexa::Util::Loader::Manager::UnLoadGroup(GROUP); }

void Cut::HideAllStages() {
  for (auto& entry : m_bgs)
    if (entry.m_go && entry.isStage()) entry.m_go->setActive(false);
}

void Cut::ToAssetBundle() {
  for (auto& entry : m_bgs) entry.ToAssetBundle();
  for (auto& effect : m_effects) BaseTimelineManager::ToAssetBundle(effect);
}

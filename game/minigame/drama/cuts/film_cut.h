#pragma once

// Nothing in the game leads here so far.

#include <map>

#include "game/common/load_template.h"
#include "game/minigame/common/timeline/acting_cut.h"
#include "game/minigame/common/timeline/base_timeline_manager.h"
#include "game/minigame/drama/cuts/actors.h"
#include "game/minigame/drama/cuts/background.h"
#include "platform/render/texture.h"

class TimelineManagerAction;

// A photo of an actor, taken while a film plays.
struct ActionResult {
  std::shared_ptr<platform::Texture> m_rentex;
  std::string m_chara;  // the role, "A" to "E"
};

// What has been photographed, for whoever looks into a running film. It keeps no photo alive.
struct ActionResults {
  struct Entry {
    Entry(const ActionResult& result) : m_rentex(result.m_rentex), m_chara(result.m_chara) {}
    std::weak_ptr<platform::Texture> m_rentex;
    std::string m_chara;
  };
  std::vector<Entry> list;
};

// One cut of a film. Each role has two versions of its tracks, "..._OK" and "..._NG": how she did decides
// which one plays. A film (TimelineManagerAction) casts it and moves its time; it can also stand alone.
class TimelineManagerActionEx final : public BaseTimelineManager, public ActingCut {
 public:
  static constexpr const char* GROUP = "MG01Timeline";
  using Outcome = ActingCut::Outcome;
  using Results = std::map<int, std::vector<ActionResult>>;  // by idol, 0 to 4
  FIELDS_AFTER(BaseTimelineManager, m_bgs, _cutNumber, _subtitle, _validA, _clipA, _outcomeA, _validB, _clipB,
               _outcomeB, _validC, _clipC, _outcomeC, _validD, _clipD, _outcomeD, _validE, _clipE, _outcomeE)

  int m_index = -1;
  Node m_cam;               // the film's
  Node _A, _B, _C, _D, _E;  // who plays the roles
  platform::Ref<TimelineManagerAction> m_parent;
  std::string _cutNumber;  // its place in the story, from "1"
  Node _subtitle;          // where lines are read when it stands alone
  bool _validA = false, _validB = false, _validC = false, _validD = false,
       _validE = false;  // whether the role acts
  std::string _clipA = "OK", _clipB = "OK", _clipC = "OK", _clipD = "OK", _clipE = "OK";
  Outcome _outcomeA = Outcome::OK, _outcomeB = Outcome::OK, _outcomeC = Outcome::OK, _outcomeD = Outcome::OK,
          _outcomeE = Outcome::OK;

  void Init();
  bool initialized() const { return m_initialized; }
  void SetTime(double t);
  double Duration() const { return _d ? _d->duration() : 0; }
  double Frame() const { return Duration() * 60; }

  // Whether the lock track of that name shows a marker.
  bool IsTrackValid(const std::string& trackName) const;
  // Whether her role acts here; false for nobody.
  bool ValidCharacter(const VexaActorManager::Actor& actor) const;
  // How she does. The tracks follow when `Init` runs next.
  void SetWorkmanshipFlag(const VexaActorManager::Actor& actor, Outcome flag);
  // The same by who she is, whatever she plays.
  bool ValidA() const { return ValidCharacter(original("A")); }
  bool ValidB() const { return ValidCharacter(original("B")); }
  bool ValidC() const { return ValidCharacter(original("C")); }
  bool ValidD() const { return ValidCharacter(original("D")); }
  bool ValidE() const { return ValidCharacter(original("E")); }
  void SetWorkmanshipA(Outcome flag) { SetWorkmanshipFlag(original("A"), flag); }
  void SetWorkmanshipB(Outcome flag) { SetWorkmanshipFlag(original("B"), flag); }
  void SetWorkmanshipC(Outcome flag) { SetWorkmanshipFlag(original("C"), flag); }
  void SetWorkmanshipD(Outcome flag) { SetWorkmanshipFlag(original("D"), flag); }
  void SetWorkmanshipE(Outcome flag) { SetWorkmanshipFlag(original("E"), flag); }

  // Files a photo under who plays that role.
  void AddRenderTexture(const std::shared_ptr<platform::Texture>& rt, const std::string& chara);
  const Results& coreResult() const { return m_coreResult; }
  void ClearResult() { m_coreResult.clear(); }
  ActionResults m_debugResult;  // all photos in their order

  void BindCharacters();
  // All parts of a figure's mesh, "A_hair" and "A_hair_OK"; with `reset` they are set free.
  void BindShape(const Node& go, const std::string& attr0, const std::string& success, bool reset);
  // "B_lamp" goes to the version that B plays.
  void BindEx(const Node& go, const std::string& attr);
  void InitBG();
  void HideAllStages();
  void Release() { node().setActive(false); }
  void ToAssetBundle();

  Node actorOf(char role) const;
  Outcome outcomeOf(char role) const override;
  Node subtitle() const override;

  void awake() override { m_initialized = false; }
  void enable() override;
  void update() override;
  void destroy() override;

 private:
  // What belongs to a role.
  struct Role {
    Node TimelineManagerActionEx::* actor;
    bool TimelineManagerActionEx::* valid;
    std::string TimelineManagerActionEx::* clip;
    Outcome TimelineManagerActionEx::* outcome;
  };
  static const Role kRoles[5];
  static const Role* roleOf(const std::string& letter);

  VexaActorManager::Actor original(const char* base) const;
  void initEffects();
  void bindSites();
  void bindSite(const std::string& track, const Node& marker);
  void placeBackground(BackgroundParam& entry, const Node& data);
  void placeEffect(EffectParam& entry, const Node& data);
  void bindMade(const Node& made, const std::string& name);

  std::vector<BackgroundParam> m_bgs;
  bool m_initialized = false;
  Results m_coreResult;
  std::map<std::string, bool> m_siteDic;  // the lock tracks that show a marker
  Underway loading_;
};

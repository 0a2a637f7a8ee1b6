#pragma once

// Nothing in the game leads here so far.

#include "game/minigame/drama/cuts/film_cut.h"
#include "platform/ui/text.h"

class VexaCameraLowResolution;

// A whole film: four cuts chosen out of eight, then two of the climax. It casts the idols, moves the cuts'
// time and keeps one photo of each idol and cut. After each cut it pauses until somebody clears `_pause`.
class TimelineManagerAction final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Cut = platform::Ref<TimelineManagerActionEx>;
  using Result = platform::Callback<const std::string&, const std::string&>;
  enum class ActorType : std::int32_t { A, B, C, D, E };
  FIELDS(_A, _B, _C, _D, _E, m_typeA, m_typeB, m_typeC, m_typeD, m_typeE, _cam, m_counter, _subtitle, _scene,
         _climax, _site, m_choice1, m_choice2, m_choice3, m_choice4, m_climaxCommon, m_climax, m_goodPrefab,
         m_kirakiraPrefab)

  // ---- what the film is made of

  Node _A, _B, _C, _D, _E;  // the idols
  ActorType m_typeA = ActorType::A, m_typeB = ActorType::B, m_typeC = ActorType::C, m_typeD = ActorType::D,
            m_typeE = ActorType::E;         // who plays the role
  Node _cam;                                // its camera's template, with the child "VexaLowResCamera"
  platform::Ref<platform::Text> m_counter;  // shows the cut's time
  Node _subtitle;                           // where lines are read
  std::vector<Node> _scene, _climax;        // templates of the cuts, the scenes in the story's order
  std::vector<Node> _site;                  // markers: five for NG, then five for OK, GOOD and EXCELLENT
  int m_choice1 = 0, m_choice2 = 1, m_choice3 = 2, m_choice4 = 3;  // of the scenes
  int m_climaxCommon = 0, m_climax = 1;
  Node m_goodPrefab, m_kirakiraPrefab;  // what surrounds whoever did well, and very well

  // ---- for whoever shows it

  bool _go = false;         // begin
  bool _pause = false;      // set after each cut
  bool _killA = false;      // the first two cuts aren't needed any more
  bool _fullMovie = false;  // all eight scenes and the climax, without photos
  void Init();
  void Play();
  void Stop();
  void Skip() { _skip = true; }
  bool IsSkip() const { return _skip; }
  bool IsPlaying() const { return _playing; }
  float GetTime() const { return m_time; }
  Cut Item(int slot) const { return slot >= 0 && slot < GetSceneCount() ? _cut[slot] : Cut(); }
  int GetSceneCount() const { return static_cast<int>(_cut.size()); }
  void StopA() { release(0), release(1); }
  void StopB() { release(2), release(3); }
  void StopClimaxCommon() { release(4); }
  void HideFinalCut() { release(GetSceneCount() - 1); }
  platform::Ref<VexaCameraLowResolution> LowCamera() const;
  platform::Ref<VexaCameraLowResolution> GetCameraLowResComp() const { return LowCamera(); }
  std::shared_ptr<platform::Texture> GetCaptureImage() const;
  const TimelineManagerActionEx::Results& results() const { return m_result; }
  void ClearResult() { m_result.clear(); }
  std::array<ActionResults, 5> m_debugResults;  // the same by idol

  // ---- for its cuts

  // Gets "SCORE", or an idol and how she did.
  void AddLinkskillCallback(Result callback) { m_callbacksEx = std::move(callback); }
  const Result& callbacks() const { return m_callbacksEx; }
  Node GenerateEffect(bool flag) const;
  // When photos are taken of a cut that is skipped; -1 is the present one.
  void InitSkipPoints(int cutnum);
  std::shared_ptr<VexaActorManager> m_actMng;  // none before `Init`

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  struct SkipPoint {
    double time;
    std::string role;
  };

  Cut make(const std::vector<Node>& templates, int index) const;
  void InitEx(const Cut& act, int idx, bool init);
  void release(int slot);
  void showCount() const;
  void showNextCut();
  void removeCuts();
  void endCut();
  void move(TimelineManagerActionEx& cut);
  void skip(TimelineManagerActionEx& cut);
  void restSprings(bool rest);

  void playFullMovie();
  void beginFullMovie();
  void restoreHair() const;

  std::vector<Cut> _cut;
  Node _camGo;
  float m_time = 0;  // of the present cut
  int _currentCutNum = 0;
  bool _playing = false, _autoPause = false, _skip = false, _init = false, springsRest_ = false;
  bool _fullMovieBkup = false;  // it plays right now
  int _fullMovieCount = 0;
  std::vector<SkipPoint> m_skipPoints;  // two for each photo: the moment, and when it has been drawn
  std::size_t m_skipCnt = 0;
  TimelineManagerActionEx::Results m_result;
  Result m_callbacksEx;
};

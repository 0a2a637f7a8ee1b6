#pragma once

#include "framework/core/verbose.h"
#include "framework/sound/analyzer.h"
#include "platform/audio/sound_source.h"

namespace QRVFW::CRI::Sound::BGM {

struct Verbose : Common::Verbose<Verbose> {};

// Plays the music: one cue sheet at a time, round and round, with fades on the scaled clock. While one piece
// gives way to another, each has a node of its own.
class Player {
 public:
  static constexpr float DefaultDuration = 1;

  // Makes the nodes once.
  static void Initialize(const platform::Ref<platform::Node>& parent, bool isUseAnalyzer = false,
                         int analyzeBands = 8);
  static bool Ready() { return node0.source && node1.source; }
  // From a play until the stop, also after a cue has ended.
  static bool Playing() { return node0.playing() || node1.playing(); }

  // Cuts what plays. A piece that is on already goes on, unless `reset` is set. An empty name means silence.
  static void Play(const std::string& name, bool reset = false, int cid = 0, bool builtIn = false);
  static void PlayPathName(const std::string& path, const std::string& name, bool reset = false, int cid = 0);
  static void CrossFade(const std::string& name, float duration = DefaultDuration, bool reset = false,
                        bool builtIn = false);
  static void Fade(float from, float to, float duration);
  static void Fade(float to, float duration = DefaultDuration) { Fade(node0.source->volume(), to, duration); }
  static void Stop(bool fade = false, float duration = DefaultDuration);
  static void Clear();
  static void Pause(bool pause);

  // The second that is heard of the current piece: what moves in time with the music follows it.
  static double GetPosition() { return node0.source ? node0.source->player().position() : 0; }
  static void SetPosition(double seconds) {
    if (node0.source) node0.source->player().setPosition(seconds);
  }

  static void SetVolume(float volume);
  static float GetVolume();
  // Empty unless Initialize asked for an analyzer and something plays.
  static std::vector<float> GetSpectrum();

 private:
  struct Node {
    enum class State : std::int32_t { Stop, Play };
    State state = State::Stop;
    platform::Ref<platform::SoundSource> source;
    platform::Ref<Analyzer> analyzer;

    bool playing() const { return source && source->enabled() && state == State::Play; }
    void play(int cue);
    std::vector<float> spectrum() const;
  };
  static Node makeNode(const platform::Ref<platform::Node>& parent, bool measured, int bands);
  static void stop(Node& node, const Node& other);
  static void restart(const std::string& name, int cue, bool loaded);
  static void SwapNode() { std::swap(node0, node1); }
  static void startFade(platform::Routine fade);
  static void stopFade();
  static bool fading() { return coroutine && !coroutine->ended; }
  static platform::Routine ProcCrossFade(float from0, float to0, float from1, float duration);
  static platform::Routine ProcFade(Node* node, float from, float to, float duration, bool stopAtEnd);

  static Node node0, node1;  // the music that plays or comes, and the one that leaves
  static inline platform::Ref<platform::Running> coroutine;
  static inline platform::Ref<platform::Node> go;
};

}  // namespace QRVFW::CRI::Sound::BGM

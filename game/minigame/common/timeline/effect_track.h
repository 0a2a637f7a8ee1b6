#pragma once

#include "platform/particles/particle_system.h"
#include "platform/timeline/director.h"

// An effect of particles that follows the timeline's clock, however that is moved, and stands where its clips
// say.
class VexaTimelineEffectClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_position, m_obsolete)
  std::string m_position;   // the director's key for the object at whose place the effect stands
  bool m_obsolete = false;  // the effect hangs on that object and begins with each clip

  void built(platform::Director& director) override;
  void begin() override;
  void ended() override;

 private:
  friend class VexaTimelineEffectTrack;
  using Node = platform::Ref<platform::Node>;
  void take(const Node& effect);
  void show(const Node& effect, double now);  // in each frame of the clip
  void reset(double seconds);                 // as if the effect had played that long
  void step(double seconds, bool fromStart = false);
  void hang();

  Node place_, effect_;
  std::vector<platform::Ref<platform::ParticleSystem>> particles_;  // each moves all that is below it
  double shown_ = 0;  // how long the effect had played in the last frame
  double began_ = 0;  // when it was shown, in the timeline's time
  bool starts_ = false;
};

// In a film cut, "A_..._OK" plays if A did well and "A_..._NG" if she failed, as it was when the graph was
// built.
class VexaTimelineEffectTrack final : public platform::TimelineTrack {
 public:
  void built(platform::Director& director) override;
  void mix(const platform::Ref<platform::Tracked>& bound) override;

 private:
  using Clip = VexaTimelineEffectClip;
  void place(const std::vector<Clip*>& clips, const platform::Ref<platform::Node>& effect) const;
  bool appears(Clip& last, bool isPlaying);

  bool valid_ = true;
  double shown_ = 0;
};

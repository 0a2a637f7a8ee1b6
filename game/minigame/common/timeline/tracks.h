#pragma once

#include "game/chara/camera/camera_low_resolution.h"
#include "platform/timeline/director.h"

// What timelines of live shows and dramas play besides motions, light and cameras.

// The colours of the whole picture. They stay when the clip has ended.
class VexaCameraFxTrack final : public platform::TimelineTrack {};
class VexaCameraFxClip final : public platform::TimelineClip {
 public:
  enum class Mode : std::int32_t { Normal, Sepia };
  FIELDS_AFTER(TimelineClip, mode)
  Mode mode = Mode::Normal;
  void process(const platform::Ref<platform::Tracked>& bound) override;
};

// How soft and how white the bound picture is; outside of clips it is neither.
class VexaLiveCamBlurClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, _blur, _white)
  float _blur = 0, _white = 0;
};
class VexaLiveCamBlurTrack final : public platform::TimelineTrack {
 public:
  void mix(const platform::Ref<platform::Tracked>& bound) override;
};

// An effect's sound, always or only when a role of the film cut did well or failed.
class VexaSoundPlayerTrack final : public platform::TimelineTrack {};
class VexaSoundPlayerClip final : public platform::TimelineClip {
 public:
  enum class CharaType : std::int32_t { ALLWAYS, A, B, C, D, E };
  enum class Outcome : std::int32_t { OK, NG };
  FIELDS_AFTER(TimelineClip, cueSheetName, name, chara, outcome)
  std::string cueSheetName, name;
  CharaType chara = CharaType::ALLWAYS;
  Outcome outcome = Outcome::OK;

  void built(platform::Director& director) override { director_ = &director; }
  void begin() override;
  void ended() override;

 private:
  platform::Ref<platform::Director> director_;
};

// The colour of the bound light, exactly as written. Outside of clips it is black.
class VexaTimelineLightClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_color)
  platform::Color m_color;
};
class VexaTimelineLightTrack final : public platform::TimelineTrack {
 public:
  void mix(const platform::Ref<platform::Tracked>& bound) override;
};

// Where the bound effect stands, in the units in which artists wrote it. It is shown only during clips; of
// two at the same time the later one counts.
class VexaTimelineNewEffectClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_position, m_rotation, m_scale)
  platform::Vec3 m_position{0}, m_rotation{0}, m_scale{1};
};
class VexaTimelineNewEffectTrack final : public platform::TimelineTrack {
 public:
  void mix(const platform::Ref<platform::Tracked>& bound) override;
};

// Only says in the log that it was there.
class VexaTestPlayableScriptAsset final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_chara)
  std::string m_chara;  // for people
  void built(platform::Director& director) override;
};

// A line of a film cut. A role that failed says something else, in red; so does a line of nobody.
class SubtitlePlayableScriptAsset final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, m_index, m_chara, m_text, m_failure, m_id0, m_id1)
  int m_index = 0;
  std::string m_chara, m_text, m_failure, m_id0, m_id1;

  void built(platform::Director& director) override;
  void begin() override { show(true); }
  void ended() override { show(false); }
  void prepare() override;

 private:
  void show(bool shown);
  platform::Ref<platform::Node> place_;
  std::string line_;
  platform::Color color_;
};

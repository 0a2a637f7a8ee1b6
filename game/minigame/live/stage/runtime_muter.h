#pragma once

#include "platform/timeline/director.h"

// Of several camera tracks lets one play at a time, while all else of the timeline goes on. "MainEx" leaves
// the camera to its own animation.
class VexaRuntimeMuter final : public platform::Component {
 public:
  FIELDS(trackName, m_tracks)
  std::string trackName;  // who wants another one writes it here

  // Once the timeline is there.
  void Init();
  // False when there is no such track; the one before plays on then.
  bool Activate(const std::string& track);
  int FindTrack(const std::string& name) const;  // its place among all tracks, -1 for none
  bool IsInit = false;

  void awake() override;
  void update() override;

 private:
  platform::Ref<platform::Director> director() const { return component<platform::Director>(); }
  bool takesPart(const std::string& track) const;
  void attach(const std::string& track, bool attached);
  void animateCamera(bool animated);

  std::vector<std::string> m_tracks;  // that take part
  platform::Ref<platform::Node> m_camera;
  std::string m_current, m_before;  // m_before: the track that plays below "MainEx"
  std::string refused_;             // so that a missing track is told only once
};

#pragma once

#include "platform/timeline/timeline.h"

class GachaArtManager;

// Shows a photo's card when the time of its clip has come.
class VexaGachaCallbackTrack final : public platform::TimelineTrack {};
class VexaGachaCallbackClip final : public platform::TimelineClip {
 public:
  FIELDS_AFTER(TimelineClip, index)
  int index = 0;  // of the card

  void built(platform::Director& director) override;
  void begin() override;

 private:
  platform::Ref<GachaArtManager> m_mng;  // on the director's object
};

// Templates may put it on the pages of the shoots; it leaves them as they are.
class PageScrollGacha final : public platform::Component {};

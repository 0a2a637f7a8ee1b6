#pragma once

#include "framework/sound/lip_sync.h"
#include "platform/core/node.h"

namespace Vexa::Scenes::Drama {

// Has a character's mouth follow the voice of a slot.
class VoiceLipSyncConnecter final : public platform::Component {
 public:
  void Play(int idx);
  void Stop();
  bool isPlaying() const;

  void awake() override;
  void update() override;
  void destroy() override;

 private:
  platform::Ref<QRVFW::CRI::Sound::Voice::LipSync> lipSync;
  platform::Ref<platform::SoundSource> player;
  bool isAlreadyStart = false;
};

}  // namespace Vexa::Scenes::Drama

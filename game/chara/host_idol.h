#pragma once

#include "framework/living/character.h"
#include "framework/sound/lip_sync.h"
#include "game/common/voice_line.h"

namespace Vexa::Common {

// An idol who stands by herself on a screen, beside her `QRVFW.Living.Character`: each meets the player in a
// pose and with a face of her own.
class HostIdol final : public platform::Component {
 public:
  FIELDS(idol)

  // By her alias, like "a1".
  void show(const std::string& alias);
  const platform::Ref<QRVFW::Living::Character>& living() const { return living_; }
  // The first line of a voice sheet, with her lips.
  void say(const std::string& sheet);

  void awake() override;
  void update() override;

 private:
  std::string idol;
  platform::Ref<QRVFW::Living::Character> living_;
  platform::Ref<Util::Sound::VoiceLine> voice_;
  platform::Ref<QRVFW::CRI::Sound::Voice::LipSync> lips_;
};

}  // namespace Vexa::Common

/*
 * Play starts the lip sync of a slot and keeps that slot's player. While the player is busy,
 * update passes the lip value on to the mouth of the CharaModelBase, and once it is not, Stop
 * closes the mouth.
 */
#include "game/chara/drawn/voice_lip_sync.h"

#include "game/chara/drawn/chara_model_base.h"

KNOWN(Vexa::Scenes::Drama::VoiceLipSyncConnecter)

namespace Vexa::Scenes::Drama {

using platform::SoundStatus;
using QRVFW::CRI::Sound::Voice::LipSync;
using QRVFW::CRI::Sound::Voice::Player;

void VoiceLipSyncConnecter::awake() {
  lipSync = platform::Node::create("QRVFWLipSync", &node())->add<LipSync>();
}

void VoiceLipSyncConnecter::destroy() {
  if (lipSync) lipSync->node().remove();
}

void VoiceLipSyncConnecter::Play(int idx) {
  lipSync->Play(idx);
  isAlreadyStart = true;
  player = Player::GetPlayer(idx);
}

void VoiceLipSyncConnecter::Stop() {
  lipSync->Stop();
  component<CharaModelBase>()->SetMouthOpen(0);
  player = {};
  isAlreadyStart = false;
}

bool VoiceLipSyncConnecter::isPlaying() const {
  // Prep counts too, or update would stop a voice that is still getting ready.
  return player && (player->status() == SoundStatus::Playing || player->status() == SoundStatus::Prep);
}

void VoiceLipSyncConnecter::update() {
  // Stop clears isAlreadyStart, so the end of a voice is handled once and the mouth is then left
  // alone.
  if (isAlreadyStart && !isPlaying()) Stop();
  if (isPlaying()) component<CharaModelBase>()->SetMouthOpen(lipSync->Value());
}

}  // namespace Vexa::Scenes::Drama

/*
 * An alias selects the pose and expression that the character beside this component takes. A
 * spoken line runs through a voice and a lip sync, and update moves her mouth while it plays.
 */
#include "game/chara/host_idol.h"

#include "game/data/idol_ways.h"

KNOWN(Vexa::Common::HostIdol)

namespace Vexa::Common {

using QRVFW::CRI::Sound::Voice::LipSync;
using QRVFW::Living::Character;

void HostIdol::awake() {
  living_ = component<Character>();
  if (!idol.empty()) show(std::string(idol));
}

void HostIdol::show(const std::string& alias) {
  idol = alias;
  auto& alone = IdolWays::of(alias).alone;
  living_->show(alias, alone.pose);
  living_->setExpression(alone.expression);
}

// ---------------------------------------------------------------- her voice

void HostIdol::say(const std::string& sheet) {
  // Both are made together at the first line, so update may use lips_ wherever voice_ is set.
  if (!voice_) voice_ = node().add<Util::Sound::VoiceLine>(), lips_ = node().add<LipSync>();
  voice_->play(sheet, {this, [this](bool speaks) {
                         if (speaks) return lips_->Play(voice_->channel());
                         lips_->Stop();
                         // Update no longer writes the mouth once the voice has ended, so it is
                         // closed here.
                         living_->setMouthOpen(0);
                       }});
}

void HostIdol::update() {
  if (voice_ && voice_->isPlaying()) living_->setMouthOpen(lips_->Value());
}

}  // namespace Vexa::Common

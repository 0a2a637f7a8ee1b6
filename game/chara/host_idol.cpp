#include "game/chara/host_idol.h"

#include <algorithm>

#include "game/data/idol_codes.h"

KNOWN(Vexa::Common::HostIdol)

namespace Vexa::Common {

using QRVFW::Living::Character;
using Pose = Character::Pose;
using QRVFW::CRI::Sound::Voice::LipSync;

namespace {

struct Greeting {
  const char* idol;
  Pose pose;
  const char* expression;
};

constexpr Greeting kGreetings[] = {
    {"a1", Pose::Heart, "smile"},   {"a2", Pose::Rest, "wink"},    {"a3", Pose::Rest, "calm"},
    {"a4", Pose::Chin, "thinking"}, {"a5", Pose::Raised, "laugh"}, {"b1", Pose::Rest, "smile"},
    {"b2", Pose::Chin, "calm"},     {"b3", Pose::Rest, "sulking"}, {"b4", Pose::Heart, "laugh"},
    {"c1", Pose::Heart, "smile"},   {"c2", Pose::Rest, "calm"},    {"c3", Pose::Heart, "wink"},
    {"c4", Pose::Chin, "calm"},     {"d1", Pose::Heart, "wink"},   {"d2", Pose::Chin, "smile"},
    {"d3", Pose::Rest, "blush"},    {"e1", Pose::Heart, "smile"},  {"e2", Pose::Raised, "smile"},
};
static_assert(std::size(kGreetings) == IdolCodes::kCount);

}  // namespace

void HostIdol::awake() {
  living_ = component<Character>();
  if (!idol.empty()) show(std::string(idol));
}

void HostIdol::show(const std::string& alias) {
  idol = alias;
  auto* greeting = std::ranges::find(kGreetings, alias, &Greeting::idol);
  bool isKnown = greeting != std::end(kGreetings);
  living_->show(alias, static_cast<int>(isKnown ? greeting->pose : Pose::Rest));
  living_->setExpression(isKnown ? greeting->expression : "smile");
}

// ---------------------------------------------------------------- her voice

void HostIdol::say(const std::string& sheet) {
  if (!voice_) voice_ = node().add<Util::Sound::VoiceLine>(), lips_ = node().add<LipSync>();
  voice_->play(sheet, {this, [this](bool speaks) {
                         if (speaks) return lips_->Play(voice_->channel());
                         lips_->Stop();
                         living_->setMouthOpen(0);
                       }});
}

void HostIdol::update() {
  if (voice_ && voice_->isPlaying()) living_->setMouthOpen(lips_->Value());
}

}  // namespace Vexa::Common

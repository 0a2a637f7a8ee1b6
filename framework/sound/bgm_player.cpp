/*
 * Plays music on two nodes that trade places, so that one piece can leave while the next arrives.
 * A change of piece ends the running fade, empties the node to be reused, then loads the new sheet
 * and starts it. Fades are routines that move the volumes frame by frame, and one shared handle
 * keeps them to one at a time. Initialize has to come before any play or fade, since these use the
 * sources unchecked.
 */
#include "framework/sound/bgm_player.h"

#include "framework/sound/sheets.h"
#include "platform/audio/cue_sheet.h"
#include "platform/audio/sound_category.h"

namespace QRVFW::CRI::Sound::BGM {
namespace {

float volumeAt(float from, float to, float elapsed, float duration) {
  return std::lerp(from, to, std::clamp(elapsed / duration, 0.f, 1.f));
}

}  // namespace

// ---------------------------------------------------------------- the nodes

Player::Node Player::node0, Player::node1;

void Player::Initialize(const platform::Ref<platform::Node>& object, bool isUseAnalyzer, int analyzeBands) {
  Verbose::Enabled = true;
  if (go) return;
  go = platform::Node::create("bgm_source", object);
  node0 = makeNode(object, isUseAnalyzer, analyzeBands);
  node1 = makeNode(object, isUseAnalyzer, analyzeBands);
}

Player::Node Player::makeNode(const platform::Ref<platform::Node>& object, bool measured, int bands) {
  Node node;
  node.source = go->add<platform::SoundSource>();
  node.source->setLoop(true);
  node.source->setLowLatency(true);
  node.source->setEnabled(false);
  if (measured) {
    node.analyzer = object->add<Analyzer>();
    // Has to happen before the first play, because the analyzer refuses a source that is not
    // stopped. It then stays with its source, also when the nodes swap.
    node.analyzer->Initialize(node.source->player(), bands);
  }
  return node;
}

void Player::Node::play(int cue) {
  source->setEnabled(true);
  state = State::Play;
  source->play(cue);
}

std::vector<float> Player::Node::spectrum() const {
  return state == State::Play && analyzer ? analyzer->GetSpectrum() : std::vector<float>();
}

void Player::stop(Node& node, const Node& other) {
  if (!node.source) return;
  node.source->stop();
  node.state = Node::State::Stop;
  // A fade may have left the volume at 0, and restart() doesn't set it, so the next piece would be
  // silent.
  node.source->setVolume(1);
  const std::string& sheet = node.source->cueSheet();
  // Both nodes hold the same sheet when a piece fades into itself; the one that stays still needs
  // it, so the sheet is unloaded only with its last user.
  if (!sheet.empty() && (!other.source || other.source->cueSheet() != sheet))
    platform::CueSheets::remove(sheet);
  node.source->setCueSheet({});
  node.source->setEnabled(false);
}

void Player::Clear() {
  stop(node0, node1);
  stop(node1, node0);
}

// ---------------------------------------------------------------- playing

void Player::Play(const std::string& name, bool reset, int cid, bool builtIn) {
  if (!reset && name == node0.source->cueSheet()) return;
  stopFade();
  Clear();
  // Loading comes after Clear(), which would otherwise unload the sheet again when the same piece
  // is restarted.
  restart(name, cid, !name.empty() && (builtIn ? Sheets::loadBuiltIn(name) : Sheets::load(name)));
}

void Player::PlayPathName(const std::string& path, const std::string& name, bool reset, int cid) {
  if (!reset && name == node0.source->cueSheet()) return;
  stopFade();
  Clear();
  restart(name, cid, !name.empty() && Sheets::loadFrom(path, name));
}

void Player::restart(const std::string& name, int cue, bool loaded) {
  VERBOSE(Verbose, info, "[BGM] " + name + (loaded ? "" : " isn't there"));
  // A failed load leaves the name empty, so asking for the same piece again tries again instead of
  // counting as already on.
  node0.source->setCueSheet(loaded ? name : "");
  node0.play(cue);
}

void Player::Pause(bool pause) {
  for (Node* node : {&node0, &node1})
    if (node->source) node->source->setPaused(pause);
}

void Player::SetVolume(float volume) { platform::SoundCategory::setVolume("BGM", volume); }
float Player::GetVolume() { return platform::SoundCategory::volume("BGM"); }

std::vector<float> Player::GetSpectrum() {
  auto mean = node0.spectrum(), other = node1.spectrum();
  // Averaging with a silent node would halve the levels, so a lone spectrum is returned as it is.
  if (mean.empty() || other.empty()) return mean.empty() ? other : mean;
  mean.resize(std::min(mean.size(), other.size()));
  for (std::size_t i = 0; i < mean.size(); ++i) mean[i] = (mean[i] + other[i]) * 0.5f;
  return mean;
}

// ---------------------------------------------------------------- fades

void Player::CrossFade(const std::string& name, float duration, bool reset, bool builtIn) {
  if (!reset && name == node0.source->cueSheet()) return;
  stopFade();
  stop(node1, node0);
  SwapNode();
  bool loaded = !name.empty() && (builtIn ? Sheets::loadBuiltIn(name) : Sheets::load(name));
  node0.source->setCueSheet(loaded ? name : "");
  // The old piece leaves from its present volume: if its own fade-in had reached 0.4, it goes from
  // 0.4 to 0 without a jump.
  startFade(ProcCrossFade(0, 1, node1.source->volume(), duration));
}

void Player::Fade(float from, float to, float duration) {
  stopFade();
  stop(node1, node0);
  startFade(ProcFade(&node0, from, to, duration, false));
}

void Player::Stop(bool fade, float duration) {
  if (!fade) return Clear();
  // The leaving piece sits in node1 here, and going on would cut it at once through stop(node1,
  // node0).
  if (fading() && node1.playing() && !node0.playing()) return;  // on its way already
  stopFade();
  stop(node1, node0);
  SwapNode();
  startFade(ProcFade(&node1, node1.source->volume(), 0, duration, true));
}

void Player::startFade(platform::Routine fade) { coroutine = node0.source->startRoutine(std::move(fade)); }

void Player::stopFade() {
  platform::Routines::stop(coroutine);
  coroutine = {};
}

platform::Routine Player::ProcCrossFade(float from0, float to0, float from1, float duration) {
  node0.source->setVolume(from0);
  node1.source->setVolume(from1);
  if (!node0.source->cueSheet().empty() && !node0.playing()) node0.play(0);
  // A duration of 0 skips the loop, and with it the division in volumeAt(). With a duration of 1,
  // after 0.25 seconds the new piece is at 0.25 and the old one at three quarters of its starting
  // volume.
  for (float elapsed = 0; elapsed < duration; elapsed += platform::Clock::delta()) {
    node0.source->setVolume(volumeAt(from0, to0, elapsed, duration));
    node1.source->setVolume(volumeAt(from1, 0, elapsed, duration));
    co_yield platform::Wait{};
  }
  // The loop ends before a volume is computed for the full duration, so the target is set here
  // exactly.
  node0.source->setVolume(to0);
  stop(node1, node0);
}

// `node` points to a slot, not to a fixed source, so the fade must be stopped before SwapNode(),
// as CrossFade and Stop do.
platform::Routine Player::ProcFade(Node* node, float from, float to, float duration, bool stopAtEnd) {
  node->source->setVolume(from);
  if (!node->source->cueSheet().empty() && !node->playing()) node->play(0);
  for (float elapsed = 0; elapsed < duration; elapsed += platform::Clock::delta()) {
    node->source->setVolume(volumeAt(from, to, elapsed, duration));
    co_yield platform::Wait{};
  }
  node->source->setVolume(to);
  if (stopAtEnd) stop(*node, node == &node0 ? node1 : node0);
}

}  // namespace QRVFW::CRI::Sound::BGM

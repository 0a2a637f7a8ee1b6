/*
 * Carries timeline clips over to what their tracks are bound to. Picture mode, blur, light colour
 * and an effect's place are written straight to the bound object, and a track whose object is
 * missing does nothing. Sounds and subtitles instead ask the film cut on the director's node how a
 * role did. They get the director in built(), which has to come before begin() or prepare().
 */
#include "game/minigame/common/timeline/tracks.h"

#include "framework/sound/se_player.h"
#include "game/minigame/common/timeline/acting_cut.h"
#include "platform/core/log.h"
#include "platform/models/light.h"
#include "platform/timeline/tracks.h"
#include "platform/ui/text.h"

KNOWN(VexaCameraFxTrack)
KNOWN(VexaCameraFxClip)
KNOWN(VexaLiveCamBlurTrack)
KNOWN(VexaLiveCamBlurClip)
KNOWN(VexaSoundPlayerTrack)
KNOWN(VexaSoundPlayerClip)
KNOWN(VexaTimelineLightTrack)
KNOWN(VexaTimelineLightClip)
KNOWN(VexaTimelineNewEffectTrack)
KNOWN(VexaTimelineNewEffectClip)
KNOWN(VexaTestPlayableScriptAsset)
KNOWN(SubtitlePlayableScriptAsset)

using platform::Color;
using platform::Director;
using platform::Node;
using platform::Ref;
using platform::Tracked;
using platform::Vec3;
using Sounds = QRVFW::CRI::Sound::SE::Player;

// ---------------------------------------------------------------- the picture

void VexaCameraFxClip::process(const Ref<Tracked>& bound) {
  auto object = bound.as<Node>();
  auto camera = object ? object->componentBelow<VexaCameraLowResolution>(true) : nullptr;
  if (!camera) return;
  using Render = VexaCameraLowResolution::RenderMode;
  camera->m_renderMode = mode == Mode::Sepia ? Render::Sepia : Render::Normal;
}

void VexaLiveCamBlurTrack::mix(const Ref<Tracked>& bound) {
  auto camera = bound.as<VexaCameraLowResolution>();
  if (!camera) return;
  // Both sums start at zero on every call, so without a clip of some weight the picture returns to
  // neither. One clip with _blur 0.8 at weight 0.25 gives 0.2.
  camera->m_blur = camera->m_white = 0;
  for (auto* one : clips())
    if (auto* clip = dynamic_cast<const VexaLiveCamBlurClip*>(one)) {
      camera->m_blur += clip->weight() * clip->_blur;
      camera->m_white += clip->weight() * clip->_white;
    }
}

// ---------------------------------------------------------------- sound

void VexaSoundPlayerClip::begin() {
  Sounds::AddCueSheet("SE", true);
  if (chara != CharaType::ALLWAYS) {
    auto cut = director_ ? director_->component<ActingCut>() : nullptr;
    if (!cut) return;
    // CharaType counts A from 1 because ALLWAYS is 0: C is 3, and 'A' + 3 - 1 is 'C'.
    char role = static_cast<char>('A' + static_cast<int>(chara) - 1);
    bool failed = cut->outcomeOf(role) == ActingCut::Outcome::NG;
    // Only NG counts as failure; any other outcome of the role, such as GOOD, matches a clip that
    // asks for OK.
    if (failed != (outcome == Outcome::NG)) return;
  }
  if (!name.empty()) Sounds::Play(cueSheetName, name);
}

void VexaSoundPlayerClip::ended() { Sounds::Stop(); }

// ---------------------------------------------------------------- light and effects

void VexaTimelineLightTrack::mix(const Ref<Tracked>& bound) {
  auto object = platform::boundNode(bound);
  auto light = object ? object->component<platform::Light>() : nullptr;
  if (!light) return;
  // The sum isn't divided by the total weight, so a lone clip that eases in fades up from black,
  // alpha included.
  Color sum{0, 0, 0, 0};
  for (auto* one : clips())
    if (auto* clip = dynamic_cast<const VexaTimelineLightClip*>(one)) {
      float weight = clip->weight();
      sum.r += clip->m_color.r * weight, sum.g += clip->m_color.g * weight;
      sum.b += clip->m_color.b * weight, sum.a += clip->m_color.a * weight;
    }
  light->setColor(sum);
}

void VexaTimelineNewEffectTrack::mix(const Ref<Tracked>& bound) {
  constexpr float kUnit = 0.05f, kSize = 0.1f;
  constexpr Vec3 kNearer(0, 0, 0.4f);
  auto effect = bound.as<Node>();
  if (!effect) return;
  bool shown = false;
  for (auto* one : clips()) {
    // Weight only decides whether a clip counts. Places aren't blended: each clip with weight
    // overwrites the one before it.
    auto* clip = one->weight() > 0 ? dynamic_cast<const VexaTimelineNewEffectClip*>(one) : nullptr;
    if (!clip) continue;
    // A written position of 10, -4, 2 becomes 0.5, -0.2, 0.1, and kNearer then lifts z to 0.5.
    effect->setLocalPosition(clip->m_position * kUnit + kNearer);
    effect->setLocalEuler(clip->m_rotation);
    effect->setLocalScale(clip->m_scale * kSize);
    shown = true;
  }
  if (effect->active() != shown) effect->setActive(shown);
}

void VexaTestPlayableScriptAsset::built(Director& director) {
  platform::Log::info("<color=yellow>CreatePlayble </color>" + director.node().name());
}

// ---------------------------------------------------------------- lines

void SubtitlePlayableScriptAsset::built(Director& director) {
  auto cut = director.component<ActingCut>();
  // Without a film cut place_ is null, which makes show() and prepare() do nothing.
  place_ = cut ? cut->subtitle() : nullptr;
  if (!cut) return;
  bool isRole = m_chara.size() == 1 && ActingCut::isRole(m_chara[0]);
  // A name that isn't exactly one known role letter counts as not having done it, so m_failure is
  // chosen.
  bool did = isRole && cut->outcomeOf(m_chara[0]) != ActingCut::Outcome::NG;
  line_ = did ? m_text : m_failure;
  // Equal texts stay white, which lets a line of nobody avoid the red.
  color_ = did || m_text == m_failure ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1};
}

void SubtitlePlayableScriptAsset::show(bool shown) {
  if (place_ && place_->component<platform::Text>()) place_->setActive(shown);
}

void SubtitlePlayableScriptAsset::prepare() {
  auto text = place_ && !line_.empty() ? place_->component<platform::Text>() : nullptr;
  if (!text) return;
  text->setText(line_);
  text->setColor(color_);
}

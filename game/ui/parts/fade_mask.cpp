/*
 * Runs the fades that cover a picture and uncover it again. The story's fades use two objects, one
 * for a plain colour and one for a colour that spreads by a mask texture; starting either fade
 * first stops and hides both. A tween then changes the opacity or the mask's range, and the mask
 * component passes its range on to the material at every update. The lesson's fade is simpler: it
 * blends one image from its present colour to another.
 */
#include "game/ui/parts/fade_mask.h"

#include "platform/animation/tween.h"
#include "platform/ui/sprite.h"

KNOWN(ADVFadeMask)
KNOWN(FadeMask)
KNOWN(uGUIImageAlphaMask)

using platform::Color;
using platform::Ease;
using platform::Tween;

// ---------------------------------------------------------------- the mask

void uGUIImageAlphaMask::awake() {
  // Each mask makes its own material, so its texture and range aren't shared with other images.
  // Until this has run, the two setters below leave the material alone.
  material = std::make_shared<platform::Material>("transition");
  component<platform::RawImage>()->setMaterial(material);
}

void uGUIImageAlphaMask::SetMaskTexture(std::shared_ptr<platform::Texture> tex) {
  if (material) material->set(MASK_TEX, std::move(tex));
}

void uGUIImageAlphaMask::UpdateMaterialParam() {
  if (material) material->set(MASK_RANGE, range);
}

// ---------------------------------------------------------------- a story's fades

void ADVFadeMask::awake() {
  fadeImage = fadeMaskObj->component<platform::Image>();
  transitionImage = transitionMaskObj->component<platform::RawImage>();
  imgAlphaMask = transitionMaskObj->component<uGUIImageAlphaMask>();
  // The mask component is optional on the object and is added when it isn't there.
  if (!imgAlphaMask) imgAlphaMask = transitionMaskObj->add<uGUIImageAlphaMask>();
}

void ADVFadeMask::SetActive(bool flag) {
  for (auto& mask : {fadeMaskObj, transitionMaskObj}) {
    // A tween left running would go on changing a mask that has been switched off, and could
    // disturb the next fade.
    if (!flag) Tween::stop(*mask);
    mask->setActive(flag);
  }
}

// _OUT raises the opacity from 0 to the colour's own alpha, and _IN lowers it from there to 0.
// With an alpha of 0.8, _OUT ends at 0.8 and not at 1.
void ADVFadeMask::SetFadeMask(FADETYPE type, float delay, float time, Color color) {
  SetActive(false);
  fadeMaskObj->setActive(true);
  bool isOut = type == FADETYPE::_OUT;
  auto image = fadeImage;
  image->setColor(color.withAlpha(isOut ? 0 : color.a));
  // A fade that takes no time drops its delay as well, so the change isn't held back.
  Tween::Options options{
      .seconds = std::max(time, 0.0f), .ease = Ease::Linear, .delay = time > 0 ? delay : 0};
  // Only uncovering switches the objects off at its end. After _OUT the cover has to stay until
  // the next fade or SetActive(false).
  if (!isOut) options.onEnd = {this, [this] { FadeMaskEnd(); }};
  Tween::value(fadeMaskObj, isOut ? 0 : color.a, isOut ? color.a : 0, options,
               {this, [image, color](float opacity) { image->setColor(color.withAlpha(opacity)); }});
}

void ADVFadeMask::SetTransitionMask(FADETYPE type, float delay, float time, Color color,
                                    const std::string& maskFile) {
  std::string name = "fade_mask/" + maskFile;
  // Both a missing sprite and a sprite without a texture end in the plain fade below, with the
  // same type, times and colour.
  auto mask = platform::Sprite::exists(name) ? platform::Sprite::get(name)->texture() : nullptr;
  if (!mask) {
    platform::Log::error("no fade mask " + maskFile);
    return SetFadeMask(type, delay, time, color);
  }
  SetActive(false);
  transitionMaskObj->setActive(true);
  imgAlphaMask->SetMaskTexture(mask);
  transitionImage->setColor(color);
  bool isOut = type == FADETYPE::_OUT;
  auto spreads = imgAlphaMask;
  spreads->SetRange(isOut ? 0 : 1);
  // Hands over the first range at once. Otherwise the material could still hold the range of the
  // last fade when the object is shown, until the component's next update.
  spreads->UpdateMaterialParam();
  Tween::Options options{
      .seconds = std::max(time, 0.0f), .ease = Ease::Linear, .delay = time > 0 ? delay : 0};
  if (!isOut) options.onEnd = {this, [this] { TransitionMaskEnd(); }};
  Tween::value(transitionMaskObj, isOut ? 0 : 1, isOut ? 1 : 0, options,
               {this, [spreads](float range) { spreads->SetRange(range); }});
}

void ADVFadeMask::TransitionMaskEnd() {
  // Lets go of the mask's texture, which the material would otherwise hold until the next
  // transition.
  imgAlphaMask->SetMaskTexture(nullptr);
  SetActive(false);
}

bool ADVFadeMask::IsFadeMaskActive() const { return Tween::any(node(), true); }
void ADVFadeMask::SkipFade() { Tween::finish(node(), true); }

// ---------------------------------------------------------------- the lesson's

void FadeMask::SetFadeMask(FADETYPE, float delay, float time, Color color, platform::Callback<> done) {
  auto image = component<platform::Image>();
  Color from = image->color();
  auto mix = [image, from, color](float share) {
    // Blends the four channels alike: a share of 0.25 takes an alpha from 0 to 0.25 on its way to
    // 1.
    auto at = [share](float a, float b) { return a + (b - a) * share; };
    image->setColor({at(from.r, color.r), at(from.g, color.g), at(from.b, color.b), at(from.a, color.a)});
  };
  Tween::value(&node(), 0, 1,
               {.seconds = std::max(time, 0.0f),
                .ease = Ease::Linear,
                .delay = time > 0 ? delay : 0,
                .onEnd = std::move(done)},
               {this, mix});
}

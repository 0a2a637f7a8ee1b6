/*
 * Builds what growth screens show: panels that take turns, the photo, buttons and banner placed on
 * them, and the effect between them. `playEffect` hides the panels and starts routines for the
 * sounds and the tap; a caller then shows a panel and calls `endEffect`, which lets the effect
 * fade before it is removed. `banner_` and `effect_` hold what currently stands, so that the next
 * step can clear it.
 */
#include "game/photo/growth/growth_view.h"

#include "game/common/sound.h"
#include "game/ui/parts/tap_mask.h"
#include "game/ui/parts/touch_parts.h"

namespace Vexa::Scenes::PhotoGrowth {

using Maker = QRVFW::uGUI::Manager;
using Common::UI::CommonButton::ButtonManager;
using QRVFW::uGUI::Layer;
using Training::Calendar::UI::MaskView;

namespace {

void clear(const platform::Ref<platform::Node>& place) {
  // Goes through a copy of the list, because removing a child changes the list itself.
  for (auto* old : std::vector(place->children())) old->remove();
}

}  // namespace

// Shows one panel and hides the rest; -1 hides all. It also removes the banner, so `showBanner`
// has to come after it.
void GrowthView::showPanel(int index) {
  constexpr float kSecondTap = 0.25f;
  for (int i = 0; i < static_cast<int>(panels.size()); ++i) panels[i]->setActive(i == index);
  if (banner_) banner_->remove();
  // A mask lies over the new panel for a quarter of a second, so the second half of a double tap
  // doesn't press a button there. With -1 there is nothing to press.
  if (index >= 0) startRoutine(removeAfter(kSecondTap, &MaskView::Create(&node())->node()));
}

// ---------------------------------------------------------------- pieces of the panels

GrowthView::Picture GrowthView::putPhoto(const Node& place, const CardData::Ref& photo, int evo) {
  clear(place);
  auto picture = Maker::Create<Common::UI::CardImage::View>(Common::UI::CardImage::View::MEDIUM,
                                                            {.root = place, .layer = Layer::UI});
  // A negative `evo` shows the photo as it is. So does a photo without a player's record, as there
  // is nothing to copy.
  if (evo < 0 || !photo->data) {
    picture->SetCardData(photo);
    return picture;
  }
  auto record = std::make_shared<CardData::SvCard>(*photo->data);  // the player's own stays as it is
  // Both are set, so the picture shown follows the asked step and not the one the player had
  // picked.
  record->evo = record->disp_type = evo;
  picture->SetCardData(CardData::create(record));
  return picture;
}

GrowthView::Button GrowthView::putButton(const Node& place, const std::string& label,
                                         platform::Callback<> act) {
  clear(place);
  // Read before `act` is moved away below. An empty action gives a button that is seen but can't
  // be pressed.
  bool isOpen = static_cast<bool>(act);
  auto button = ButtonManager::CreateButton(ButtonManager::Type::Sp, label, place, std::move(act));
  button->node().rect()->stretch();
  button->button()->setInteractable(isOpen);
  if (auto animator = button->component<platform::Animator>()) animator->setTrigger("entry");
  return button;
}

void GrowthView::putOK(const Node& place, platform::Callback<> act) {
  clear(place);
  auto ok = ButtonManager::CreateButton(ButtonManager::Type::MainBlue, "OK", place, std::move(act));
  ok->node().rect()->stretch();
  ok->button()->node().add<UIEscClicker>();
}

void GrowthView::showBanner(const std::string& what, const CardData& photo) {
  banner_ = Maker::Create(bannerItem, {.root = bannerPlace, .layer = Layer::UI});
  auto write = [this](const char* path, const std::string& words) {
    banner_->find(path)->component<platform::Text>()->setText(words);
  };
  write("anim_root/base_cut_in/txt_desc_01", what);
  write("anim_root/base_cut_in/txt_desc_02", photo.name_full());
  banner_->find("anim_root")->component<platform::Animator>()->setTrigger("entry");
}

// ---------------------------------------------------------------- the effect

GrowthView::Node GrowthView::playEffect(const std::vector<Cue>& cues, float seconds,
                                        platform::Callback<> tapped) {
  showPanel(-1);
  if (effect_) effect_->remove();
  effect_ = Maker::Create(effectTemplate, {.root = &node(), .layer = Layer::UI});
  // The template may be inactive, and its copy with it, so it is switched on before the animation
  // is triggered.
  effect_->setActive(true);
  effect_->componentBelow<platform::Animator>()->setTrigger("entry");
  // Each cue has a routine of its own and counts from the start of the effect: cues at 0.1 and 0.4
  // sound at those times, not at 0.1 and 0.5.
  for (auto& cue : cues) startRoutine(soundAfter(cue));
  startRoutine(takeTap(seconds, std::move(tapped)));
  return effect_;
}

// Takes the cue by value, as the routine goes on after the caller's list may be gone.
platform::Routine GrowthView::soundAfter(Cue cue) {
  if (cue.after > 0) co_yield platform::Wait{cue.after};
  Util::Sound::Player::Play(cue.sound);
}

platform::Routine GrowthView::takeTap(float seconds, platform::Callback<> tapped) {
  co_yield platform::Wait{seconds};
  // Made below the effect, so it goes when the effect is removed.
  auto mask = MaskView::Create(effect_);
  mask->tapEvent = std::move(tapped);
}

void GrowthView::endEffect() {
  constexpr float kOut = 1;
  if (!effect_) return;
  effect_->componentBelow<platform::Animator>()->setTrigger("out");
  // `effect_` is emptied at once while the routine keeps the node for its last second. A second
  // call then does nothing, and a new effect can start without cutting this one off.
  startRoutine(removeAfter(kOut, std::exchange(effect_, nullptr)));
}

platform::Routine GrowthView::removeAfter(float seconds, Node effect) {
  co_yield platform::Wait{seconds};
  // The node may have been removed during the wait, by other code or along with its parent.
  if (effect) effect->remove();
}

}  // namespace Vexa::Scenes::PhotoGrowth

/*
 * Fills one column of the unit and brings in the idol's face. setStripByDeckHeadImage looks for a
 * photo of her own: when it finds one, the face detector loads it and the mode goes from LoadWait
 * through FadeIn to None, driven by update. Without one, or when loading takes too long, her
 * portrait stands in. Many parts are checked before use, because a column may lack them.
 */
#include "game/idols/idol_strip.h"

#include "game/common/loader.h"
#include "game/data/card_data.h"
#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::IdolStrip)

namespace Vexa::Scenes::Training::MemberProduce {

using platform::Node;
using platform::Ref;

namespace {

void show(const Ref<Node>& object, bool on) {
  if (object) object->setActive(on);
}
// A deck's name stands on a plate of its own.
void showPlate(const Ref<platform::Text>& text, bool on) {
  if (text) show(text->node().parent(), on);
}

}  // namespace

void PhotoList::setPhotoNum(int count) const {
  txt->setText("×" + std::to_string(count));
  // With a count of 3 the nodes 0 to 2 are lit and the rest go dark. A count above the number of
  // nodes lights them all, while the text still tells the full number.
  for (int i = 0; i < static_cast<int>(photo.size()); ++i) photo[i]->setActive(i < count);
  isEnable(count > 0);
}

// ---------------------------------------------------------------- texts and colours

void IdolStrip::baseInit(int entryNum) {
  show(base_normal, true);
  show(base_shift, false);
  setFree(false);
  groupEntryNum_ = entryNum;
  anim->setInteger("count_member", entryNum);
  anim->setTrigger("stay");
}

void IdolStrip::setGuest(bool isFree) {
  show(base_normal, false);
  show(base_shift, true);
  setFree(isFree);
}

void IdolStrip::setFree(bool isFree) {
  show(chara_mask, !isFree);
  show(shift_mask, isFree);
  // Leaving the free state brings back the masks alone. The deck name returns with EnableDeckName,
  // and the photos with setPhotoNum.
  if (!isFree) return;
  DisableDeckName();
  photoInfo.isEnable(false);
}

void IdolStrip::setCast(const std::string& text, std::shared_ptr<platform::Sprite> parameter) {
  show(cast_item, !text.empty());
  if (text.empty() || !cast_item) return;
  cast_text->setText(text);
  cast_icon->setSprite(std::move(parameter));
}

void IdolStrip::setIdol(const Idol& idol) {
  if (_baseColor) _baseColor->setBaseColor(idol->unit_id - 1);
}

void IdolStrip::setPresetIdolName(bool isDisp, int unitId, const std::string& name) {
  if (_nameColor) _nameColor->setNameColor(isDisp, unitId - 1);
  if (charaTxt) charaTxt->setText(name);
}

void IdolStrip::setDeckName(const std::string& name) {
  for (auto& text : {deckName, deckShiftName})
    if (text) text->setText(name);
}

void IdolStrip::EnableDeckName(bool fixed) {
  showPlate(deckName, fixed);
  showPlate(deckShiftName, !fixed);
}

void IdolStrip::DisableDeckName() {
  showPlate(deckName, false);
  showPlate(deckShiftName, false);
}

void IdolStrip::setPhotoNum(const Cards& cards) {
  // A 0 stands for an empty place: {12, 0, 7, 0, 0} has five entries less three zeros, so 2
  // photos.
  setPhotoNum(static_cast<int>(cards.size() - std::ranges::count(cards, 0)));
}

void IdolStrip::SetUnitFrame(const Ref<Node>& parent, int unitId) {
  auto frames = parent->children();
  // Unit 1 lights frame 0. An id of 0, or one beyond the last frame, turns them all off.
  for (int i = 0; i < static_cast<int>(frames.size()); ++i) frames[i]->setActive(i == unitId - 1);
}

void IdolStrip::select(bool on) {
  // A trigger still pending from a quick change of choice would otherwise play after the new one.
  anim->resetTriggers();
  anim->setTrigger(on ? "entry" : "out");
}

void IdolStrip::shade(bool on) { anim->setBool("shade", on); }

// ---------------------------------------------------------------- her face

void IdolStrip::setStripByDeckHeadImage(const Idol& idol, const Cards& cards) {
  // The pointers are compared, not the records. Another idol disables the portrait, which is the
  // sign for showPortrait to load a new picture; the same one keeps what is loaded.
  if (portrait && std::exchange(idol_, idol) != idol) portrait->setEnabled(false);
  for (int id : cards) {
    auto card = id > 0 ? CardData::getByBaseId(id) : nullptr;
    // On a photo with several idols the face is that of the first.
    if (card && !card->chara_list().empty() && card->chara_list()[0] == idol->id)
      return faceDetectorDoIt(card->icon_l());
  }
  // This also stops a photo still on its way, which could otherwise fade in over the portrait.
  hidePhoto();
  showPortrait();
}

void IdolStrip::showPortrait() {
  if (!portrait || !idol_) return;
  portrait->node().setActive(true);
  if (!portrait->enabled())
    Util::Loader::Manager::LoadTexture("img_chara_" + idol_->alias + "_l_00_0.png", {}, portrait);
}

void IdolStrip::hidePhoto() {
  img->setEnabled(false);
  loadFile.clear();
  mode_.set(State::None);
}

void IdolStrip::faceDetectorDoIt(const std::string& photo) {
  // The same photo again, shown or still loading, must not start the fade anew. hidePhoto clears
  // the name, so the photo can be asked for later.
  if (loadFile == photo) return;
  img->setEnabled(false);
  img->setColor({1, 1, 1, 0});
  mode_.set(State::LoadWait);
  faceDetector->DoIt(photo);
  loadFile = photo;
}

void IdolStrip::LoadWait_Init() { count = 0; }

// The photo may have to be downloaded first, or can't be had.
void IdolStrip::LoadWait_Proc() {
  constexpr float kPatience = 0.4f;
  if (faceDetector->IsLoadEnd()) return mode_.set(State::FadeIn);
  // Taken before the time is added, so the portrait is asked for once, in the frame that crosses
  // the limit: from 0.39 to 0.41, say. The wait for the photo goes on after that.
  bool waited = count >= kPatience;
  count += platform::Clock::delta();
  if (!waited && count >= kPatience) showPortrait();
}

void IdolStrip::FadeIn_Init() { count = 0; }

void IdolStrip::FadeIn_Proc() {
  constexpr float kPace = 5;
  // Here count is the opacity, no longer seconds. At a pace of 5 it reaches 1 after 0.2 seconds,
  // and the cap keeps a long frame from passing it.
  count = std::min(count + platform::Clock::delta() * kPace, 1.f);
  img->setColor({1, 1, 1, count});
  if (count < 1) return;
  // The photo has gaps.
  if (portrait) portrait->node().setActive(false);
  mode_.set(State::None);
}

}  // namespace Vexa::Scenes::Training::MemberProduce

/*
 * Plays the opening of a lesson as a chain of timed steps, each of which reports its end through a
 * callback. SetStatus has to come first: it keeps the idol's cell, which Entry moves, and picks
 * the places for her photos, which CardEntry and CardOut animate. Entry brings the cell to the
 * middle and then opens the room; Out hides the whole view. Waits run as routines started by
 * after.
 */
#include "game/lesson/grow_view.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/lesson/play_once.h"
#include "game/ui/cards/card_image.h"

KNOWN(Vexa::Scenes::Drama::Lesson::Grow::View)

namespace Vexa::Scenes::Drama::Lesson::Grow {

using platform::Callback;
using platform::Ease;
using platform::Ref;
using platform::Tween;
using QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

void View::awake() {
  // Nothing shows until Entry switches the node on, and the room stays hidden even then until the
  // cell has left.
  node().setActive(false);
  showRoom(false);
}

void View::showRoom(bool show) {
  model_render->node().setActive(show);
  // The parent of shadow_one is switched, not the shadow itself, so the choice between the two
  // shadows made in SetStatus is kept.
  shadow_one->parent()->setActive(show);
}

// ---------------------------------------------------------------- what it shows

void View::SetStatus(const ChoiceCharaData& idol, const Ref<CellChara::View>& cell,
                     const ::HttpRequest::Adv::SvAdvLesson& lesson) {
  view_cell = cell;
  shadow_one->setActive(lesson.pair == 0);
  shadow_two->setActive(lesson.pair != 0);
  auto& photos = idol.CardAndSkillList;
  // Three photos take photo_root[2], which has three places. The index stops at the last layout:
  // with five layouts, seven photos take the fifth and the last two photos aren't shown. No photos
  // take the first layout, and the loop below adds nothing.
  std::size_t layout = photos.empty() ? 0 : photos.size() - 1;
  _null_photo = photo_root[std::min(layout, photo_root.size() - 1)].null_obj;
  for (std::size_t k = 0; k < std::min(photos.size(), _null_photo.size()); ++k)
    addPhoto(photos[k], _null_photo[k]);
}

void View::addPhoto(const CardAndSkill& photo, const NodeRef& place) {
  auto effect = Manager::Create("Prefabs/UI/Lesson/ui_lesson_photo_part_eff", {.root = place});
  if (!effect) return;
  // Only a photo with a skill that works here gets this effect.
  effect->find("anim_root/eff01")->setActive(!photo.SkillIdList.empty());
  using Picture = Common::UI::CardImage::View;
  auto card = Manager::Create<Picture>(Picture::MEDIUM, {.root = effect->find("anim_root/null_photo")});
  if (card) card->SetCardData(photo.CardData);
}

// ---------------------------------------------------------------- its course

void View::Entry(Callback<> playVoice, Callback<> ended) {
  constexpr float kGlide = 1, kBegin = 0.2f, kLeave = 0.8f;
  node().setActive(true);
  // The base first goes to where the cell is, so that the cell doesn't jump when it is hung below
  // the base with its own offset set to zero. From there on, moving the base moves the cell.
  cell_chara_base->setPosition(view_cell->node().position());
  view_cell->node().setParent(cell_chara_base, false);
  view_cell->node().setLocalScale({1, 1, 1});
  view_cell->node().setLocalPosition({0, 0, 0});
  Tween::path(cell_chara_base, {cell_chara_base->localPosition(), {0, 0, 0}},
              {.seconds = kGlide, .ease = Ease::InOutQuad});
  view_cell->StatusOut();
  // `ended` comes after 0.2 s, while the cell still glides until 1 s. The caller must not take it
  // as a sign that the room is open: the cell is told to leave at 0.8 s, and the room opens when
  // its Out calls back.
  after(kBegin, std::move(ended));
  auto open = [this, playVoice] {
    playVoice();
    showRoom(true);
    Sound::Play(Vexa::Sound::SE::SE_00_0054);
  };
  after(kLeave, {this, [this, open] { view_cell->Out({this, open}); }});
}

void View::CardEntry(Callback<> ended) {
  constexpr float kRest = 0.5f;
  for (auto& place : _null_photo)
    if (auto photo = place->componentBelow<platform::Animator>()) photo->setTrigger("entry");
  PlayOnce(root_anim, "entry", {this, [this, ended] { after(kRest, ended); }});
}

void View::CardOut(Callback<> ended) {
  constexpr float kShrink = 0.3f, kRest = 0.5f;
  for (auto& place : _null_photo) {
    Tween::path(place, {place->localPosition(), {0, 0, 0}}, {.seconds = kShrink, .ease = Ease::InCubic});
    // Position and scale run over the same 0.3 s, so the photo vanishes just as it reaches the
    // middle. `ended` follows at 0.5 s, 0.2 s after that.
    Tween::value(place, 1, 0, {.seconds = kShrink, .ease = Ease::InCubic},
                 {place.get(), [place](float scale) { place->setLocalScale({scale, scale, 1}); }});
  }
  Sound::Play(Vexa::Sound::SE::SE_00_0044);
  after(kRest, std::move(ended));
}

void View::Out(Callback<> ended) {
  PlayOnce(root_anim, "out", {this, [this, ended] {
                                // `ended` runs while the view is still active; the node is
                                // switched off only afterwards.
                                ended();
                                node().setActive(false);
                              }});
}

void View::after(float seconds, Callback<> act) { startRoutine(WaitCorutine(seconds, std::move(act))); }

// The callback is taken by value, so it lives in the routine's own frame until the wait is over.
platform::Routine View::WaitCorutine(float wait, Callback<> cb) {
  co_yield platform::Wait{wait};
  cb();
}

}  // namespace Vexa::Scenes::Drama::Lesson::Grow

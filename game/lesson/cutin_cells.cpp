/*
 * Builds, fills and animates the cells of a lesson's cut-in. The card cells come from prefabs
 * through their Create methods and share the entrance and exit of ViewBase. A MoveCell makes its
 * own card cell in SetStatus, so that call must precede Entry and Out, which both use it.
 */
#include "game/lesson/cutin_cells.h"

#include "framework/sound/voice_player.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/lesson/play_once.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::Drama::Lesson::SkillCutin::CardCell::View)
KNOWN(Vexa::Scenes::Drama::Lesson::SkillCutin::CardCell::PairView)
KNOWN(Vexa::Scenes::Drama::Lesson::SkillCutin::SkillCell::View)
KNOWN(Vexa::Scenes::Drama::Lesson::SkillCutin::MoveCell::View)

namespace Vexa::Scenes::Drama::Lesson::SkillCutin {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Loader = Util::Loader::Manager;
using QRVFW::uGUI::Manager;
using Voices = QRVFW::CRI::Sound::Voice::Player;

void ShowFace(int idol, const Ref<platform::RawImage>& image) {
  auto base = Context::data().basedata()->GetCharaBase(idol);
  // An unknown idol leaves the image as it was.
  if (base) Loader::LoadTexture("img_chara_" + base->alias + "_s_00_0.png", "Lesson", image);
}

namespace CardCell {

void ViewBase::Entry(Callback<> ended) {
  node().setActive(true);
  PlayOnce(root_anim, "entry", std::move(ended));
}
void ViewBase::Out(Callback<> ended) { PlayOnce(root_anim, "out", std::move(ended)); }

Ref<View> View::Create(const Ref<Node>& parent) {
  return Manager::Create<View>("Prefabs/UI/Lesson/ui_cell_photo_skill_eff", {.root = parent});
}

void View::SetStatus(const CardAndSkill& photo) {
  cardAndSkill = photo;
  auto& card = *photo.CardData;
  Loader::LoadTexture(card.icon_s() + ".png", "Lesson", cardRawImg);
  // Marks count from 0 and rarities from 1, so rarity 3 lights the mark at index 2 and switches
  // the others off.
  for (std::size_t i = 0; i < card_rerity.size(); ++i)
    card_rerity[i]->setActive(static_cast<int>(i) + 1 == card.base_data->rarity);
  if (card_name) card_name->setText(card.base_data->name);
}

void View::PlayPhotoVoice() {
  std::string voice = cardAndSkill.CardData->base_data->svoice;
  using Store = Loader::Store;
  // Both sound files must be in the store. Returning before voiceFile is set means destroy removes
  // a cue sheet only if one was added here.
  if (voice.empty() || !Store::GetData(voice + ".awb") || !Store::GetData(voice + ".acb")) return;
  voiceFile = voice;
  Voices::AddCueSheet(voice);
  Voices::Play(voice, voice);
}

void View::destroy() {
  if (!voiceFile.empty()) Voices::RemoveCueSheet(voiceFile);
}

Ref<PairView> PairView::Create(const Ref<Node>& parent) {
  return Manager::Create<PairView>("Prefabs/UI/Lesson/ui_cell_pair_bonus_eff", {.root = parent});
}

void PairView::SetStatus(int mainIdol, int pairIdol, const std::string& rate) {
  ShowFace(mainIdol, mainIdolImage);
  ShowFace(pairIdol, pairIdolImage);
  infoText->setText(rate + "倍");
}

}  // namespace CardCell

void SkillCell::View::SetIdolIcon(int id) { ShowFace(id, charaIcon); }

namespace MoveCell {

void View::SetStatus(int _id, int _max, const CardAndSkill& photo) {
  CellId = _id;
  CellMax = _max;
  view_card = CardCell::View::Create(skill_card_base);
  view_card->SetStatus(photo);
}

// The caller hears back after the first step "01", not after the whole walk, so the next cell can
// enter while this one moves on.
void View::Entry(Callback<> ended) {
  node().setActive(true);
  PlayOnce(root_anim, "01", {this, [this, ended] {
                               if (CellMax - CellId >= 1) Move(2);
                               ended();
                             }});
  // Runs alongside step "01"; its end is of no interest, hence the empty callback.
  view_card->Entry({});
}

// Each step starts the next when its animation ends, until the step number exceeds CellMax -
// CellId. Cell 1 of 3 has a difference of 2: it plays "02", then "03", and stops; cell 3 of 3
// stays at "01". The two-digit format must match the animation names.
void View::Move(int step) {
  PlayOnce(root_anim, platform::format("{0:00}", step), {this, [this, step] {
                                                           if (CellMax - CellId >= step) Move(step + 1);
                                                         }});
}

}  // namespace MoveCell

}  // namespace Vexa::Scenes::Drama::Lesson::SkillCutin

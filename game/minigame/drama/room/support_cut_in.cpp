/*
 * Shows how the idols take a card, in a strip filmed from doubles of them. CutInWindow has
 * RenderTexCharacter copy the idols once and film them into a texture; for each card it sets marks
 * and poses, then waits for the strip's animation to report back. The first report brings sound
 * and effects, the second tells the caller and hides everything. Idols, results, marks and
 * ornaments are matched by the same index, the place where an idol stands. While the strip is open
 * the real idols are moved to another layer.
 */
#include "game/minigame/drama/room/support_cut_in.h"

#include "framework/core/scene_object.h"
#include "framework/ui/manager.h"
#include "game/chara/cat_eye_controller.h"
#include "game/common/common_load.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/drama/acting_manager.h"
#include "game/minigame/drama/room/waiting_room.h"
#include "platform/models/springs.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CutInAnimationReceiver)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::RenderTexCharacter)
KNOWN(Vexa::Scenes::MiniGame::MG01::MGWaitingRoom::CutInWindow)

namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom {

using Object = platform::Node;
using platform::Vec3;

namespace {

constexpr int kFilmedLayer = 4;  // only the camera here shows it

// What each card brings. It hangs on a place before the idol; the teapot stays at her feet, the cup is in her
// hands. Who helps with stretching brings nothing.
struct Item {
  // The place is relative to the anchor, so it moves along with it.
  struct Model {
    const char* file;
    Vec3 place{0};
  };
  const char* anchor;
  std::vector<Model> models;
};
// The index is the card, in the same order as the poses in Recover; pose uses one card number for
// both, so a new card needs an entry in each.
const std::array<Item, 8> kItems{
    {{"mg_cutin_present", {{"ch_obj_0300016.prefab"}}},
     {"mg_cutin_candy", {{"ch_obj_0300017.prefab"}}},
     {"mg_cutin_tissue", {{"ch_obj_0300018.prefab"}}},
     {"mg_cutin_tea", {{"ch_obj_0300011.prefab"}, {"ch_obj_0300012.prefab", {0, 0.54f, -0.15f}}}},
     {"mg_cutin_text", {{"ch_obj_0300013.prefab"}}},
     {"", {}},
     {"mg_cutin_hungry", {{"ch_obj_0300015.prefab"}}},
     {"mg_cutin_coffee", {{"ch_obj_0300014.prefab"}}}}};

// A number outside the table falls back to the first name: a status of 8 or -1 gives Normal, and
// an unknown card gives the pose with the present.
const char* nameAt(const std::array<const char*, 8>& names, int index) {
  return index >= 0 && index < static_cast<int>(names.size()) ? names[index] : names[0];
}

}  // namespace

std::string CutInAnimState::Recover(int card) {
  static constexpr std::array<const char*, 8> kNames{
      "presentpose01_A_start",  "candypose01_A_start", "nosepose01_A_start",     "herbteapose01_A_start",
      "librettopose01_A_start", "gympose01_A_start",   "lunchboxpose01_A_start", "coffeepose01_A_start"};
  return nameAt(kNames, card);
}

// The ailments stand in the order of the cards that cure them: card 4 brings the script, and
// status 4 is having forgotten the lines.
std::string CutInAnimState::Abnormal(int status) {
  static constexpr std::array<const char*, 8> kNames{
      "Normal",           "sorethroat01_A_start", "sneeze01_A_start", "panic01_A_start",
      "forget01_A_start", "dull01_A_start",       "hunger01_A_start", "sleepy01_A_start"};
  return nameAt(kNames, status);
}

// ---------------------------------------------------------------- the idols before their camera

void RenderTexCharacter::LoadCharacter() {
  // Runs once, since it adds to the list. The context's idols must be there already, because the
  // doubles are copied from them.
  auto& idols = MGContext::data().SDCharaData();
  for (int i = 0; i < static_cast<int>(modelRootList.size()); ++i) {
    auto& place = modelRootList[i];
    // The entry is added before the check, so that an absent idol leaves a gap and the ones after
    // her keep their index.
    auto& twin = SDCharacterList.emplace_back();
    if (!idols[i]) continue;
    auto body = Object::copy(&idols[i]->node(), place);
    // The copy still has the idol's local position, turn and size from the room; under its new
    // parent it has to start from zero.
    body->setLocalPosition(Vec3(0));
    body->setLocalRotation({1, 0, 0, 0});
    body->setLocalScale(Vec3(1));
    body->setActive(true);
    twin = body->component<Vexa::Common::SDCharacter>();
    twin->LoadController(_animator);
    // The layer has to be set on the whole tree, or parts of the double would be absent from the
    // film.
    QRVFW::Common::SetLayerRecrusively(*body, kFilmedLayer);
    if (twin->mCatEyeController) twin->mCatEyeController->CollectMaterials();
    loadItems(place);
  }
}

// Hangs all items before each double ahead of time; pose then only switches the anchors. The tea
// puts two models on one anchor, the cup 0.54 above it.
void RenderTexCharacter::loadItems(const Node& place) {
  for (auto& item : kItems)
    for (auto& model : item.models) {
      auto anchor = place->find(item.anchor);
      if (!anchor) continue;
      // The anchor and the place are captured by value, as the model may arrive after this loop
      // has gone on.
      auto hang = [anchor, at = model.place](const Node& found) {
        auto made = Object::copy(found, anchor);
        made->setLocalPosition(at);
        QRVFW::Common::SetLayerRecrusively(*made, kFilmedLayer);
      };
      MGCommonLoad<Object>(model.file, {}, {this, hang});
    }
}

// An effect stays empty until its file has arrived; showEffects leaves it out till then.
void RenderTexCharacter::LoadEffect() {
  constexpr std::array<const char*, 3> kEffects{"eff_ma_recovery_00.prefab", "eff_ma_recovery_01.prefab",
                                                "eff_ma_recovery_02.prefab"};
  for (std::size_t i = 0; i < kEffects.size(); ++i)
    MGCommonLoad<Object>(kEffects[i], {}, {this, [this, i](const Node& effect) { effects_[i] = effect; }});
}

// The target is made at the first call and kept by the camera, so later calls give the same
// texture, the one the window shows.
std::shared_ptr<platform::Texture> RenderTexCharacter::GetTexture() {
  constexpr int kWidth = 1334, kHeight = 440, kSamples = 4;
  if (!mCamera->target()) mCamera->setTarget(platform::Texture::makeTarget(kWidth, kHeight, true, kSamples));
  return mCamera->target();
}

// Goes as far as the shorter of the two lists and leaves out places without a double.
void RenderTexCharacter::OnCutInPose(int card, const std::vector<SupportActionEff>& results) {
  for (int i = 0;
       i < std::min<int>(static_cast<int>(SDCharacterList.size()), static_cast<int>(results.size())); ++i)
    if (SDCharacterList[i]) pose(i, card, results[i]);
}

void RenderTexCharacter::pose(int idol, int card, const SupportActionEff& result) {
  auto& twin = *SDCharacterList[idol];
  auto& place = *modelRootList[idol];
  twin.node().setActive(true);
  // Back to the bind pose first, so that bones which the new pose doesn't move don't keep their
  // place from the last card.
  if (twin.mBase) TimelineManagerActionTiny::GoToBindPose(twin.mBase);
  // All items go out of sight before one is shown, as the last card's may still be there. The card
  // for stretching has no anchor name, and whatever an empty name finds must not be switched off.
  for (auto& item : kItems)
    if (auto anchor = place.find(item.anchor); anchor && *item.anchor) anchor->setActive(false);
  auto outcome = static_cast<eSupportResult>(result.result);
  bool isHelped = outcome == eSupportResult::Good || outcome == eSupportResult::Excelent;
  // A Bad result shows the ailment that remains, Good and Excelent the pose with the card, and
  // what is left, Normal, a small smile. Card 4 gives librettopose01_A_start to those it helped
  // well, while a hungry idol it didn't help, state 6, plays hunger01_A_start.
  std::string state = outcome == eSupportResult::Bad ? CutInAnimState::Abnormal(result.state)
                      : isHelped                     ? CutInAnimState::Recover(card)
                                                     : CutInAnimState::kSmallHappy;
  if (twin.mAnimator) twin.mAnimator->play(state);
  // Only a pose with the card needs the item; a small smile goes without it. The card must be 0 to
  // 7 here, as at throws for others.
  if (isHelped && *kItems.at(card).anchor)
    if (auto anchor = place.find(kItems[card].anchor)) anchor->setActive(true);
}

// ---------------------------------------------------------------- the window

void CutInWindow::OnInitialize(const platform::Ref<MGWaitingRoom>& room) {
  // The room must have its cutinRender and actionManager by now. The doubles' node, with what is
  // under it, is switched off again at the end and wakes only for a cut-in.
  manager = room;
  renderChar = room->cutinRender;
  node().setActive(false);
  renderChar->root = room->actionManager;
  renderChar->LoadCharacter();
  renderChar->LoadEffect();
  film->setTexture(renderChar->GetTexture());
  film->setEnabled(true);
  renderChar->node().setActive(false);
}

void CutInWindow::RestSprings(bool rest) {
  // Passes on changes only, so destroy may call it even if no cut-in ever ran. The end of a cut-in
  // doesn't release the springs; that takes a call with false.
  if (std::exchange(springsRest_, rest) != rest) platform::Springs::pauseAll(rest);
}

// The open strip covers the idols in the room; a phone needn't draw them twice.
void CutInWindow::lateUpdate() {
  auto strip = node().find("anim_root");
  auto group = strip->component<platform::CanvasGroup>();
  constexpr float kOpen = 0.99f;
  // Both the alpha and the height must reach 0.99 before the idols vanish: at alpha 1 and half
  // height the room still shows beside the strip. Without a group they stay visible.
  showIdols(!group || group->alpha() < kOpen || strip->localScale().y < kOpen);
}
void CutInWindow::showIdols(bool on) {
  constexpr int kRoom = 0, kUnseen = 5;  // layers
  // The whole tree of each idol is walked, so this happens only on a change and not in each frame.
  // The nodes stay active; just their layer differs.
  if (std::exchange(areIdolsSeen_, on) == on) return;
  for (auto& idol : manager->CharData->charStatusList)
    if (idol) QRVFW::Common::SetLayerRecrusively(idol->node(), on ? kRoom : kUnseen);
}

void CutInWindow::OnCutIn(int card, const std::vector<SupportActionEff>& results,
                          platform::Callback<> played) {
  // The best result among the idols picks the one sound for all; 0 means the card helped nobody.
  int best = 0;
  for (auto& idol : results) best = std::max(best, idol.result);
  RestSprings(true);
  node().setActive(true);
  for (int i = 0; i < static_cast<int>(resultAry.size()); ++i) {
    // Places beyond the results count as 0 and lose the ornament and the marks of the card before.
    int result = i < static_cast<int>(results.size()) ? results[i].result : 0;
    oornament.at(i)->setActive(result > 0);
    auto& marks = resultAry[i].resultObj;
    // Result 2 lights mark 1 and puts out the others. Result 0 looks for mark -1, which matches
    // none, so all go out.
    for (int mark = 0; mark < static_cast<int>(marks.size()); ++mark)
      marks[mark]->setActive(mark == result - 1);
  }
  renderChar->node().setActive(true);
  renderChar->OnCutInPose(card, results);

  auto receiver = node().find("anim_root")->component<CutInAnimationReceiver>();
  // Both callbacks are set anew for each card, with their own copy of the results, because the
  // animation calls them after this method has returned.
  receiver->onSetPose = {this, [this, results, best] {
                           using Cue = Vexa::Sound::SE_MINIGAME;
                           // From a little help to the most, so the cue numbers run backwards: a
                           // best of 1 plays SE_20_0069, a best of 3 SE_20_0067.
                           constexpr std::array<Cue, 3> kCues{Cue::SE_20_0069, Cue::SE_20_0068,
                                                              Cue::SE_20_0067};
                           if (best > 0) Util::Sound::Player::Play(kCues.at(best - 1));
                           showEffects(results);
                         }};
  receiver->onCutInOut = {this, [this, played] {
                            played();
                            // The list is emptied as it is read, so the next card starts without
                            // old effects. Hiding the window afterwards also runs disable, which
                            // brings the idols in the room back.
                            for (auto& effect : std::exchange(shown_, {}))
                              if (effect) effect->remove();
                            node().setActive(false);
                            renderChar->node().setActive(false);
                          }};
}

// Result 1 takes template 0, result 3 template 2. The copies hang under the ornaments and are kept
// in shown_ until the cut-in is over.
void CutInWindow::showEffects(const std::vector<SupportActionEff>& results) {
  for (int i = 0; i < std::min<int>(static_cast<int>(oornament.size()), static_cast<int>(results.size()));
       ++i)
    if (int result = results[i].result; result > 0)
      if (auto& effect = renderChar->Effect(result - 1))
        shown_.push_back(QRVFW::uGUI::Manager::Create(effect, {.root = oornament[i]}));
}

}  // namespace Vexa::Scenes::MiniGame::MG01::MGWaitingRoom

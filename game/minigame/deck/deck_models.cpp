/*
 * Keeps one small idol per slot and prefers moving or reusing a built model to building it again.
 * CurrentCharDataList holds who stands in each slot; finished idols who are taken out go hidden
 * into bufferCharList, where SoloLoadData looks before it builds. A swap of two slots goes through
 * moveOrBuild, which decides for each idol whether her model can stay. place() is the shared step
 * for an idol who needs no building, and onBuild marks a slot that has begun to wait.
 */
#include "game/minigame/deck/deck_models.h"

#include <algorithm>

#include "game/chara/animator_param.h"
#include "game/chara/sd_character.h"
#include "game/minigame/common/mg_context.h"
#include "platform/models/springs.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::DeckLoadManager)

namespace Vexa::Scenes::MiniGame::MGDeck {

using platform::Callback;
using platform::Node;
using platform::Ref;
using platform::Vec3;
using Vexa::Common::SetAnimationContollerParam::SetTriggerX;

// Hair and clothes don't fly after someone who only changes her place.
void DeckLoadManager::restSprings(float seconds) {
  // This pauses all springs, not just those of the moved idol. The wait runs on MGContext and the
  // resume captures nothing, so neither depends on this manager.
  platform::Springs::pauseAll(true);
  auto resume = Callback<>::always([] { platform::Springs::pauseAll(false); });
  MGContext::Get()->startRoutine(MiniGameDataManager::WaitSeconds(seconds, resume));
}

// The entry of the slot she comes from isn't touched here: the caller has to empty or overwrite
// it, or she would be listed twice.
void DeckLoadManager::place(const Idol& idol, int slot, const Ref<Node>& stage) {
  Node& node = idol->node();
  node.setParent(stage, false);
  node.setLocalPosition(Vec3(0));
  node.setActive(true);
  idol->mPosId = slot;
  idol->LoadController(controller(slot));
  SetTriggerX(idol->mAnimator, "onSet");
  CurrentCharDataList[slot] = idol;
}

void DeckLoadManager::SoloLoadData(const Model& model, Callback<const Idol&> loaded) {
  auto isAsked = [&](const Idol& idol) {
    return idol && idol->mCharId == model.charId && idol->mModelId == model.modelId;
  };
  // Both idol and costume must match; the same idol in another costume is unloaded and looked up
  // or built afresh.
  if (isAsked(idol(model.posId))) return;
  UnLoadData(model.posId);

  for (auto& [slot, shown] : CurrentCharDataList)
    if (isAsked(shown)) {
      restSprings(1);
      // Her old slot is emptied before place() enters her in the new one. The loop ends right
      // after, so the changed list isn't walked further.
      Idol moved = std::exchange(shown, nullptr);
      place(moved, model.posId, model.parent);
      return UpdateSDModelActive();
    }
  if (auto kept = std::ranges::find_if(bufferCharList, isAsked); kept != bufferCharList.end()) {
    Idol back = *kept;
    bufferCharList.erase(kept);
    place(back, model.posId, model.parent);
    return UpdateSDModelActive();
  }
  // A built idol is reported through `loaded`; onReady is used by the swap.
  auto ready = [loaded](const Idol& idol) {
    SetTriggerX(idol->mAnimator, "onSet");
    loaded(idol);
  };
  CurrentCharDataList[model.posId] = load(model, {this, ready});
  onBuild(model.posId);
  UpdateSDModelActive();
}

void DeckLoadManager::UnLoadData(int slot) {
  auto found = CurrentCharDataList.find(slot);
  Idol idol = found == CurrentCharDataList.end() ? Idol() : std::exchange(found->second, nullptr);
  if (!idol) return;
  // Hidden, she would never be ready, and the buttons would wait for her.
  if (!idol->IsLoadEnd) return idol->node().remove();
  idol->node().setActive(false);
  bufferCharList.push_back(idol);
  // With ten already waiting, the eleventh pushes out the one at the front, who has waited
  // longest.
  if (bufferCharList.size() <= BUFFER_MAX) return;
  if (bufferCharList.front()) bufferCharList.front()->node().remove();
  bufferCharList.erase(bufferCharList.begin());
}

void DeckLoadManager::OnReplacementModel(int a, int b) {
  Idol first = idol(a), second = idol(b);
  if (!first || !second) return;
  // Both stages are read before anyone moves, because place() gives an idol a new parent.
  Ref<Node> stageA = first->node().parent(), stageB = second->node().parent();
  restSprings(0.5f);
  // A costume of her own goes with her; else she wears what the slot asks for.
  bool isSame = first->mModelId == second->mModelId;
  // Say slot a asks for model 10 and slot b for 20. An idol in a wearing 10 gets 20 in b and is
  // rebuilt; one wearing 35 keeps 35 and is just moved. When both wear the same model, each keeps
  // it.
  auto modelIn = [&](const Idol& idol, int from, int to) {
    return isSame || idol->mModelId != defaultModel(from) ? idol->mModelId : defaultModel(to);
  };
  int modelA = modelIn(second, b, a), modelB = modelIn(first, a, b);
  moveOrBuild(second, a, modelA, stageA);
  moveOrBuild(first, b, modelB, stageB);
}

void DeckLoadManager::moveOrBuild(const Idol& idol, int slot, int modelId, const Ref<Node>& stage) {
  // An idol still being built can't be moved, even in the right costume: she is removed and begun
  // again in the new slot.
  if (idol->IsLoadEnd && idol->mModelId == modelId) {
    place(idol, slot, stage);
    return onReady(slot);
  }
  Model model{.modelId = modelId,
              .charId = idol->mCharId,
              .posId = slot,
              .ctlName = controller(slot),
              .parent = stage,
              .act = {this, [this, slot](const Idol& built) {
                        SetTriggerX(built->mAnimator, "onSet");
                        onReady(slot);
                      }}};
  idol->node().remove();
  onBuild(slot);
  CurrentCharDataList[slot] = load(model, {});
}

void DeckLoadManager::UpdateSDModelActive() {
  for (auto& idol : bufferCharList)
    if (idol) idol->node().setActive(false);
  for (auto& [slot, idol] : CurrentCharDataList)
    if (idol) idol->node().setActive(true);
}

// Empty slots stay in the list as null, so the index is still the slot.
std::vector<DeckLoadManager::Idol> DeckLoadManager::all(int slots) const {
  std::vector<Idol> idols;
  for (int slot = 0; slot < slots; ++slot) idols.push_back(idol(slot));
  return idols;
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck

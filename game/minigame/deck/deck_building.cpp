/*
 * Changes who stands in which slot of SelectCharaList and keeps the models, the frames and the
 * remembered skills in step with it. Taps move two markers and open or close the panels that go
 * with them: CurrentFrameId is the slot that is getting an idol, CurrentSkillFrameId the one whose
 * skills are open. The changes go through OnSetCharData and UnSetCharData, which write the skills
 * of an idol who leaves back to CharInfoList, where newcomer finds them if she returns.
 * SetInitSelectChara must have sized the list first.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"

// Who stands where: the slots' taps, and what the panels do to the deck.

namespace Vexa::Scenes::MiniGame::MGDeck {

using Sound = Util::Sound::Player;
using Vexa::Sound::SE;
using Trigger = FrontUI::eTriggerType;

// An empty slot asks for an idol, a filled one for her skills.
void MGDeckManager::OnTapSlot(int slot) {
  if (frontView->IsEntry || isFixed) return;
  auto row = middleView->CharFrameList();
  auto skills = frontView->SkillSelect();
  if (idolAt(slot) < 1) {
    if (slot == CurrentFrameId || IsAdv) return;
    Sound::Play(SE::SE_00_0001);
    row->SetSkillBtnColor(CurrentFrameId, eColorType::Black);
    row->UnSelectIdol(CurrentFrameId);
    CurrentFrameId = slot;
    row->SetSkillBtnColor(slot, eColorType::Blue);
    frontView->OnOpenSelectWindow();
    row->SelectIdol(slot);
    return;
  }
  if (slot == CurrentSkillFrameId) {
    Sound::Play(SE::SE_00_0010);
    row->OnUnSelect(slot);
    skills->OnClose();
    return;
  }
  // In any other animation state the tap is dropped here, before a marker or a panel has changed.
  if (!row->GetAnimationState(slot).isName("char_frame_move_wait")) return;
  Sound::Play(SE::SE_00_0001);
  row->UnSelectSkill(CurrentSkillFrameId);
  CurrentSkillFrameId = slot;
  skills->OnOpen();
  skills->OnSetCurrentCharData();
  row->OnSelect(slot);
  frontView->ScoreCheck()->ParamInfo()->OnCalcPrediction();
}

void MGDeckManager::OnTapChange(int slot) {
  if (frontView->IsEntry || isFixed) return;
  auto row = middleView->CharFrameList();
  auto idols = frontView->CharSelect();
  if (slot == CurrentFrameId) {
    Sound::Play(SE::SE_00_0010);
    idols->OnClose();
    frontView->fire(Trigger::Entry_ScoreCheck_From_CharSelect);
    OnCancelSelect();
    return;
  }
  Sound::Play(SE::SE_00_0001);
  row->SetSkillBtnColor(CurrentFrameId, eColorType::Black);
  row->UnSelectIdol(CurrentFrameId);
  CurrentFrameId = slot;
  row->SetSkillBtnColor(slot, eColorType::Blue);
  frontView->OnOpenSelectWindow();
  row->SelectIdol(slot);
  if (idolAt(slot) > 0) idols->showIdol(idolAt(slot));
}

void MGDeckManager::OnCancelSelect() {
  middleView->CharFrameList()->UnSelectIdol(CurrentFrameId);
  CurrentFrameId = -1;
}

void MGDeckManager::OnSetCharData(int slot, int idol) {
  if (slot < 0 || slot >= UseCharacterNum || idol < 1 || idolAt(slot) == idol) return;
  middleView->CharFrameList()->OnSwitchShift(slot, false);
  middleView->CharFrameList()->showLoading(slot, false);  // whoever was on her way here doesn't come any more
  mMGModelManager->SoloLoadData(modelFor(slot, idol));
  MGUseCharaData& place = SelectCharaList[slot];
  // This has to come before the place is overwritten. If idol 7 leaves with skills 31 and 12, both
  // ids go to CharInfoList, and a later newcomer(7) looks them up there.
  if (place.charId > 0) CharInfoList.SetSkillList(place.charId, place.setSkillList);
  place = newcomer(idol);
  showSkills();
}

// The raised scores stay at their defaults here; UpdateSelectCharaUpScore works them out, as at
// the end of fillForStory.
MGUseCharaData MGDeckManager::newcomer(int idol) const {
  MGUseCharaData data;
  data.charId = idol;
  data.mainBaseScore = CharInfoList.GetScore(idol);
  data.subBaseScore = CharInfoList.GetSubScore(idol);
  data.param = CharInfoList.GetParam(idol);
  data.passion = CharInfoList.GetPassion(idol);
  data.setSkillList = CharInfoList.GetSetSkill(idol);
  data.condition = CharInfoList.GetCondition(idol);
  return data;
}

void MGDeckManager::UnSetCharData(int slot) {
  // moveTo relies on this check: slotOf gives -1 for an idol who isn't in the deck yet.
  if (slot < 0 || slot >= UseCharacterNum) return;
  mMGModelManager->UnLoadData(slot);
  MGUseCharaData& place = SelectCharaList[slot];
  if (place.charId > 0) CharInfoList.SetSkillList(place.charId, place.setSkillList);
  middleView->CharFrameList()->showLoading(slot, false);
  middleView->CharFrameList()->OnSwitchShift(slot, true);
  // Only the id is cleared. The old scores and skills stay in the place, so test charId before
  // reading them.
  place.charId = 0;
  showSkills();
}

void MGDeckManager::moveTo(int slot, int idol) {
  if (idol < 1 || slot < 0 || slot >= UseCharacterNum || idolAt(slot) == idol) return;
  // Emptying her old slot first saves her skills for the next line to read back, and keeps her
  // from standing in two slots. Whoever held the new slot leaves the deck; the two don't trade
  // places.
  UnSetCharData(slotOf(idol));
  OnSetCharData(slot, idol);
}

void MGDeckManager::OnReplacementModel(int a, int b) {
  // A bad slot makes at() throw before the deck or the models have changed.
  std::swap(SelectCharaList.at(a), SelectCharaList.at(b));
  mMGModelManager->OnReplacementModel(a, b);
  showSkills();
}

bool MGDeckManager::CheckCharaSet() const {
  // The size is compared because all_of is true for an empty list, which is what there is before
  // the deck has been set up.
  return static_cast<int>(SelectCharaList.size()) == UseCharacterNum &&
         std::ranges::all_of(SelectCharaList, [](auto& idol) { return idol.charId > 0; });
}

std::vector<int> MGDeckManager::CheckNonSetSkill() const {
  std::vector<int> idols;
  for (auto& idol : SelectCharaList) {
    auto known = AvailableSkillList.find(idol.charId);
    int usable = known == AvailableSkillList.end() ? 0 : static_cast<int>(known->second.size());
    int set = 0;
    for (int i = 0; i < SkillMax && i < static_cast<int>(idol.setSkillList.size()); ++i)
      set += idol.setSkillList[i] && idol.setSkillList[i]->id != 0;
    // With SkillMax 3, two usable skills and one set, she is listed; once both are set she isn't,
    // although a place is still empty.
    if (idol.charId > 0 && set < SkillMax && set < usable) idols.push_back(idol.charId);
  }
  return idols;
}

void MGDeckManager::showSkills() {
  for (int slot = 0; slot < UseCharacterNum; ++slot)
    middleView->CharFrameList()->showSkills(slot, SelectCharaList[slot].charId > 0,
                                            SelectCharaList[slot].setSkillList, SkillMax);
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck

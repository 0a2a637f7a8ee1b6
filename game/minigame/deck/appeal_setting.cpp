/*
 * Lets the player choose the special appeal for a deck and keeps the choice in CurrentID.
 * SetUsetLinkSkill sorts out which appeals fit this game, and SetSpAppeal picks one without
 * asking. The window offers the same list, and a choice there also moves the idols it needs into
 * their slots. After each change showCurrent has to run, since the icon and name don't follow
 * CurrentID by themselves.
 */
#include "game/minigame/deck/appeal_setting.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::SettingSpecialAppeal)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using Window = Vexa::Common::UI::SpecialAppealWindow::View;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

void SettingSpecialAppeal::OnInitialize(bool isLocked, const platform::Ref<View>& view) {
  root = view;
  linkSkillList = root->DeckManager->ResData.link_skill_list;
  // Needs linkSkillList and gives the CurrentID that showCurrent reads below.
  SetUsetLinkSkill();
  settingSaBase->setActive(!isLocked);
  titleText->setText("スペシャルアピール");
  SpecialAppealIcon =
      Vexa::Common::UI::SpAppealIcon::Create(0, spAppealiconRoot, {this, [this] { openWindow(); }});
  showCurrent();
}

void SettingSpecialAppeal::SetUsetLinkSkill() {
  auto& game = root->DeckManager->BaseData;
  useLinkSkillList.clear();
  charIdList.clear();
  DefaultID = CurrentID = 0;
  if (!game) return;
  for (auto& skill : linkSkillList) {
    if (!skill) continue;
    Entry entry(skill);
    auto& base = entry.skillBase;
    if (!base || base->minigame_id != game->program_id || base->minigame_type != game->type) continue;
    // An appeal that names no first idol is the default; the first such one counts, and none of
    // them is offered for choice.
    if (base->chara1 == 0) {
      if (DefaultID == 0) DefaultID = skill->id;
      continue;
    }
    charIdList[skill->id] = {base->chara1, base->chara2, base->chara3, base->chara4, base->chara5};
    useLinkSkillList.push_back(std::move(entry));
  }
  CurrentID = DefaultID;
}

bool SettingSpecialAppeal::isPossible(const std::array<int, 5>& members) const {
  auto& deck = *root->DeckManager;
  // Only the places in use matter. With three in use, {4, 0, 9, 12, 15} needs 4 and 9 in the deck;
  // 0 asks for nobody, and 12 and 15 are ignored.
  return std::all_of(members.begin(), members.begin() + deck.UseCharacterNum,
                     [&](int idol) { return idol == 0 || deck.slotOf(idol) >= 0; });
}

void SettingSpecialAppeal::SetSpAppeal(bool entry) {
  auto& deck = *root->DeckManager;
  CurrentID = DefaultID;
  if (deck.IsAdv) return;
  // A saved choice wins on entry, without checking the deck again.
  if (entry && deck.ResData.specialAppealId > 0) {
    CurrentID = deck.ResData.specialAppealId;
    return;
  }
  Window::List possible;
  for (auto& skill : useLinkSkillList)
    if (isPossible(charIdList.at(skill.skillData->id))) possible.push_back(skill);
  // The first after sorting is taken; when none is possible the default stays.
  if (!possible.empty()) CurrentID = Window::SortList(possible).front().skillData->id;
}

void SettingSpecialAppeal::showCurrent() {
  if (SpecialAppealIcon) SpecialAppealIcon->SetData(CurrentID);
  auto base = Context::data().basedata()->GetLinkSkillBase(CurrentID);
  spApName->setText(CurrentID == DefaultID || !base ? "未設定" : base->name);
}

void SettingSpecialAppeal::openWindow() {
  // One window at a time, and no changes once the deck is entered.
  if (specialWindow || root->IsEntry) return;
  auto redraw = [this] {
    showCurrent();
    root->ScoreCheck()->ParamInfo()->OnSetScoreGauge(nullptr);
  };
  auto close = [redraw] {
    Sound::Play(SE::SE_00_0009);
    redraw();
  };
  auto decide = [this, redraw] {
    Sound::Play(SE::SE_00_0001);
    // Before redraw, which shows the new CurrentID and the score with the idols moved.
    SetSAChara();
    redraw();
  };
  specialWindow = Window::Create("スペシャルアピール選択", useLinkSkillList, CurrentID, true, {this, close},
                                 {}, {this, decide});
}

void SettingSpecialAppeal::SetSAChara() {
  int chosen = specialWindow ? specialWindow->SelectId() : -1;
  // -1 means no choice. It falls back to the default, and the idols stay where they are.
  if (chosen == -1) CurrentID = DefaultID;
  auto members = charIdList.find(chosen);
  if (chosen == CurrentID || members == charIdList.end()) return;
  // Only who has a place on this stage leaves her old one.
  auto& deck = *root->DeckManager;
  for (int slot = 0; slot < deck.UseCharacterNum; ++slot) deck.moveTo(slot, members->second[slot]);
  CurrentID = chosen;
}

SettingSpecialAppeal::LinkSkill SettingSpecialAppeal::GetCurrentSpAppeal() const {
  // Searches the full list, because the default is missing from useLinkSkillList.
  for (auto& skill : linkSkillList)
    if (skill && skill->id == CurrentID) return skill;
  return {};
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI

/*
 * Runs the panel where the skills for one slot of the deck are picked. Setting up builds the icons
 * and the OK button and sorts out, idol by idol, which skills the current game accepts. After that
 * the panel reads the slot, the idol and her skills from DeckManager whenever it is redrawn. A tap
 * on an icon opens the skill window, whose decision is written back to the deck and drawn again.
 * OnOpen and OnClose fire their triggers only when IsOpen really changes.
 */
#include "game/minigame/deck/skill_panel.h"

#include "game/chara/animator_param.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/core/rect.h"
#include "platform/ui/layout.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::ParamView)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::SkillSelect)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using platform::Callback;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;
using namespace Vexa::Common::UI::CommonButton;

// Gives back an empty reference when the button can't be made or carries no SpButtonView, so a
// caller tests the result before using it, as OnInitialize does.
platform::Ref<SpButtonView> CreateSpButton(const std::string& label,
                                           const platform::Ref<platform::Node>& parent, Callback<> act) {
  auto made = ButtonManager::CreateButton(ButtonManager::Type::Sp, label, parent, std::move(act));
  auto button = made ? made->component<SpButtonView>() : nullptr;
  if (!button) return {};
  button->node().rect()->stretch();
  button->SetInfoLabel("");
  // Its words have less room than on the wide buttons of other screens.
  constexpr float kRoom = 190;
  // The width is touched only when both the text node and its LayoutElement are found. The second
  // minimum is read and handed back, so it keeps its value.
  auto words = button->node().find("btn_anim_root/null_txt");
  if (auto size = words ? words->component<platform::LayoutElement>() : nullptr)
    size->setMin({kRoom, size->min(1)});
  Vexa::Common::SetAnimationContollerParam::SetTriggerX(button->animator(), "entry");
  return button;
}

void ParamView::SetParamData(const std::shared_ptr<platform::Sprite>& icon, int value, bool isUp) {
  paramIcon->setSprite(icon);
  paramValue = value;
  // Outside adv play the number gets a "Lv" in front and a field two places wide, so 7 is padded
  // to the length of 12.
  paramValueText->setText(platform::format(MGContext::data().GetAdvFlg() ? "{0}" : "Lv {0,2}", value));
  upArrow->setActive(isUp);
  fontLight->setActive(isUp);
}

// ---------------------------------------------------------------- setting up

void SkillSelect::OnInitialize(const platform::Ref<View>& view) {
  using Vexa::Common::UI::IdolSkillIconView::SkillIconView;
  // Set before anything else, because collectSkills and the button callbacks reach the deck
  // through it.
  root = view;
  // Bounded by the holders as well as by SKILL_MAX: with two holders only two icons are made.
  for (int i = 0; i < SKILL_MAX && i < static_cast<int>(setSkillIconAry.size()); ++i) {
    auto icon =
        Maker::Create<SkillIconView>("Prefabs/UI/Common/ui_skill_icon_item", {.root = setSkillIconAry[i]});
    // Leaving here also skips the OK button, the texts and collectSkills.
    if (!icon) return;
    icon->OnInitialize(0, true);
    // Places count from 0 in the code, but the number given to the icon counts from 1.
    icon->OnBatch(true, i + 1);
    icon->OnSetBtnAction({this, [this, i] { openWindow(i); }});
    skillIconList.push_back(icon);
  }
  // Closing comes first and sets CurrentSkillFrameId to -1, so OnCancelSelect already finds no
  // slot chosen for skills.
  spBtnView = CreateSpButton("OK", spBtnRoot, {this, [this] {
                                                 Sound::PlayOk();
                                                 OnClose();
                                                 root->DeckManager->OnCancelSelect();
                                               }});
  if (spBtnView) spBtnView->button()->node().add<UIEscClicker>();
  advText->setActive(root->DeckManager->IsAdv);
  forFun->setActive(root->DeckManager->CurrentGameType == Kind::Variety);
  auto costume = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "衣装：<color=#ff0000>ON</color>",
                                             rootStylingBtn);
  if (costume) costume->node().rect()->stretch();
  // The skill window takes its choices from these lists, so they have to be filled before an icon
  // can be tapped.
  collectSkills();
  desc_txt->setText(Context::data().basedata()->GetMessage("ANNOTATION_ADV_DECK"));
  IsOpen = false;
}

// Rebuilds each idol's list from nothing, so a second run doesn't double her skills. A skill
// without a master record is left out. Type 0 passes in whatever game is played, other types only
// in their own: in a game of type 2, skills of type 0 and 2 stay and one of type 3 is dropped.
void SkillSelect::collectSkills() {
  auto& deck = *root->DeckManager;
  auto master = Context::data().basedata();
  for (auto& info : deck.CharInfoList.ToArray()) {
    if (!info) continue;
    Skills& usable = deck.AvailableSkillList[info->id];
    usable.clear();
    for (auto& skill : info->skill_data) {
      auto base = skill ? master->GetCharaSkillBase(skill->id) : nullptr;
      if (base && (base->mg_type == 0 || base->mg_type == deck.CurrentGameType)) usable.push_back(skill);
    }
  }
}

// ---------------------------------------------------------------- coming and going

void SkillSelect::OnOpen() {
  // The exchange sets the flag and tells its old value in one step, so a call while the panel is
  // open does nothing.
  if (std::exchange(IsOpen, true)) return;
  auto& deck = *root->DeckManager;
  // With the character selection closed, one trigger is enough. Otherwise that panel is closed and
  // its column unmarked before the other trigger is fired.
  if (!root->CharSelect()->IsOpen) return root->fire(eTriggerType::Entry_SkillSelect);
  root->CharSelect()->OnClose();
  auto row = deck.middleView->CharFrameList();
  // The row needs the slot number, so both calls come before CurrentFrameId is set to -1.
  row->UnSelectIdol(deck.CurrentFrameId);
  row->SetSkillBtnColor(deck.CurrentFrameId, eColorType::Black);
  deck.CurrentFrameId = -1;
  root->fire(eTriggerType::Entry_SkillSelect_From_CharaSelect);
}

// The slot number is cleared last: with -1 the row would find no column, and the button's colour
// and the selected frame would stay.
void SkillSelect::OnClose() {
  if (!std::exchange(IsOpen, false)) return;
  auto& deck = *root->DeckManager;
  auto row = deck.middleView->CharFrameList();
  row->SetSkillBtnColor(deck.CurrentSkillFrameId, eColorType::Black);
  row->UnSelectSkill(deck.CurrentSkillFrameId);
  root->fire(eTriggerType::Entry_ScoreCheck_From_SkillSelect);
  deck.CurrentSkillFrameId = -1;
}

// ---------------------------------------------------------------- the idol

void SkillSelect::OnSetCurrentCharData() {
  auto& deck = *root->DeckManager;
  int slot = deck.CurrentSkillFrameId, idol = deck.idolAt(slot);
  // Without a chosen slot the panel keeps what it showed before, and -1 never becomes an index
  // below.
  if (slot < 0) return;
  auto base = Context::data().basedata()->GetCharaBase(idol);
  // The picture's node follows the idol's number alone. The name and the texture need her master
  // record; without it the name is a dash and nothing is loaded.
  charaImage->node().setActive(idol > 0);
  charName->setText(base ? base->name : "ー");
  if (base)
    Util::Loader::Manager::LoadTexture("img_sd_" + base->alias + "_l_00_0.png", "MGDeckScene", charaImage);

  const MGUseCharaData& data = deck.SelectCharaList[slot];
  // An icon is locked without an idol or from SkillMax on, empty when its place holds no skill,
  // and shows the skill otherwise. With a SkillMax of 2 the third icon, i = 2, is locked.
  for (int i = 0; i < static_cast<int>(skillIconList.size()); ++i) {
    auto& icon = skillIconList[i];
    if (idol < 1 || i >= deck.SkillMax) {
      icon->OnSetLock();
      continue;
    }
    // The list may be shorter than the row of icons or have empty entries; both count as skill 0.
    int skill =
        i < static_cast<int>(data.setSkillList.size()) && data.setSkillList[i] ? data.setSkillList[i]->id : 0;
    icon->OnSetIcon(skill);
    if (skill < 1) icon->OnSetNoSelect();
  }
  // The lines are also written without an idol, with the value 0 and no arrow, so nothing of the
  // last idol is left.
  for (int i = 0; i < static_cast<int>(deck.UseParamList.size()); ++i)
    SetParam(i, i < static_cast<int>(data.param.size()) && idol > 0 ? data.param[i] : 0, idol > 0);
}

void SkillSelect::SetParam(int index, int value, bool isValueUp) {
  auto& deck = *root->DeckManager;
  // A game with more parameters than the panel has lines shows only the first ones.
  if (index >= static_cast<int>(paramAry.size())) return;
  const MGParamData& parameter = deck.UseParamList[index];
  // The slot is tested first, since it is the index into CastParamList. The arrow then needs both
  // an idol and a role that asks for this very parameter.
  bool isAsked =
      deck.CurrentSkillFrameId >= 0 && deck.CastParamList[deck.CurrentSkillFrameId] == parameter.id;
  paramAry[index]->SetParamData(parameter.sprite, value, isValueUp && isAsked);
}

void SkillSelect::openWindow(int place) {
  auto& deck = *root->DeckManager;
  int slot = deck.CurrentSkillFrameId, idol = deck.idolAt(slot);
  // Nothing opens for an empty slot, for a locked place, or while skillWindowView still refers to
  // a window.
  if (idol < 1 || place >= deck.SkillMax || skillWindowView) return;
  // Slot, place and idol are copied, as the selection may change while the window is up. The
  // window itself is read through the member, because it is created only after this callback.
  auto decide = [this, slot, place, idol] {
    auto& deck = *root->DeckManager;
    Sound::Play(SE::SE_00_0002);
    // If another idol has taken the slot by now, the choice is dropped: it came from the first
    // idol's list.
    if (deck.idolAt(slot) != idol) return;
    deck.SelectCharaList[slot].setSkillList[place] = skillWindowView->selectSkill;
    deck.showSkills();
    OnSetCurrentCharData();
  };
  skillWindowView = Vexa::Common::UI::SkillWindow::View::Create(
      "スキル選択", deck.AvailableSkillList[idol], {this, [] { Sound::Play(SE::SE_00_0009); }},
      {this, decide}, {}, place, deck.SelectCharaList[slot].setSkillList);
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI

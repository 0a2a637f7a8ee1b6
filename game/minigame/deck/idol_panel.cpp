/*
 * Lets the player fill the stage's slots with idols and shows how the predicted score moves.
 * CharSelect::OnOpen takes the slot the deck has current and hands it to the pages; a tap on an
 * icon then changes the deck, and marks, score and arrow are worked out anew from it. The deck
 * alone holds who stands where, so the icons are redrawn from it after a change. OnOpen also runs
 * for another slot while the panel is open, and OnClose settles the appeal and the gauge.
 */
#include "game/minigame/deck/idol_panel.h"

#include "framework/ui/text_manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/idol_parameters.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/deck/deck_manager.h"
#include "game/minigame/deck/deck_windows.h"
#include "game/minigame/deck/front_view.h"
#include "game/minigame/deck/middle_view.h"
#include "game/ui/parts/amount.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::CharPageView)
KNOWN(Vexa::Scenes::MiniGame::MGDeck::FrontUI::CharSelect)

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;

// ---------------------------------------------------------------- the pages

void CharPageView::OnInitialize(const platform::Ref<View>& view) {
  root = view;
  SetUpCharList();
  simpleScroll->Clear();
  simpleScroll->Reset();
}

void CharPageView::SetUpCharList() {
  platform::Ref<platform::Node> page;
  auto& infos = root->DeckManager->CharInfoList;
  for (int i = 0; i < infos.Count(); ++i) {
    // Icon 8 gets place 2 on the second page and hangs under null_03; a new page begins at 0, 6,
    // 12 and so on.
    int place = i % PAGE_ICON_NUM;
    if (place == 0) page = Maker::Create(PAGE_PATH, {.root = contentRoot});
    if (!page) return;
    auto icon = Maker::Create<Icon>(CELL_PATH, {.root = page->find("null_0" + std::to_string(place + 1))});
    if (!icon) return;
    // A missing info still gets an icon, with id 0, so that charIconList and CharInfoList keep the
    // same indices. UpdateDrawParam relies on that.
    icon->OnInitialize(infos.Item(i) ? infos.Item(i)->id : 0, false);
    icon->OnSetButtonAct({this, [this](int idol) {
                            if (MiniGameDataManager::LoadingCount == 0) tap(idol);
                          }});
    charIconList.push_back(icon);
  }
}

// The check for a positive id keeps an empty slot from matching an icon that was made with id 0.
int CharPageView::indexOf(int idol) const {
  for (std::size_t i = 0; i < charIconList.size(); ++i)
    if (idol > 0 && charIconList[i]->CharId() == idol) return static_cast<int>(i);
  return -1;
}

void CharPageView::mark(int idol, void (Icon::*how)()) {
  if (int index = indexOf(idol); index >= 0) ((*charIconList[index]).*how)();
}

void CharPageView::showIdol(int idol) {
  // Whole division turns the index into a page counted from 0: icon 13 is on page 2.
  if (int index = indexOf(idol); index >= 0) simpleScroll->SetPage(index / PAGE_ICON_NUM);
}

void CharPageView::OnSetUpCharIcon(int slot, int idol) {
  btnId = slot;
  currentCharId = idol > 0 ? idol : -1;
  UpdateCurrentIcon();
}

// Who stands in the slot is chosen; the others on stage only say so.
void CharPageView::UpdateCurrentIcon() {
  auto& deck = *root->DeckManager;
  if (!root->CharSelect()->IsOpen) return;
  // Marks are wiped from every icon first, or an idol who has just left the stage would keep hers.
  for (auto& icon : charIconList) {
    icon->OnUnSelect();
    icon->OnUnCustomed();
  }
  for (int slot = 0; slot < deck.UseCharacterNum; ++slot) {
    int idol = deck.idolAt(slot);
    if (slot == btnId) {
      // Taken from the deck again, because a tap may have changed who stands here and the next tap
      // is judged against this id.
      currentCharId = idol > 0 ? idol : -1;
      mark(idol, &Icon::OnSelect);
    } else {
      mark(idol, &Icon::OnCustomed);
    }
  }
}

void CharPageView::UpdateDrawParam(int paramId) {
  auto& infos = root->DeckManager->CharInfoList;
  for (int i = 0; i < static_cast<int>(charIconList.size()); ++i) {
    auto info = infos.Item(i);
    // Parameters count from 1 and the list from 0, so parameter 3 reads param[2]. An id outside
    // the list, or a missing info, shows 0.
    bool isKnown = info && paramId >= 1 && paramId <= static_cast<int>(info->param.size());
    charIconList[i]->SetParamData(paramId, isKnown ? info->param[paramId - 1] : 0);
  }
}

void CharPageView::tap(int idol) {
  auto& deck = *root->DeckManager;
  // A tap on the idol who already stands in the slot takes her out; a tap on another one puts that
  // one in.
  if (idol == currentCharId) {
    Sound::Play(SE::SE_00_0010);
    deck.UnSetCharData(btnId);
  } else {
    using Voice = MiniGameDataManager::eVoiceType;
    constexpr Voice kVoices[] = {Voice::TEAM_SET_1, Voice::TEAM_SET_2, Voice::TEAM_SET_3};
    MiniGameDataManager::VoicePlay(kVoices[platform::Random::range(0, std::size(kVoices))], idol, false);
    Sound::Play(SE::SE_00_0001);
    put(idol);
  }
  // The deck has changed by now, so the marks can follow it. CalcParamHighOrLow comes last because
  // it shows the predictionScore that CalcCharaParam has just set.
  UpdateCurrentIcon();
  root->ScoreCheck()->ParamInfo()->OnSetCurrentCharScore();
  root->CharSelect()->CalcCharaParam();
  root->CharSelect()->CalcParamHighOrLow();
}

// Two who are on stage change places.
void CharPageView::put(int idol) {
  auto& deck = *root->DeckManager;
  int before = deck.slotOf(idol);
  // With idol 7 in slot 2 and another in the open slot 0, a tap on 7 swaps the two. If the open
  // slot is empty, or 7 isn't on stage, moveTo does the work.
  if (before >= 0 && deck.idolAt(btnId) > 0) return deck.OnReplacementModel(before, btnId);
  deck.moveTo(btnId, idol);
}

// ---------------------------------------------------------------- the panel

void CharSelect::OnInitialize(const platform::Ref<View>& view) {
  root = view;
  charPageView->OnInitialize(view);
  spBtnView = CreateSpButton("OK", spBtnRoot, {this, [this] {
                                                 // A press while a panel is still coming in, or after
                                                 // this one has closed, does nothing.
                                                 if (root->IsEntry || !IsOpen) return;
                                                 Sound::PlayOk();
                                                 // Closing reads the deck's CurrentFrameId, so it
                                                 // must come before the selection is cancelled.
                                                 OnClose();
                                                 root->fire(eTriggerType::Entry_ScoreCheck_From_CharSelect);
                                                 root->DeckManager->OnCancelSelect();
                                               }});
  if (spBtnView) spBtnView->button()->node().add<UIEscClicker>();
  for (int way = 0; way < 2 && way < static_cast<int>(arrowBtnRoot.size()); ++way) {
    auto button = Maker::Create("Prefabs/UI/Common/ui_btn_arrow_01", {.root = arrowBtnRoot[way]});
    if (!button) return;
    button->componentBelow<platform::Button>(true)->onClick().add(
        {this, [this, way] {
           Sound::Play(SE::SE_00_0007);
           way == 0 ? charPageView->simpleScroll->PagePrev() : charPageView->simpleScroll->PageNext();
         }});
  }
  paramSelectBtn->onClick().add({this, [this] { chooseParameter(); }});
  goalScoreText->setText(amount(root->DeckManager->ResData.goal_score));
  bool isForFun = root->DeckManager->CurrentGameType == Kind::Variety;
  goal->setActive(!isForFun);
  forFun->setActive(isForFun);
  IsOpen = false;
}

void CharSelect::chooseParameter() {
  ParamSort::View::Create("表示切り替え", CurrentParamId, MGDeckManager::GetParamName(),
                          {this, [this](int id) {
                             // Only the button and the figures on the icons follow the choice; the
                             // score doesn't depend on it.
                             CurrentParamId = id;
                             UpdateParamBtn();
                             charPageView->UpdateDrawParam(id);
                           }});
}

void CharSelect::UpdateParamBtn() {
  // Parameter 2 gives the tag "[cus icon=ui_icon_txt_parameter02]" and then its name. The 0 is
  // fixed, so this fits ids of one digit.
  QRVFW::uGUI::TextManager::SetTextRaw(paramSelectText, "[cus icon=ui_icon_txt_parameter0" +
                                                            std::to_string(CurrentParamId) + "] " +
                                                            IdolParameters::name(CurrentParamId));
}

void CharSelect::OnOpen() {
  auto& deck = *root->DeckManager;
  int slot = deck.CurrentFrameId;
  if (slot < 0) return;
  // Parameters run from 1 to kCount; a slot whose entry is 0 shows parameter 1.
  CurrentParamId = std::clamp(deck.CastParamList[slot], 1, IdolParameters::kCount);
  // Only the first call after a close saves the line-up and fires an entry. A change of slot while
  // the panel is open skips to the lines below.
  if (!std::exchange(IsOpen, true)) {
    SaveCharaId();
    if (root->SkillSelect()->IsOpen) {
      root->SkillSelect()->leave();
      // The frame must be unselected while its id is still known; the next line forgets it.
      deck.middleView->CharFrameList()->UnSelectSkill(deck.CurrentSkillFrameId);
      deck.CurrentSkillFrameId = -1;
      root->fire(eTriggerType::Entry_CharSelect_From_SkillSelect);
    } else {
      root->fire(eTriggerType::Entry_CharSelect);
    }
    predictionScore = root->ScoreCheck()->ParamInfo()->PredictionScore;
  }
  // The arrow's baseline is the score at the moment this slot was opened, so several taps in one
  // slot are all compared with the same number.
  oldPredictionScore = predictionScore;
  charPageView->OnSetUpCharIcon(slot, deck.idolAt(slot));
  UpdateParamBtn();
  charPageView->UpdateDrawParam(CurrentParamId);
  CalcCharaParam();
  CalcParamHighOrLow();
}

void CharSelect::OnClose() {
  // Closing twice is harmless: the second call finds IsOpen already false and leaves.
  if (!std::exchange(IsOpen, false)) return;
  auto& deck = *root->DeckManager;
  deck.middleView->CharFrameList()->SetSkillBtnColor(deck.CurrentFrameId, eColorType::Black);
  auto appeal = root->ScoreCheck()->SettingSpAppeal();
  if (CheckChangeChara()) appeal->SetSpAppeal(false);
  appeal->showCurrent();
  root->ScoreCheck()->ParamInfo()->OnSetScoreGauge(nullptr);
}

// ---------------------------------------------------------------- what it does to the score

void CharSelect::SaveCharaId() {
  entryCharaIdList.clear();
  for (auto& idol : root->DeckManager->SelectCharaList) entryCharaIdList.push_back(idol.charId);
}

// Asks whether someone is on stage who wasn't there at the last save. Order doesn't count: after
// 1, 2, 3 the line-up 3, 1, 2 is no change, but 1, 2, 4 is.
bool CharSelect::CheckChangeChara() const {
  return std::ranges::any_of(root->DeckManager->SelectCharaList, [this](auto& idol) {
    return std::ranges::count(entryCharaIdList, idol.charId) == 0;
  });
}

void CharSelect::CalcCharaParam() {
  auto& deck = *root->DeckManager;
  std::vector<int> ids, sums(MGDeckManager::PARAM_NUM);
  int sub = 0;
  for (std::size_t i = 0; i < sums.size() && i < deck.UseParamList.size(); ++i)
    ids.push_back(deck.UseParamList[i].id);
  // A row's first PARAM_NUM figures are added up column by column, and its last one goes into a
  // sum of its own. A row must hold at least PARAM_NUM figures.
  for (auto& row : deck.CurrentCharScoreDataList) {
    for (std::size_t i = 0; i < sums.size(); ++i) sums[i] += row[i];
    sub += row.back();
  }
  auto score = ParamInfo::CalcPreParamScore(deck.CurrentGameId, ids, sums, sub);
  predictionScore = score ? score->totalScore : 0;
  auto setting = root->ScoreCheck()->SettingSpAppeal();
  // This must precede the reading of CurrentID below, so that the bonus belongs to the appeal left
  // after the change. Saving at once keeps the next call from seeing the same change again.
  if (CheckChangeChara()) {
    setting->SetSpAppeal(false);
    SaveCharaId();
  }
  auto appeal = Context::data().basedata()->GetLinkSkillBase(setting->CurrentID);
  if (!appeal || deck.CurrentGameType == Kind::Variety) return;  // there it brings nothing
  // The value is a percentage and the gain is cut to a whole number: 25 on a score of 1001 adds
  // 250 and makes 1251.
  float rate = static_cast<float>(appeal->score_value) / 100;
  predictionScore += static_cast<int>(rate * static_cast<float>(predictionScore));
}

void CharSelect::CalcParamHighOrLow() {
  const char* shown = predictionScore < oldPredictionScore   ? "down"
                      : predictionScore > oldPredictionScore ? "up"
                                                             : "normal";
  // All three get the number but one is shown: a fall from 1200 to 1000 shows "down", and an equal
  // score "normal".
  for (const char* name : {"up", "down", "normal"}) {
    auto object = predictionScoreBase->find(name);
    // The string_view makes this compare the letters and not the two pointers.
    object->setActive(name == std::string_view(shown));
    object->find("txt_value")->component<platform::Text>()->setText(amount(predictionScore));
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI

#pragma once

#include "game/ui/buttons/button_view.h"
#include "game/ui/idols/idol_icon.h"
#include "game/ui/parts/page_scroll.h"

namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI {

class View;

// All idols who can take part, six to a page.
class CharPageView final : public platform::Component {
 public:
  FIELDS(contentRoot, simpleScroll)
  using Icon = Vexa::Common::UI::SDCharaIconView::SDCharaIconView;
  static constexpr int PAGE_ICON_NUM = 6;
  static constexpr const char* PAGE_PATH = "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/mg_team_chara_page";
  static constexpr const char* CELL_PATH = "Prefabs/UI/Common/ui_character_icon_s_item";

  void OnInitialize(const platform::Ref<View>& view);
  void OnSetUpCharIcon(int slot, int idol);
  void UpdateCurrentIcon();
  void UpdateDrawParam(int paramId);
  void OnSetLock(int index) { charIconList.at(index)->OnButtonLock(); }
  void OnSetSelectOnlySkill(int slot, int idol) { btnId = slot, currentCharId = idol - 1; }
  void showIdol(int idol);

  platform::Ref<SimplePageScrollLoop> simpleScroll;

 private:
  void SetUpCharList();
  void tap(int idol);
  void put(int idol);
  int indexOf(int idol) const;  // -1: she can't take part
  void mark(int idol, void (Icon::*how)());

  platform::Ref<platform::Node> contentRoot;
  std::vector<platform::Ref<Icon>> charIconList;  // in the order of the deck's list
  int currentCharId = -1, btnId = -1;             // the slot that is filled, and who stands there
  platform::Ref<View> root;
};

// Puts idols into the slots, and tells what it does to the score.
class CharSelect final : public platform::Component {
 public:
  FIELDS(charPageView, spBtnRoot, arrowBtnRoot, predictionScoreBase, goalScoreText, goal, forFun,
         paramSelectBtn, paramSelectText)
  void OnInitialize(const platform::Ref<View>& view);
  void OnOpen();
  void OnClose();
  void showIdol(int idol) { charPageView->showIdol(idol); }
  void JumpCharaPage(int page) { charPageView->simpleScroll->SetPage(page); }
  void UpdataCurrentCharaIcon() { charPageView->UpdateCurrentIcon(); }
  void SaveCharaId();
  bool CheckChangeChara() const;
  void CalcCharaParam();
  void CalcParamHighOrLow();

  bool IsOpen = false;
  int CurrentParamId = 1;
  int predictionScore = 0;

 private:
  void UpdateParamBtn();
  void chooseParameter();

  platform::Ref<CharPageView> charPageView;
  platform::Ref<platform::Node> spBtnRoot, predictionScoreBase;
  std::vector<platform::Ref<platform::Node>> arrowBtnRoot;
  platform::Ref<platform::Text> goalScoreText;
  platform::Ref<platform::Node> goal, forFun;  // one of them is shown: a variety show has no goal
  platform::Ref<platform::Button> paramSelectBtn;
  platform::Ref<QRVFW::uGUI::TextWithIcon> paramSelectText;
  platform::Ref<Vexa::Common::UI::CommonButton::SpButtonView> spBtnView;
  int oldPredictionScore = 0;
  std::vector<int> entryCharaIdList;  // who stood where
  platform::Ref<View> root;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck::FrontUI

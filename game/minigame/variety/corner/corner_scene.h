#pragma once

#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {

class CornerAction;

// The corners of a show, one after another, with the curtain between them.
//   corner_action.*   one corner: what is asked for, whom the player sends, and what it brings
//   directions.*      the pages on which the player chooses
//   talk.*            what host and idol say, line by line; its texts are templates, one for each programme
//   audience.*        the wall on which the viewers write
//   gripe.*           what unsure idols think
//   direct_action.*   a choice by flicks
class MG02CornerScene final : public platform::Component {
 public:
  FIELDS(cornerAction)
  enum class State : std::int32_t {
    Init,
    FirstIntroduction,
    Corner_1,
    ChangeCorner_1,
    Corner_2,
    ChangeCorner_2,
    Corner_3,
    EndCornerScene,
    End
  };
  // What the curtain says: before the first corner, the second, the third, and after the last.
  static constexpr const char* CornerChangeText[] = {"第１コーナー開始", "第１コーナー終了\n第２コーナー開始",
                                                     "第２コーナー終了\n第３コーナー開始",
                                                     "第{0}コーナー終了\nアピールチャンス"};

  void SetSceneManager(const platform::Ref<UI::MG02SceneManager>& manager);
  const platform::Ref<UI::MG02SceneManager>& GetSceneManager() const { return sceneManager; }
  void SetCornerNum(int number) { cornerNum = std::min(number, 3); }
  // The curtain is down; the corners begin.
  void OnInitialize();
  // The player has chosen her.
  void SelectChara(int slot);

  const platform::Ref<CornerAction>& GetCornerAction() const { return cornerAction; }
  // Whom the host has called for this corner; -1 before the first.
  int GetSelectIndex() const { return selectedIndex; }
  void SetCharacterActive(bool shown);
  void ChangeCorner();
  void MCSelectIdol();

  State state = State::Init;
  int cornerNum = 0, cornerCount = 0;  // to be played, and played
  int selectedIndex = -1;
  std::vector<int> selectedCharaIndexList;  // whom the host has called so far

  void update() override;

 private:
  void raiseCurtain();

  platform::Ref<UI::MG02SceneManager> sceneManager;
  platform::Ref<platform::Image> curtainFilter;
  platform::Ref<platform::Text> curtainText;
  platform::Ref<CornerAction> cornerAction;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner

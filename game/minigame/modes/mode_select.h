#pragma once

#include "game/chara/vexa_gray.h"
#include "game/minigame/modes/mode.h"
#include "game/ui/buttons/button_view.h"
#include "platform/ui/canvas.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {
class MGMusicSelect;
}

namespace Vexa::Scenes::MiniGame::MGModeSelect {

using MGMusicSelect::eMinigameMode;
using MGMusicSelect::MinigameSelectResponse;

class View final : public platform::Component {
 public:
  FIELDS(lCanvas)
  void awake() override;

 private:
  platform::Ref<platform::Canvas> lCanvas;
};

// The door to one kind of game. Behind it lies the place of the game that is chosen there.
class MGModeSelectBtn final : public platform::Component {
 public:
  FIELDS(BGImage, mButton, gray, closed)
  // What can't be entered is grey, and says so.
  void SetOpen(bool isOpen);

  platform::Ref<platform::RawImage> BGImage;
  platform::Ref<platform::Button> mButton;

 private:
  platform::Ref<VexaGray> gray;
  platform::Ref<platform::Node> closed;
};

// Free play: three doors, and behind each the games of its kind to choose from.
class MGModeSelect final : public platform::Component {
 public:
  FIELDS(mMGModeSelectBtn, modeSelectAnim, repertoirSelectAnim, rootCommonBtnAry, btnGo, btnDrop, btnMusic,
         btnRanking, mMGMusicSelect, mTopTmbImageLiv, mTopTmbImageAct)
  OPERATIONS(OnOpenRepertoireSelect)
  static constexpr const char* GroupName = "MGModeSelect";

  platform::Callback<> onClickAction;  // the decide button's
  platform::Callback<> onBackAction;   // the title bar's, while the doors show

  // `mode` opens at once, if there is no game to come back to.
  void SetResData(const std::shared_ptr<MinigameSelectResponse>& reply, eMinigameMode mode);
  const std::shared_ptr<MinigameSelectResponse>& ResData() const { return resData; }
  void OnOpenRepertoireSelect(int mode);
  void SelectMode(eMinigameMode mode, bool animated);
  void ToModeSelect();

  // ---- for the list of games

  void OnHeaderSet();
  // What the buttons do, they do to the game in the middle of the list; there may be none, or a locked one.
  void SetSelected(bool isThere, bool isLocked);
  void SetBG(eMinigameMode mode, const std::string& picture);

  // Whether all pictures are there.
  bool IsLoadEnd() const { return isLoadEnd; }
  platform::Ref<platform::Button> ToNextBtn() const { return toNextBtn; }

  void awake() override;
  void update() override;

 private:
  using NodeRef = platform::Ref<platform::Node>;
  static constexpr int kModes = static_cast<int>(eMinigameMode::Num);

  void hangPictures();  // of idols at work, others each time
  void showDoors();
  void showBackgrounds();
  void createButtons();
  platform::Ref<Vexa::Common::UI::CommonButton::ButtonView> addButton(const NodeRef& root,
                                                                      const std::string& label,
                                                                      platform::Callback<> act);
  void SetInfoBtnText();
  void OpenStageUpDialog(int index);
  void openCarousel();

  std::vector<platform::Ref<MGModeSelectBtn>> mMGModeSelectBtn;  // by mode
  platform::Ref<platform::Animator> modeSelectAnim, repertoirSelectAnim;
  std::vector<NodeRef> rootCommonBtnAry;
  NodeRef btnGo, btnDrop, btnMusic, btnRanking;
  platform::Ref<MGMusicSelect::MGMusicSelect> mMGMusicSelect;
  platform::Ref<platform::RawImage> mTopTmbImageLiv, mTopTmbImageAct;

  platform::Ref<platform::Button> toNextBtn;
  platform::Ref<Vexa::Common::UI::CommonButton::ButtonView> infoBtn;
  std::vector<platform::Ref<platform::Button>> aboutGame;  // need a game to tell about
  std::shared_ptr<MinigameSelectResponse> resData;
  eMinigameMode currentMinigameMode = eMinigameMode::Non;
  bool isToRepetoirSelect = false;  // the door is opening
  bool isLoadEnd = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGModeSelect

#pragma once

#include "game/api/play/minigame_play.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/result_screen.h"
#include "game/minigame/result/idol_cards.h"
#include "game/minigame/result/score_board.h"
#include "platform/render/camera.h"
#include "platform/ui/image.h"

namespace Vexa::Common {
class SDCharacter;
}
namespace Vexa::Scenes::MiniGame::MGDeck {
class RepertoireInfo;
}

namespace Vexa::Scenes::MiniGame::MGResult {

class ItemBase;
class ButtonBase;

// Names the success in big letters. A tap skips it.
class SuccessMotion final : public platform::Component {
 public:
  FIELDS(mAnim)
  // Each idol answers the rank.
  static void StartSuccessMotion(int rank);
  bool IsEnd() const { return IsSkip || mAnim->current().isTag("end"); }
  bool IsSkip = false;
  void update() override;

 private:
  platform::Ref<platform::Animator> mAnim;
};

// Where the idols are filmed for the result, each on a place of her own.
class ResultStage final : public platform::Component {
 public:
  FIELDS(mCharaBaseAry, charaCemeraAry)
  std::vector<platform::Ref<platform::Node>> mCharaBaseAry;
  std::vector<platform::Ref<platform::Camera>> charaCemeraAry;
};

// The result of a play, over the game that has just ended: it tells the server, then leads from the score to
// the idols and the rewards. The player goes on with 次へ; on AUTO it presses that itself.
class MGResult final : public Common::ResultScreen {
 public:
  using Node = platform::Ref<platform::Node>;
  using Animator = platform::Ref<platform::Animator>;
  FIELDS(mStagePrefab, charaImageAry, mBackground, mBGImage, animTotal, animCharScore, topUIBase,
         charaViewBase, charScoreBase, rootRepertoireInfo, rootButtonBase, uiBase)
  enum class State : std::int32_t {
    Non,
    ScreenShot,
    Initialize,
    ResultFadeIn,
    ResultSuccess,
    Total,
    MenbarStart,
    MenberRoll,
    ItemGet,
    UnlockRepertoire,
    UnitRanking,
    Last,
    End,
  };
  // What the play brought an idol.
  struct ResultCharaData {
    bool isNew = false, isMvp = false;
    int menbersScore = 0, idolPoint = 0, charId = 0, charScore = 0;
  };
  static constexpr const char *ControllerFileName = "ctl_ResultSDChara_",
                              *commonPath = "Prefabs/Scenes/MiniGame/MGResult/UI/";

  // Once, right after it was made.
  void OnInitialize(platform::Callback<> captured) override;
  void SetExitAction(platform::Callback<> exit) override { mExitAction = std::move(exit); }
  const platform::Ref<CharScoreBase>& GetCharScoreBase() const { return charScoreBase; }
  const Node& UIBase() const { return uiBase; }
  // None for a place without one.
  static platform::Ref<Vexa::Common::SDCharacter> GetSDCharaManager(int stand);

  State state = State::Non;

  void update() override;
  void destroy() override;

 private:
  using Response = HttpRequest::Minigame::MinigameResultResponse;
  using Reply = std::shared_ptr<Response>;
  using Condition = std::function<bool()>;

  // ---- before the first step
  void showTitle();
  void makeButtons();
  void film();
  void loadBackground();
  platform::Routine fadeIn();
  void SetResData();
  void endDay(const Reply& result);
  void take(const Reply& result);
  void refused();
  void SetUp();
  void readIdols();
  void InitTopUIBase();
  void SDCharaSet();

  // ---- the steps
  void showIdols();
  void showSuccess();
  void showTotal();
  void showCards();
  void rollCards();
  void cardsRolled();
  void showRewards();
  void UnlockRepertoire(std::size_t index);
  void showEventPoints();
  void leave();

  // ---- what they wait for
  platform::Routine CheckRun(platform::Callback<> ready);
  platform::Routine waitFor(Condition condition, platform::Callback<> act);
  void goOn() { IsWaitUpdata = false; }
  void letGoOn(bool details);
  void next();
  void openDetails();
  void autoPlay();

  Node mStagePrefab, mBackground, topUIBase, rootRepertoireInfo, rootButtonBase, uiBase;
  std::vector<platform::Ref<platform::RawImage>> charaImageAry;  // by place on the stage
  platform::Ref<platform::RawImage> mBGImage;
  Animator animTotal, animCharScore;
  platform::Ref<CharViewBase> charaViewBase;
  platform::Ref<CharScoreBase> charScoreBase;

  Node stage_;
  platform::Ref<SuccessMotion> mSuccessMotion;
  platform::Ref<GameScoreBase> gameScoreBase;
  platform::Ref<ItemBase> itemBase;
  platform::Ref<MGDeck::RepertoireInfo> mInfoObj;
  platform::Ref<ButtonBase> buttonBase;
  platform::Ref<platform::Component> infoWindowView;
  platform::Callback<> closeEventPoints_;  // while they are shown

  Reply resResult;
  int GameId = 0, GameType = 0;
  bool isAdv = false, IsAuto = false;
  int characterNum = 0, spScore = 0, mMVPVoiceChara = 0;
  std::vector<bool> isNewList, isMvpList, isNewIdolPointList;
  std::vector<int> menbersScoreList, idolPointList, charaIdList;
  bool IsWaitUpdata = false, isSetUpCompletion = false, isFinishedRun = false;
  float autoTimer = 0;
  platform::Callback<> mFadeFinishedAct, mExitAction;
};

}  // namespace Vexa::Scenes::MiniGame::MGResult

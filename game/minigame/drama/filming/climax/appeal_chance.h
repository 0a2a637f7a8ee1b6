#pragma once

#include "game/minigame/drama/filming/climax/flicks.h"
#include "game/minigame/drama/filming/climax/icon_holder.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::MiniGame::MG01::MGClimax {

enum class eApChanceMode : std::int32_t {
  Insert,
  InjectionPassion,
  AppearanceSDChar,
  InsertHowTo,
  InsertStart,
  PlayStart,
  GamePlaying,
  InsertFinish,
  Finish,
  End
};

// Hands on what the panel's animation tells.
class AnimReceiver final : public platform::Component {
 public:
  OPERATIONS(OnEndAppealChanceEntry, OnEndCharaIconEntry, OnEndCharaIconOut, OnEndPassionOut)
  platform::Callback<> onEndAppealChanceEntry, onEndCharaIconEntry, onEndCharaIconOut, onEndPassionOut;
  void OnEndAppealChanceEntry() { onEndAppealChanceEntry(); }
  void OnEndCharaIconEntry() { onEndCharaIconEntry(); }
  void OnEndCharaIconOut() { onEndCharaIconOut(); }
  void OnEndPassionOut() { onEndPassionOut(); }
};

// The banner that begins and ends the game.
class SlideInUI final : public platform::Component {
 public:
  FIELDS(anim, text)
  void OnStartIn() { slideIn("START"); }
  void OnFInishIn() { slideIn("FINISH"); }
  bool IsAnimEnd = false;

 private:
  void slideIn(const char* word);
  platform::Routine watch();
  platform::Ref<platform::Animator> anim;
  platform::Ref<platform::Text> text;
};

// The climax of a drama. The idols' passion pours into a gauge each; then the player cheers them on, for ten
// seconds, by flicking. When all gauges are full in the end, the special appeal succeeds.
class ApChance_act final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Photographing = MGClimax::ClimaxGame::Root;
  static constexpr float WAIT_TIME_SDCHAR = 2, WAIT_TIME_HOWTO = 2, ACTION_TIME = 10;  // seconds
  static constexpr const char* spAppealStartPath = "Prefabs/UI/MG/MG_SpAppeal_window01";
  FIELDS(anim, baseObg, passionGaugeManager, charIconManager, passionBase, howToUI, slideInUI, actionCounter,
         climaxGame, iconPos, passionObj, rootFailed, failedPrefab)

  void OnInitialize(const platform::Ref<Common::MGCharaIconManager>& icons,
                    const Photographing& photographing);
  void OnUpdate();
  const platform::Ref<PassionGaugeManager>& PassionGauge() const { return passionGaugeManager; }
  const platform::Ref<MGClimax::ClimaxGame>& ClimaxGame() const { return climaxGame; }

  eApChanceMode mode = eApChanceMode::Insert;
  bool IsSuccess = false, IsEnd = false;
  platform::Callback<> SetSDAnimAct;  // when the idols have appeared

  void awake() override;

 private:
  void wait(float seconds, platform::Callback<> act);
  bool hasWaited(float seconds);
  void bindPanel();
  void insert();
  bool hasPoured();
  void InjectionPassionAct();
  platform::Routine pour(int position, std::vector<float> drops);
  void appear();
  void SetUpSDChar();
  void startGame();
  void UpdateGame();
  void judge();
  void leave();

  platform::Ref<platform::Animator> anim;
  Node baseObg, passionBase, howToUI, actionCounter, passionObj, rootFailed, failedPrefab, saFailedObj;
  platform::Ref<PassionGaugeManager> passionGaugeManager;
  platform::Ref<CharIconManager> charIconManager;
  platform::Ref<SlideInUI> slideInUI;
  platform::Ref<MGClimax::ClimaxGame> climaxGame;
  std::vector<Node> iconPos;  // by the place where she stands
  platform::Ref<Common::MGCharaIconManager> icons_;
  Photographing root;

  float waitTimer = 0, actionTimer = 0;
  int secondCnt = 0;  // that the player saw last
  int loopSeChannel = -1;
  int pouring_ = 0;  // idols whose passion still flows
  bool isTimeUp = false, isPassionInit = false, isEnd_CharaIconEntry = false, isEnd_CharaIconOut = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG01::MGClimax

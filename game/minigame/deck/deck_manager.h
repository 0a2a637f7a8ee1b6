#pragma once

#include <map>

#include "game/api/records/minigame_master.h"
#include "game/minigame/common/mg_records.h"
#include "game/minigame/deck/deck_data.h"
#include "game/minigame/deck/deck_models.h"
#include "platform/render/camera.h"

namespace Vexa::Scenes::MiniGame::MGDeck {

namespace BaseUI {
class View;
}
namespace MiddleUI {
class View;
}
namespace FrontUI {
class View;
}

// The deck that the player builds: who stands in which slot, with which skills. All panels of the screen read
// and change it here; it stands on the object with the idols' stages.
class MGDeckManager final : public platform::Component {
 public:
  FIELDS(mMGModelManager, spriteAry, charPosAry, cameras, deckOutAnimatorController)
  static constexpr int PARAM_NUM = 3, MAX_SLOTS = 5;
  static constexpr float AUTO_WAIT = 1.5f;
  using Game = platform::Shared<const HttpRequest::Minigame::SvMinigameBase>;
  using Info = MGCharaInfoList::Info;

  // ---- setting up: Initialize, then SetResData with the answer, then one of the other two

  void Initialize();
  void SetResData(const platform::Shared<MinigameDeckSelectResponse>& reply);
  void SetResData(const platform::Shared<MinigameRestartResponse>& reply);
  void OnSetUp();
  void SetUpRestart();  // the deck is settled; only the items are chosen

  // ---- the game

  Game BaseData;
  int CurrentGameId = 0, CurrentGameType = 0;
  std::string GameTypeName;
  int UseCharacterNum = 0, SkillMax = 0;
  std::vector<MGParamData> UseParamList;  // the type's three, and the game's own
  std::array<int, MAX_SLOTS> CastParamList{}, modelIdAry{};
  std::array<std::string, MAX_SLOTS> castNames;
  bool IsAdv = false;    // it belongs to a chapter
  int helpPage() const;  // of this type of game; -1: none
  static const std::vector<std::string>& GetParamName();
  std::shared_ptr<platform::Sprite> paramIcon(int id) const;  // null for an unknown one

  // ---- the deck

  MGResData ResData;
  MGCharaInfoList CharInfoList;
  std::vector<MGUseCharaData> SelectCharaList;                           // by slot; idol 0: empty
  std::map<int, Skills> AvailableSkillList;                              // by idol: what can be used here
  std::vector<std::array<int, PARAM_NUM + 1>> CurrentCharScoreDataList;  // by slot, for each of UseParamList
  int CurrentFrameId = -1, CurrentSkillFrameId = -1;  // whose idol and whose skills are being chosen
  Info GetCharInfo(int idol) const { return CharInfoList.find(idol); }
  int GetMatchParam(int slot) const;  // her favourite, when the role asks for it; else 0
  int idolAt(int slot) const {
    return slot >= 0 && slot < static_cast<int>(SelectCharaList.size()) ? SelectCharaList[slot].charId : 0;
  }
  int slotOf(int idol) const;  // -1: she isn't on stage
  void UpdateSelectCharaUpScore();

  // ---- changing it: deck_building.cpp

  void OnTapSlot(int slot);
  void OnTapChange(int slot);
  void OnCancelSelect();
  void OnSetCharData(int slot, int idol);
  void UnSetCharData(int slot);
  void OnReplacementModel(int a, int b);
  // Empties the slot where she stands now, so that she is on stage once.
  void moveTo(int slot, int idol);
  bool CheckCharaSet() const;
  std::vector<int> CheckNonSetSkill() const;  // idols who could do more
  void showSkills();                          // on the slots' plates

  // ---- on to the game: deck_departure.cpp

  // `refused` when the server doesn't take it; the deck can still be changed then.
  void ToItemSelectConnecting(platform::Callback<> fixed, platform::Callback<> refused = {});
  GameData CreateSendData();
  void SetItemData(int& gameId, std::vector<std::int64_t>& items, bool& isAdv);
  void OnSetAnimToGame();
  void stopAuto();  // the player goes on by hand
  void update() override;

  platform::Ref<DeckLoadManager> models() const { return mMGModelManager; }
  std::shared_ptr<platform::Texture> slotPicture(int slot) const;  // where she is filmed

  platform::Ref<BaseUI::View> baseView;
  platform::Ref<MiddleUI::View> middleView;
  platform::Ref<FrontUI::View> frontView;
  platform::Callback<> onToGame, onModelLoaded;
  float AutoTimer = 0;
  int SequenceCnt = 0;

  void awake() override;

 private:
  void SetUp();
  void SetUpCharScoreData();
  void SetInitSelectChara();
  void fillForStory();
  MGUseCharaData newcomer(int idol) const;  // with the skills last chosen for her
  void InitCharFrame();
  void ModelLoad(platform::Callback<> loaded);
  bool takeWaitingIdols();
  Vexa::Common::CharaModelData modelFor(int slot, int idol) const;
  platform::Routine leave();
  bool hasLeft(int slot, float waited) const;

  platform::Ref<DeckLoadManager> mMGModelManager;
  std::vector<std::shared_ptr<platform::Sprite>> spriteAry;  // by parameter, from 1
  std::vector<platform::Ref<platform::Node>> charPosAry;     // a stage for each slot
  std::vector<platform::Ref<platform::Camera>> cameras;
  std::string deckOutAnimatorController;

  bool isAuto = false, isSkillAuto = false, isUseSpZeroAuto = false;
  bool isInitialized = false, isNext = false, isFixed = false;
};

}  // namespace Vexa::Scenes::MiniGame::MGDeck

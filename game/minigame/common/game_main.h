#pragma once

#include "game/api/records/minigame_master.h"
#include "game/common/sound.h"
#include "game/minigame/common/chara_data.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mini_game_data_manager.h"
#include "platform/render/texture.h"
#include "platform/ui/sprite.h"

namespace Vexa::Scenes::MiniGame::Common {

class MGAutoPlay;
class MGCharaIconManager;
class MGMenuButton;

// What the developers' window shows of an idol.
struct DebugCharacterData {
  int firstCondition = 0, firstPassion = 0;
  std::array<int, 3> paramMainAry{};
  int paramSub = 0;
  MGUseCharaData charaData_;
};

// A support item in the hands of the player.
struct MGItemData {
  int ID = 0, mNameID = 0, mDescriptionID = 0, mEffectID = 0;
  int mIconID = 0, mTextID = 0;
  int mIconNo = 0;       // its button
  float mCoolTime = 10;  // seconds until it can be used again
  std::vector<int> mAveragParam;
};

// What one scoring brought, for each idol in the order of the list.
struct StepScore {
  std::vector<int> basescore, subscore, passionscore, skillscore, sumlist;
  int total = 0;
};

// The heart of a running mini-game. Each game derives its own; everything that a play needs reaches it
// through sMGGameMain.
class MGGameMain : public platform::Component {
 public:
  using ParamType = MGCharcterParam::ParamType;
  using Idols = MGCharaManager::Idols;
  using Skills = std::vector<platform::Shared<MGSkillData>>;
  using Picture = std::shared_ptr<platform::Sprite>;
  enum class IconImageSprite : std::int32_t { ScoreUp, EvaUp, PassionUp, Appeal };
  FIELDS(fontData, mParamIconImage, mMinigameIconImage, rootAutoUI)

  static constexpr const char* GroupName = "MiniGame";
  static constexpr float SPEED_UP = 10, PASSION_IN_SPEED_UP = 2;
  // How fast a sped-up game runs: PASSION_IN_SPEED_UP until the game sets SPEED_UP as play begins.
  static inline float SPEED = 0;
  static inline platform::Ref<MGGameMain> sMGGameMain;  // the one that runs

  // ---- setting up and ending

  // Reads the play's state; as play begins.
  void InitCommonGameData();
  void SetScoreToResult();
  virtual void ModeChangeEnd(bool retire);

  // ---- the score of one scoring: a part of a song, a cut of a film

  virtual StepScore _GetScore(const Idols& datalist, ParamType paramtype) const;

  // ---- what the menu bar and skills ask for

  // Pauses, or goes on.
  virtual void Pause();
  virtual void SkillChenged() {}
  virtual void MenuBHide() {}
  virtual void MenuBShow() {}
  virtual void MenuHide() {}
  virtual void MenuShow() {}
  virtual void AddLinkSkillScore([[maybe_unused]] float score, [[maybe_unused]] int num) {}
  virtual void ActionGameSkill(MGCharcterParam&, MGSkillData&) {}
  virtual void RemoveGameSkill(MGSkillData&) {}

  // ---- sounds that go on until they are stopped; they pause with the game

  static int PlayLoopSe(Vexa::Sound::SE_MINIGAME id);
  static void PauseLoopSe(bool enable);
  static void StopLoopSe(int ch);
  static void DisposeLoopSe();

  // ---- parameters and their pictures

  // None outside the lists.
  Picture GetIconImage(IconImageSprite no) const {
    return pictureAt(mMinigameIconImage, static_cast<int>(no));
  }
  Picture GetParamIconImage(int paramId) const { return pictureAt(mParamIconImage, paramId - 1); }
  const std::vector<Picture>& GetParamIconAry() const { return mParamIconImage; }
  std::vector<Picture> GetProgramParamAry() const;  // of each part of the program
  const std::string& FontData() const { return fontData; }
  // The parameter in that column of the running game's row; 0 when none runs.
  static int GetParamTypeID(int column);
  // The column in which a parameter stands; PARAM1 when it isn't a main one.
  static ParamType GetIDtoParamType(int id);
  static bool IsParamTypeComp(int id);
  std::array<int, 3> GetUseParam() const { return Kind::parameters(GameType); }

  platform::Shared<const HttpRequest::Minigame::SvMinigameBase> mBaseData;
  platform::Shared<const HttpRequest::Minigame::SvMinigameTypeBase> mTypeBase;
  int GameId = 0, GameType = 0;  // as in Kind
  std::vector<int> ProgramParamAry;
  int CharacterNum = 0;
  std::shared_ptr<platform::Texture> GameThumbnail;
  int TotalScore = 0;
  std::vector<int> CharaScoreList;
  int SpAppealScore = 0;
  std::vector<float> PassionUpValueList;  // what a grade gives an idol
  platform::Ref<MGMenuButton> MenuButton;
  static constexpr bool& IsSpeedUp = MiniGameDataManager::IsSpeedUp;
  int TotalPassion_value = 0;
  std::vector<float> CharaPassion_value;  // of each icon, as a share
  std::vector<float> ApPassion_Per;
  Skills SetSkillList, ActivateSkillList;  // all that the idols brought, and all that have fired
  std::vector<DebugCharacterData> DebugCharaDataList;
  bool IsPause = false, IsAuto = false;
  bool IsAutoLock = false;  // the AUTO banner stays as it is
  platform::Ref<MGCharaIconManager> CharaIconManager;
  platform::Ref<platform::Node> rootAutoUI;  // where the banner belongs
  platform::Ref<MGAutoPlay> AutoUI;
  bool IsEnd = false, mRetireFlag = false;
  platform::Ref<platform::Node> DebugWindow;
  static constexpr const char* DebugPath = "Prefabs/Scenes/MiniGame/MGDebug/MGDebugWindow";
  float mPassionMaxAll = 1, mPassionMax = 1;  // of the unit, and of each idol

  // Whoever overrides one of these calls it, too.
  void awake() override;
  void update() override;
  void pause(bool paused) override;
  void destroy() override;

 protected:
  std::string fontData;
  std::vector<Picture> mParamIconImage, mMinigameIconImage;

 private:
  static std::array<int, 3> runningRow();
  static Picture pictureAt(const std::vector<Picture>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : Picture();
  }
  static inline std::vector<int> mLoopSEChannel;
};

}  // namespace Vexa::Scenes::MiniGame::Common

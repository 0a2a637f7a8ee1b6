#pragma once

#include <array>
#include <memory>
#include <optional>

#include "game/chara/sd_chara_common_data.h"
#include "game/minigame/common/mg_records.h"
#include "platform/core/callback.h"
#include "platform/core/routine.h"
#include "platform/values/shared.h"

namespace HttpRequest::Item {
struct SvItemMgmBoostBase;
}
namespace HttpRequest::Minigame {
struct MinigameRestartResponse;
}

namespace Vexa {

enum class LoadType : std::int32_t;

// All that one play of a mini-game carries from its choice to its result; MGContext::data() has it. Each
// screen on that road writes what it learns. What a play doesn't write is still that of the play before.
class MiniGameDataManager {
 public:
  using LinkSkill = platform::Shared<HttpRequest::Chara::SvCharaLinkSkill>;
  using LoadType = Vexa::LoadType;  // of MGCommonLoad

  // ---- which game, and how it was entered

  // From a chapter, `act` runs when the result is left; the play belongs to no chapter from then on.
  void SetAdvFlg(bool isAdv, platform::Callback<> act, bool isSuddenly);
  bool GetAdvFlg() const { return isAdv; }
  void SetGameId(int id);
  int GetGameId() const { return isAdv ? advGameId : currentGameId; }
  int GetGameType() const;  // as in Kind; 0 for an unknown game
  void OnEndResultAct() { onEndResultAct(); }

  bool isAdv = false, IsSuddenly = false;
  int advGameId = 0, currentGameId = 0;
  bool IsRestart = false;     // an interrupted play goes on
  bool IsDeckReboot = false;  // the deck screen has to begin again
  bool IsEvent = false;
  int EventRarity = 0;
  int CurrentGameHighRank = 0, CurrentGameHighScore = 0;
  int UseSp = 0;  // the stamina that it takes; its drops are rolled for as often
  platform::Shared<HttpRequest::Minigame::MinigameRestartResponse> ResRestartData;

  // ---- what the game counts with

  void SetLiveTimingData(const HttpRequest::Array<int>& paramAry, const HttpRequest::Array<int>& secAry);
  void SetVarietyParamData(const HttpRequest::Array<int>& paramAry);

  std::vector<int> UseParamList;  // three main parameters and one more
  std::vector<std::shared_ptr<const HttpRequest::Item::SvItemMgmBoostBase>> UseItemList;
  std::vector<std::int64_t> UseItemStacks;  // the stack that each of them came from
  LiveTimingData liveTimingData;
  Vexa::VarietyData VarietyData;
  std::optional<MGDramaWaitingRandData> DramaWaitingData;

  // ---- who plays, in the order of the stage

  void SetMGUseCharDataList(std::vector<MGUseCharaData> list) { useCharDataList = std::move(list); }
  const std::vector<MGUseCharaData>& GetMGUseCharDataList() const { return useCharDataList; }
  MGUseCharaData* GetMGUseCharData(int posId);  // none for an empty place
  int CharacterNum() const { return static_cast<int>(useCharDataList.size()); }
  std::vector<float> GetPassionList() const;
  std::vector<int> GetConditionList() const;
  std::vector<int> GetCharIdList() const;
  void SetUseSpAppeal(LinkSkill skill) { useSpecialAppeal = std::move(skill); }
  const LinkSkill& GetUseSpAppeal() const { return useSpecialAppeal; }
  Common::SDCharaCommonData& SDCharaData() { return sdCharaData; }

  // ---- the result

  MGResultData resultScoreData;
  MGLiveDeepResultData LiveDeepResultData;
  MGDramaDeepResultData DramaDeepResultData;
  // The appeal chance and the climax succeed whatever the gauges say. For developers.
  bool IsSpecialAppealSuccess = false;

  // ---- what all games do

  // Tells the server that the play begins. `refused`: it doesn't, and the player knows why; leave as after
  // giving up, but a chapter's day goes back to the calendar, since it hasn't been played.
  void ConnectionServerToGameStart(platform::Callback<> act, platform::Callback<> refused = {});
  // Back at the title.
  void Clear();

  // Small idols that are being loaded. They count themselves, in and out: leave it alone.
  static int& LoadingCount;

  // For startRoutine, in the time of the game. `id` is handed on.
  static platform::Routine WaitSeconds(float sec, platform::Callback<> act);
  static platform::Routine WaitSeconds(float sec, int id, platform::Callback<int> act);
  // The same, but a sped-up game doesn't wait.
  static platform::Routine GameWaitSeconds(float sec, platform::Callback<> act);
  static platform::Routine GameWaitSeconds(float sec, int id, platform::Callback<int> act);
  static inline bool IsSpeedUp = false;  // kept by the game that runs

  // ---- voices; a new one ends the one before

  enum class eVoiceType : std::int32_t {
    RESULT_RANK_S,
    RESULT_RANK_A,
    RESULT_RANK_B,
    RESULT_RANK_C,
    ACTING_YELL_NORMAL,
    ACTING_YELL_GOOD,
    ACTING_WAITING_WAIT,
    ACTING_WAITING_VOICE,
    ACTING_WAITING_SNEEZE,
    ACTING_WAITING_TENSION,
    ACTING_WAITING_FORGET,
    ACTING_WAITING_DULL,
    ACTING_WAITING_HUNGER,
    ACTING_WAITING_SLEEPY,
    TEAM_GOGAME_1,
    TEAM_GOGAME_2,
    TEAM_SET_1,
    TEAM_SET_2,
    TEAM_SET_3,
    UP_VOICE,
  };
  static constexpr const char* MG_VOICE_SHEET = "voice_mg";
  // Brings the voices and the game's music to the device, if they aren't there.
  void FetchSounds() const;
  // Empty when there is none.
  static std::string GetMGCharaVoice(eVoiceType type, int charaId);
  // With `checkPlaying` she finishes what she is saying.
  static void VoicePlay(eVoiceType type, int charaId, bool checkPlaying);
  static void VoicePlay(int id);
  static void RemoveCueSheet();

 private:
  void SetUseParamList();
  void dropExpiredItems();

  platform::Callback<> onEndResultAct;
  std::vector<MGUseCharaData> useCharDataList;
  LinkSkill useSpecialAppeal;
  Common::SDCharaCommonData sdCharaData;
  // Who spoke last, and where.
  static inline int speaker_ = 0, voice_ = -1;
};

// The effects of a skill's cut-in. They come while the game begins.
struct MGEffectLoad {
  static inline std::array<platform::Ref<platform::Node>, 2> EffectAry;
  static void DownLoadAsset();
};

}  // namespace Vexa

/*
 * Carries a play from its choice to its result. SetGameId picks the game and with it the
 * parameters that count, the setters take in the times and idols, and ConnectionServerToGameStart
 * asks the server to begin, dropping support items that have expired. A chapter's play has an id
 * of its own beside the player's, so SetAdvFlg has to come before SetGameId. The waits at the end
 * are routines for a scene to start.
 */
#include "game/minigame/common/mini_game_data_manager.h"

#include "game/api/play/minigame_play.h"
#include "game/api/play/minigame_select.h"
#include "game/chara/sd_load_manager.h"
#include "game/common/common_load.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/data/item_data.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"
#include "platform/core/clock.h"

namespace Vexa {

using platform::Callback;
using platform::Log;
using platform::Wait;

// ---------------------------------------------------------------- records

std::vector<int> MGUseCharaData::GetGameUseScore() const {
  std::vector<int> all = mainUpScore;
  all.push_back(subUpScore);
  return all;
}

int MGUseCharaData::GetSetSkillPos(int skillId) const {
  // Searched from the back, so of a skill set twice the later place is returned. Empty places are
  // passed over.
  for (std::size_t i = setSkillList.size(); i-- > 0;)
    if (setSkillList[i] && setSkillList[i]->id == skillId) return static_cast<int>(i);
  return -1;
}

// ---------------------------------------------------------------- which game

void MiniGameDataManager::SetAdvFlg(bool adv, Callback<> act, bool suddenly) {
  isAdv = adv;
  IsSuddenly = suddenly;
  // Otherwise a play without an act would end with the one of an earlier chapter.
  onEndResultAct = {};
  if (!act) return;
  onEndResultAct = Callback<>::always([this, act = std::move(act)] {
    act();
    onEndResultAct = {};
    isAdv = false;
  });
}

void MiniGameDataManager::SetGameId(int id) {
  (isAdv ? advGameId : currentGameId) = id;
  // With 0 the parameters of the game before stay, and no unknown game is reported.
  if (id != 0) SetUseParamList();
}

int MiniGameDataManager::GetGameType() const {
  auto game = Context::data().basedata()->GetMinigameBase(GetGameId());
  return game ? game->type : 0;
}

void MiniGameDataManager::SetUseParamList() {
  UseParamList.clear();
  auto master = Context::data().basedata();
  auto game = master->GetMinigameBase(GetGameId());
  auto type = game ? master->GetMinigameTypeBase(game->type) : nullptr;
  if (!type) return Log::error("there is no mini-game " + std::to_string(GetGameId()));
  // A flag's position is the parameter's number: {false, true, true, true, false} gives 1, 2, 3.
  // The game's plus_param then goes last, so 5 makes it 1, 2, 3, 5.
  for (std::size_t i = 0; i < type->para.size(); ++i)
    if (type->para[i]) UseParamList.push_back(static_cast<int>(i));
  UseParamList.push_back(game->plus_param);
}

void MiniGameDataManager::SetLiveTimingData(const HttpRequest::Array<int>& paramAry,
                                            const HttpRequest::Array<int>& secAry) {
  // The start, each part, the appeal chance, the end.
  liveTimingData = {};
  // Two parts need five times: with 3, 10, 20, 30, 40 the song starts at 3, its parts at 10 and
  // 20, the appeal chance at 30, and it ends at 40. With fewer, the data stays empty.
  if (secAry.size() < paramAry.size() + 3)
    return Log::error("a song names " + std::to_string(secAry.size()) +
                      " times for its parts, which are too few");
  liveTimingData.mStartSec = secAry[0];
  for (std::size_t i = 0; i < paramAry.size(); ++i) {
    liveTimingData.mParamSecList.push_back(static_cast<float>(secAry[i + 1]));
    liveTimingData.mParamList.push_back(paramAry[i]);
  }
  // Counted from the back, so surplus times between the parts and these two are skipped.
  liveTimingData.mSpSec = secAry[secAry.size() - 2];
  liveTimingData.mEndSec = secAry[secAry.size() - 1];
}

void MiniGameDataManager::SetVarietyParamData(const HttpRequest::Array<int>& paramAry) {
  // Null keeps the list of the play before; an empty array empties it.
  if (!paramAry.isNull()) VarietyData.ParamList.assign(paramAry.begin(), paramAry.end());
}

// ---------------------------------------------------------------- who plays

MGUseCharaData* MiniGameDataManager::GetMGUseCharData(int posId) {
  // Points into the list, so it is no longer good once SetMGUseCharDataList puts in another.
  return posId >= 0 && posId < CharacterNum() ? &useCharDataList[posId] : nullptr;
}

// A reference and not a copy: both names are the same counter.
int& MiniGameDataManager::LoadingCount = Common::SDLoadManager::LoadingCount;

namespace {

template <class Value>
std::vector<Value> each(const std::vector<MGUseCharaData>& idols, Value MGUseCharaData::* field) {
  std::vector<Value> values;
  for (auto& idol : idols) values.push_back(idol.*field);
  return values;
}

}  // namespace

std::vector<float> MiniGameDataManager::GetPassionList() const {
  return each(useCharDataList, &MGUseCharaData::passion);
}
std::vector<int> MiniGameDataManager::GetConditionList() const {
  return each(useCharDataList, &MGUseCharaData::condition);
}
std::vector<int> MiniGameDataManager::GetCharIdList() const {
  return each(useCharDataList, &MGUseCharaData::charId);
}

void MiniGameDataManager::Clear() {
  isAdv = false;
  sdCharaData.Dispose();
}

// ---------------------------------------------------------------- the start

void MiniGameDataManager::ConnectionServerToGameStart(Callback<> act, Callback<> refused) {
  constexpr int kItemExpired = 30000;
  using Reply = HttpRequest::Minigame::MinigameStartResponse;
  // Both ways into the game share this. It is copied into the callbacks, since the answer and the
  // closing of the dialog can come after this method has returned.
  auto begin = [act = std::move(act)] {
    MGEffectLoad::DownLoadAsset();
    act();
  };
  auto answered = [this, begin, refused = std::move(refused)](const std::shared_ptr<Reply>& reply, int code,
                                                              auto&) {
    if (reply) {
      if (IsEvent) Common::UI::Header::Manager::SetHeadStatusSP(reply->mgm_stm);
      return begin();
    }
    // Expired items don't stop the play: it begins without them once the player has closed the
    // notice. Any other failure goes to the caller.
    if (code != kItemExpired) return refused();
    dropExpiredItems();
    Scenes::Dialog::Open(
        {.msg = "期限が切れたサポートアイテムがあります。\n切れたアイテムの効果は発揮されません。",
         .size = Scenes::Dialog::Size::S,
         .closed = Callback<int>::always([begin](int) { begin(); }),
         .buttons = Scenes::Dialog::Button::OK()});
  };
  Connection::Http::Request(HttpRequest::Minigame::MinigameStartRequest::Create(int{isAdv}),
                            Connection::FinishedWith<Reply>::always(answered), false);
}

void MiniGameDataManager::dropExpiredItems() {
  auto isGone = [](std::int64_t stack) { return !ItemData::getByUniqId(stack); };
  // The stacks are matched to the items by position, so a shorter list is filled up before it is
  // read by index.
  UseItemStacks.resize(UseItemList.size());
  std::size_t next = 0;
  // The items go first, while the positions still match. If the second of the stacks 11, 12, 13 is
  // gone, the first and third item stay, and then stacks 11 and 13. The counter is captured by
  // reference, so it runs on even if the algorithm copies the predicate.
  std::erase_if(UseItemList, [&](auto&) { return isGone(UseItemStacks[next++]); });
  std::erase_if(UseItemStacks, isGone);
}

void MGEffectLoad::DownLoadAsset() {
  static constexpr const char* kPaths[] = {
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_skill_cut_00.prefab",
      "Assets/DownloadAssets/AssetBundle/Prefabs/Effects/MG/eff_ml_skill_cut_01.prefab"};
  // Effects that a former play has loaded are used again. The index is captured by value, because
  // a load can end after the loop.
  for (std::size_t i = 0; i < EffectAry.size(); ++i)
    if (!EffectAry[i])
      MGCommonLoad<platform::Node>(kPaths[i], {},
                                   Callback<platform::Ref<platform::Node>>::always(
                                       [i](const auto& effect) { EffectAry[i] = effect; }));
}

// ---------------------------------------------------------------- waiting

platform::Routine MiniGameDataManager::WaitSeconds(float sec, Callback<> act) {
  co_yield Wait{.seconds = sec};
  act();
}

platform::Routine MiniGameDataManager::WaitSeconds(float sec, int id, Callback<int> act) {
  // No coroutine itself: it ties the id to the act and returns the other overload's routine.
  return WaitSeconds(sec, Callback<>::always([id, act = std::move(act)] { act(id); }));
}

platform::Routine MiniGameDataManager::GameWaitSeconds(float sec, int id, Callback<int> act) {
  return GameWaitSeconds(sec, Callback<>::always([id, act = std::move(act)] { act(id); }));
}

platform::Routine MiniGameDataManager::GameWaitSeconds(float sec, Callback<> act) {
  // Read once, when the routine begins to run; a change of speed during the wait doesn't shorten
  // it.
  if (!IsSpeedUp) {
    for (float time = 0; time < sec; time += platform::Clock::delta()) co_yield Wait{};
    // One more frame after the time is up: 0.25 seconds at 0.1 a frame take three frames, and the
    // act runs in the fourth.
    co_yield Wait{};
  }
  act();
}

}  // namespace Vexa

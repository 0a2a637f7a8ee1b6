/*
 * Keeps what the mini-games share while one runs: its data, scores, pause, looping sounds and AUTO
 * banner. awake makes the object the running one, InitCommonGameData fills it from the play and
 * the master data, and destroy gives back the music, the clock and the static reference. The
 * static functions work through that reference or the static list of channels, so they can be
 * called without an object.
 */
#include "game/minigame/common/game_main.h"

#include "framework/sound/bgm_player.h"
#include "framework/sound/se_player.h"
#include "game/common/common_load.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/common/auto_banner.h"
#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/common/windows/menu_bar.h"
#include "game/ui/training/auto_overlay.h"
#include "platform/core/clock.h"
#include "platform/values/arithmetic.h"

KNOWN(Vexa::Scenes::MiniGame::Common::MGGameMain)
KNOWN(Vexa::Scenes::MiniGame::Common::MGAutoPlay)

namespace Vexa::Scenes::MiniGame::Common {

using platform::Clock;
using Music = QRVFW::CRI::Sound::BGM::Player;
using Sounds = Util::Sound::Player;

// ---------------------------------------------------------------- from beginning to end

void MGGameMain::awake() {
  sMGGameMain = this;
  IsSpeedUp = false;
}

// A game that is given up is still paused.
void MGGameMain::destroy() {
  DisposeLoopSe();
  Training::Calendar::AutoPlayOverlay::DestroyAutoPlayOverlayUI();
  if (IsPause) Music::Pause(false);
  // An empty reference goes on to the reset. The clock and IsSpeedUp are shared, so they are left
  // alone once another game has them.
  if (sMGGameMain && sMGGameMain.get() != this) return;  // the next one has begun
  sMGGameMain = nullptr;
  IsSpeedUp = false;
  Clock::setScale(1);
}

void MGGameMain::InitCommonGameData() {
  auto& play = MGContext::data();
  auto master = Context::data().basedata();
  GameId = play.GetGameId();
  mBaseData = master->GetMinigameBase(GameId);
  CharacterNum = play.CharacterNum();
  CharaScoreList.assign(CharacterNum, 0);
  SetSkillList.clear();
  ActivateSkillList.clear();
  // The lists above are sized by now, but the type and the passion limits keep their former
  // values.
  if (!mBaseData) return platform::Log::error("there is no mini-game " + std::to_string(GameId));

  play.FetchSounds();
  GameType = mBaseData->type;
  mTypeBase = master->GetMinigameTypeBase(GameType);
  ProgramParamAry.assign(mBaseData->program_param_list.begin(), mBaseData->program_param_list.end());
  MGCommonLoad<platform::Texture>(mBaseData->bg_thumbnail + ".png", {},
                                  {this, [this](const auto& picture) { GameThumbnail = picture; }});

  mPassionMaxAll = static_cast<float>(mBaseData->passion_max);
  // A passion_max of 500 gives each of 5 idols 100; a rate of 1 and a value of 5 then make 105
  // below. At least one idol is assumed, against a division by 0.
  mPassionMax = mPassionMaxAll / static_cast<float>(std::max(CharacterNum, 1));
  PassionUpValueList.clear();
  auto& values = mBaseData->passion_up_value_list;
  for (std::size_t i = 0; i < mBaseData->passion_up_rate_list.size(); ++i)
    PassionUpValueList.push_back(mPassionMax * mBaseData->passion_up_rate_list[i] +
                                 static_cast<float>(i < values.size() ? values[i] : 0));

  DebugCharaDataList.clear();
  for (auto& idol : play.GetMGUseCharDataList()) {
    auto& shown = DebugCharaDataList.emplace_back();
    shown.firstCondition = idol.condition;
    // Rounded to hundredths before the fraction is cut, because a float may fall just short:
    // 28.999998 becomes 29, while 28.99 stays 28.
    double hundredths = static_cast<double>(idol.passion * mPassionMax) * 100;
    shown.firstPassion = platform::truncated(platform::roundEven(hundredths) / 100);
    std::copy_n(idol.mainUpScore.begin(), std::min(idol.mainUpScore.size(), shown.paramMainAry.size()),
                shown.paramMainAry.begin());
    shown.paramSub = idol.subUpScore;
    shown.charaData_ = idol;
  }
}

void MGGameMain::SetScoreToResult() {
  auto& result = MGContext::data().resultScoreData;
  result.charScore = CharaScoreList;
  result.totalScore = TotalScore;
  result.spAppealScore = SpAppealScore;
}

void MGGameMain::ModeChangeEnd(bool retire) {
  mRetireFlag = retire;
  IsEnd = true;
  MenuHide();
}

void MGGameMain::update() {
  if (CharaIconManager) CharaPassion_value = CharaIconManager->GetPassionAmountList();
  if (IsAutoLock || !AutoUI) return;
  // The banner's own state is asked first, so that OnAuto isn't called anew in every frame.
  if (IsAuto && AutoUI->IsStay()) AutoUI->OnAuto(true);
  if (!IsAuto && AutoUI->IsAutoPlaying()) AutoUI->OnAuto(false);
}

// ---------------------------------------------------------------- pausing

void MGGameMain::Pause() {
  IsPause = !IsPause;
  // Pausing wins over speed, and going on returns to SPEED_UP if that was on.
  Clock::setScale(IsPause ? 0 : IsSpeedUp ? SPEED_UP : 1);
  Music::Pause(IsPause);
  PauseLoopSe(IsPause);
}

// The game must not go on without the player.
void MGGameMain::pause(bool paused) {
  // The check for IsPause matters because Pause toggles: a second call would let the game go on.
  // Coming back doesn't resume it here.
  if (paused && MenuButton && !IsPause) MenuButton->IsOn(MGMenuButton::eButtonType::Pause, true);
}

int MGGameMain::PlayLoopSe(Vexa::Sound::SE_MINIGAME id) {
  int channel = Sounds::Play(id);
  if (channel >= 0) mLoopSEChannel.push_back(channel);
  return channel;
}

void MGGameMain::PauseLoopSe(bool enable) {
  for (int channel : mLoopSEChannel)
    if (auto source = QRVFW::CRI::Sound::SE::Player::GetSource(channel)) source->setPaused(enable);
}

void MGGameMain::StopLoopSe(int ch) {
  // Else it would stop somebody else's sound, which has the channel by now.
  if (std::erase(mLoopSEChannel, ch)) Sounds::Stop(ch);
}

void MGGameMain::DisposeLoopSe() {
  // The list is emptied in the same step, so a second call stops nothing.
  for (int channel : std::exchange(mLoopSEChannel, {})) Sounds::Stop(channel);
}

// ---------------------------------------------------------------- parameters

std::vector<MGGameMain::Picture> MGGameMain::GetProgramParamAry() const {
  std::vector<Picture> pictures;
  // A parameter without a picture still gets an empty entry, so the index stays that of the part.
  for (int id : ProgramParamAry) pictures.push_back(GetParamIconImage(id));
  return pictures;
}

std::array<int, 3> MGGameMain::runningRow() {
  // mBaseData is checked as well, because a game that has only gone through awake has none yet.
  return Kind::parameters(sMGGameMain && sMGGameMain->mBaseData ? sMGGameMain->mBaseData->type : 0);
}

int MGGameMain::GetParamTypeID(int column) { return column >= 0 && column < 3 ? runningRow()[column] : 0; }

MGGameMain::ParamType MGGameMain::GetIDtoParamType(int id) {
  auto row = runningRow();
  auto found = std::ranges::find(row, id);
  // The cast needs ParamType to number the columns from 0. PARAM1 also stands for an unknown id,
  // and IsParamTypeComp tells the two apart.
  return found == row.end() ? MGCharcterParam::PARAM1 : static_cast<ParamType>(found - row.begin());
}

bool MGGameMain::IsParamTypeComp(int id) {
  auto row = runningRow();
  // Without a running game runningRow still gives a row, that of type 0, so the game itself is
  // asked for here.
  return sMGGameMain && std::ranges::find(row, id) != row.end();
}

// ---------------------------------------------------------------- the banner

void MGAutoPlay::start() { mMask->setActive(false); }

void MGAutoPlay::OnAuto(bool on) {
  mAnimator->setTrigger(on ? "entry" : "out");
  mMask->setActive(on);
}

}  // namespace Vexa::Scenes::MiniGame::Common

/*
 * Holds the song's clock and its list of timed entries, and draws both as a line. start builds the
 * list and the icons; SequenceStart then sets the clock going. In each update the clock moves
 * first, then the end is checked, then at most one entry is opened and the game told, and last the
 * line is redrawn. share turns seconds into places for everything drawn on the line.
 */
#include "game/minigame/live/gauges/song_bar.h"

#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/live/song_time.h"
#include "platform/core/clock.h"
#include "platform/core/rect.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MGSeqenceBarIcon)
KNOWN(Vexa::Scenes::MiniGame::MG00::SeqenceBar)

namespace Vexa::Scenes::MiniGame::MG00 {

using platform::Vec3;

namespace {

constexpr int kAppeal = static_cast<int>(SeqenceBar::SeqensType::SPAV);
constexpr int kEnd = static_cast<int>(SeqenceBar::SeqensType::End);
constexpr float kZoneMargin = 32;  // the passed zone begins as wide as its round ends

}  // namespace

// The game tells the song's end only after it has made the bar.
void SeqenceBar::start() {
  mSeqline = mEndPoint->localPosition() - mStartPoint->localPosition();
  readSong();
  // advance and show use an icon's index for its entry, too, so entries without an icon may stand
  // only at the end of the list.
  for (auto& entry : mGameTimingList)
    if (entry.param >= 1 && entry.param <= kAppeal) addIcon(entry);
  mSeqBar->setLocalScale(Vec3(0));
  mZonePastWidth = mZonePast->rect()->width() - 2 * kZoneMargin;
  show();
}

void SeqenceBar::readSong() {
  auto& play = MGContext::data();
  if (play.GetGameId() == 0) {
    // This list has no appeal, so share spreads it evenly over the line.
    mGameTimingList = {{0, 1}, {20, 2}, {32, 3}, {44, 2}, {56, 1}, {mEndfream, 4}, {mEndfream, kEnd}};
    return;
  }
  auto& song = play.liveTimingData;
  for (std::size_t i = 0; i < std::min(song.mParamList.size(), song.mParamSecList.size()); ++i)
    mGameTimingList.push_back({song.mParamSecList[i], song.mParamList[i]});
  mGameTimingList.push_back({static_cast<float>(song.mSpSec), kAppeal});
  // The closing entry gives the last icon a successor, which advance and show read at index + 1.
  mGameTimingList.push_back({mEndfream, kEnd});
}

void SeqenceBar::addIcon(const MusicParamTiming& entry) {
  auto made = platform::Node::copy(mBarIconprf, mStartPoint);
  made->setLocalPosition(mSeqline * share(entry.time));
  auto icon = made->component<MGSeqenceBarIcon>();
  if (auto game = Common::MGGameMain::sMGGameMain)
    if (auto picture = made->descendant("icon_parameter"))
      picture->component<platform::Image>()->setSprite(
          entry.param == kAppeal ? game->GetIconImage(Common::MGGameMain::IconImageSprite::Appeal)
                                 : game->GetParamIconImage(entry.param));
  mIconList.push_back(icon);
}

void SeqenceBar::SequenceStart() {
  mEnable = true;
  ticked_ = platform::Clock::frame();
}

// Whoever asks first moves it on.
void SeqenceBar::tick() {
  // The first call in a frame sees an older number in ticked_ and moves the clock; later calls see
  // the present one and don't. SequenceStart stores the current frame, so the count begins with
  // the next.
  if (mEnable && std::exchange(ticked_, platform::Clock::frame()) != platform::Clock::frame())
    mCount += songStep(mCount);
}

double SeqenceBar::time() {
  tick();
  return mCount;
}

void SeqenceBar::update() {
  tick();
  if (mEnable && mCount >= mEndfream) {
    // Cleared before the game is told, so the end is reported once.
    mEnable = false;
    if (auto game = Common::MGGameMain::sMGGameMain) game->ModeChangeEnd(false);
  }
  advance();
  show();
}

// One entry a frame.
void SeqenceBar::advance() {
  if (mIconList.empty() || mSeqNo >= static_cast<int>(mIconList.size())) return;
  if (mCount <= mGameTimingList[mSeqNo + 1].time) return;
  int param = mGameTimingList[++mSeqNo].param;
  auto game = MG00Main::sMG00GameMain;
  // The entry is already passed here: the line goes on even if there is no game to tell.
  if (!game || game->IsEnd) return;
  if (param == kAppeal)
    game->StartLinkSkill();
  else if (param < kAppeal)
    game->ItemSequenceStart(param);
}

// The parts, with their signs, get more of it than the long finale.
float SeqenceBar::share(double seconds) const {
  constexpr float kParts = 0.8f;
  auto appeal = std::ranges::find(mGameTimingList, kAppeal, &MusicParamTiming::param);
  float now = std::clamp(static_cast<float>(seconds), 0.f, mEndfream);
  float parts = appeal == mGameTimingList.end() ? mEndfream : appeal->time;
  if (parts <= 0 || parts >= mEndfream) return now / mEndfream;
  // With the appeal at 60 and the end at 100, second 30 lies at 30 / 60 * 0.8 = 0.4 and second 80
  // at 0.9. An appeal at 0 or from the end on is caught above, which also avoids dividing by zero.
  return now < parts ? now / parts * kParts : glm::mix(kParts, 1.f, (now - parts) / (mEndfream - parts));
}

void SeqenceBar::show() {
  float progress = share(mCount);
  mCursor->setLocalPosition(mStartPoint->localPosition() + mSeqline * progress);
  // A zone 400 wide has a mZonePastWidth of 336 and grows from 32 to 368.
  mZonePast->rect()->setWidth(progress * mZonePastWidth + kZoneMargin);
  for (int i = 0; i < static_cast<int>(mIconList.size()); ++i) {
    bool plays = i == mSeqNo;
    constexpr float kLarge = 1.5f;
    mIconList[i]->node().setLocalScale(Vec3(plays ? kLarge : 1));
    mIconList[i]->BackIconDisp(plays);
    if (!plays) continue;
    float length = share(mGameTimingList[i + 1].time) - share(mGameTimingList[i].time);
    mSeqBar->setPosition(mIconList[i]->node().position());
    mSeqBar->setLocalScale({length, 1, 1});
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG00

#pragma once

#include "game/minigame/common/mg_records.h"
#include "platform/ui/image.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// The sign of a part of the song.
class MGSeqenceBarIcon final : public platform::Component {
 public:
  FIELDS(mBackIcon, paramIcon, animator)
  void BackIconDisp(bool shown) { mBackIcon->setActive(shown); }
  platform::Ref<platform::Node> mBackIcon;  // behind the part that plays
  platform::Ref<platform::Image> paramIcon;
  platform::Ref<platform::Component> animator;
};

// The song as a line with its parts, and its clock: it tells the game when a part, the appeal chance and the
// end have come. It moves in time with the music.
class SeqenceBar final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  FIELDS(mStartPoint, mEndPoint, mCursor, mSeqBar, mZonePast, mDispObj, mBarIconprf)
  // What an entry stands for; those below SPAV are parameters.
  enum class SeqensType : std::int32_t { NON, Music, Fisic, Dummy0, Dummy1, Dance, Dummy2, SPAV, End };

  void SetEndFream(float seconds) { mEndfream = seconds; }
  void SequenceStart();
  void Stop() { mEnable = false; }
  int GetSeqType() const { return mSeqNo < 0 ? 0 : mGameTimingList[mSeqNo].param; }
  void Hide() { mDispObj->setActive(false); }
  double time();  // the second of the song, in this frame
  bool IsRunning() const { return mEnable; }

  void start() override;
  void update() override;

 private:
  void readSong();
  void addIcon(const MusicParamTiming& entry);
  void tick();
  void advance();
  void show();
  // Where on the line a second of the song lies.
  float share(double seconds) const;

  std::vector<MusicParamTiming> mGameTimingList;
  std::vector<platform::Ref<MGSeqenceBarIcon>> mIconList;  // of the entries before the end
  int mSeqNo = -1;
  double mCount = 0;
  std::int64_t ticked_ = -1;  // the frame in which the clock went on
  bool mEnable = false;
  float mEndfream = 101;
  platform::Vec3 mSeqline{0};
  Node mStartPoint, mEndPoint, mCursor;
  Node mSeqBar;    // lies under the part that plays
  Node mZonePast;  // grows from the left
  Node mDispObj, mBarIconprf;
  float mZonePastWidth = 0;
};

}  // namespace Vexa::Scenes::MiniGame::MG00

#pragma once

#include <deque>
#include <string_view>

#include "platform/core/callback.h"
#include "platform/core/node.h"
#include "platform/ui/events.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// A star on its way to the lamp, where it has to be tapped.
class Notes final : public platform::Component {
 public:
  void SetData(platform::Vec3 end);
  void moveTo(float count);
  float mLength() const { return 1 - mCount; }
  bool IsPointOver() const { return mCount > 1.3f; }

  float mCount = 0;  // the share of its way; 1 at the lamp
  float beat = 0;    // when it left

 private:
  platform::Vec3 from_{0}, mVec{0};
};

// When stars leave, and where: a word is a bar of four beats, its signs part it evenly, a number is a lane
// and a dot nothing.
//   "1...3... 2.4. 5"
struct NoteChart {
  struct Note {
    float beat;
    int lane;
  };
  static std::vector<Note> read(std::string_view text);
};

// Lets the stars of a chart fly in time with the song, and judges the taps.
class NotesManager final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Hit = platform::Callback<int, float>;  // the rank, and what skills make of it
  struct Song {
    FIELDS(level)
    std::vector<std::string> level;  // charts, the easiest first
  };
  FIELDS(mNotesPrefab, mNotesPoint, mEffectPrefab, mEffectPoint, song, mMinLength, mTravel)
  // How far from the lamp a star may be for each rank.
  static constexpr std::array<float, 5> RankTimingTbl{0.04f, 0.08f, 0.12f, 0.16f, 0.20f};
  static int rankAt(float count);

  // The chart `no` of the song `teamno`, both from 0, at so many beats a second. It begins with a bar of the
  // song.
  void SetStart(int teamno, int no, float speed);
  void SetPlace(int idol, platform::Vec3 place);  // from where her stars fly
  void SetHitResult(Hit act) { mAction = std::move(act); }
  bool IsEnd() const { return next_ == chart_.size() && mNotesList.empty(); }
  void OnTap() { IsTap = true; }
  void Spawn(int lane, float beat);  // from 1, left to right

  const std::vector<Song>& songs() const { return song; }
  const std::deque<platform::Ref<Notes>>& flying() const { return mNotesList; }

  void update() override;

 private:
  double songTime() const;
  bool judge();
  void hit(int rank);

  Node mNotesPrefab;
  std::vector<Node> mNotesPoint;    // by idol
  std::vector<Node> mEffectPrefab;  // by rank
  Node mEffectPoint;
  std::vector<Song> song;  // by program
  float mMinLength = 0.5f;
  float mTravel = 3;  // beats from an idol to the lamp

  std::vector<NoteChart::Note> chart_;
  std::size_t next_ = 0;
  double begins_ = 0;  // the second of the song
  float speed_ = 0;    // beats a second
  std::deque<platform::Ref<Notes>> mNotesList;
  bool IsTap = false;
  Hit mAction;
};

// Taps count when the finger comes down, not when it leaves.
class NotesTapArea final : public platform::Component, public platform::PointerDownHandler {
 public:
  FIELDS(manager)
  platform::Ref<NotesManager> manager;
  void onPointerDown(platform::PointerEvent&) override { manager->OnTap(); }
};

}  // namespace Vexa::Scenes::MiniGame::MG00

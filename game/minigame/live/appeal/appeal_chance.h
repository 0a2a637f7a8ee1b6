#pragma once

#include "game/minigame/common/icons/icon_bar.h"
#include "game/minigame/live/appeal/notes.h"
#include "game/minigame/live/controls/live_idols.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// An idol around the lamp.
class MGCharIconApChance final : public platform::Component {
 public:
  FIELDS(mIconImage, mGageImage)
  platform::Ref<platform::RawImage> mIconImage;
  platform::Ref<platform::Image> mGageImage;  // her passion
};

// The passion of all flows into one lamp, and stars that are tapped in time fill it up. Full, the special
// appeal succeeds.
class MGAppealChance final : public platform::Component {
 public:
  using Node = platform::Ref<platform::Node>;
  using Animator = platform::Ref<platform::Animator>;
  enum class Mode : std::int32_t { CutIn, TentionUp, TapScene, EndSequence, End };
  FIELDS(devSpeed, mNotesManager, mBaseAnimator, mTapIconAnimator, AppealNotic, AppealNoticAnim,
         mPassionImage, mCharIconPfb, mDotPfb, mIconNull, mDotNull, mMGCharaNullList, mEffectPoint,
         mMaxEffectPoint, mFailedPrefab, mTapArea)

  // Its effects; the game asks for them while it loads.
  static void PreLoad();
  static void Dispose() { mMaxEffectPfb = mPassionPfb = nullptr; }

  // Before it is shown, once. It hides itself at its end.
  void SetData(const platform::Ref<MG00CharaManager>& charamanager,
               const platform::Ref<Common::MGCharaIconManager>& iconmanager);
  void SetData(int no, bool isAuto) { mSelectNo = no, IsAuto = isAuto; }
  bool IsEnd() const { return mMode == Mode::End; }
  bool IsSuccess() const;

  float mPassionPoint = 0;  // 1 lights the lamp
  Mode mMode = Mode::CutIn;
  int mSelectNo = 1;  // the chart, 1 to 5
  bool IsAuto = false;
  float devSpeed = 0;  // beats a second; 0: the song's own

  void start() override;
  void update() override;

 private:
  void buildSlots();
  const Common::MGCharaNullGet* layout(int idols) const;
  void settle(int idol, platform::Vec3 place);
  platform::Routine run();
  platform::Routine glide();
  platform::Routine FillPassionAction();
  platform::Routine LoopSeAction();
  platform::Routine NotesTapAction();
  platform::Routine failSounds();
  void hit(int rank, float factor);
  float songSpeed() const;

  static constexpr int sPassionFillNum = 10;
  static constexpr float sPassionFillpoint = 1.f / sPassionFillNum;
  static constexpr float kPoured = 0.95f;  // the share that arrives
  static inline Node mMaxEffectPfb, mPassionPfb;

  platform::Ref<MG00CharaManager> mMGCharManager;
  platform::Ref<Common::MGCharaIconManager> mIconManager;
  platform::Ref<NotesManager> mNotesManager;
  Animator mBaseAnimator, mTapIconAnimator, AppealNoticAnim;
  Node AppealNotic;
  platform::Ref<platform::Image> mPassionImage;
  Node mCharIconPfb, mDotPfb;
  std::vector<Node> mIconNull, mDotNull;  // by idol
  // Where the idols are around the lamp, for units of two, three and so on; the last one serves all that
  // follow.
  std::vector<platform::Ref<Common::MGCharaNullGet>> mMGCharaNullList;
  Node mEffectPoint, mMaxEffectPoint, mFailedPrefab;
  Node mTapArea;  // over everything, while stars fly
  std::vector<platform::Ref<MGCharIconApChance>> slots_;
  Node mMaxEffect;
  int PoPCount = 0, mCharNum = 0;  // balls on their way, and idols
  int loopSe_ = -1;
  float tapped_ = 0;  // what taps have brought
  bool isFull_ = false;
};

}  // namespace Vexa::Scenes::MiniGame::MG00

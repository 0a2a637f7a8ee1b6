/*
 * Shows a song's title and makers for a while, then fades out and removes itself.
 */
#include "game/minigame/live/title_card.h"

#include "platform/core/clock.h"

KNOWN(Vexa::Scenes::MiniGame::MG00::MGTitle)

namespace Vexa::Scenes::MiniGame::MG00 {

void MGTitle::SetText(const std::string& title, const std::string& lyricist, const std::string& composer,
                      const std::string& arranger) {
  mTitleText->setText(title);
  mSakusiText->setText(lyricist);
  mSakkyokuText->setText(composer);
  mHenkyokuText->setText(arranger);
}

// Counts game time up to mFadeCount, then triggers "out" once. The animator is asked for its "end"
// tag from the next frame on, and only then does the card go.
void MGTitle::update() {
  if (mFadeMode == FadeMode::Wait) {
    mCount += platform::Clock::delta();
    if (mCount < mFadeCount) return;
    mFadeMode = FadeMode::Out;
    mAnimator->setTrigger("out");
  } else if (mFadeMode == FadeMode::Out && mAnimator->current().isTag("end")) {
    mFadeMode = FadeMode::end;
    node().remove();
  }
}

}  // namespace Vexa::Scenes::MiniGame::MG00

#pragma once

#include "framework/core/mode.h"
#include "game/ui/screen/system_bg.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// Each month has a place and music of its own. The old place fades out, the new one in.
class MonthScenery final : public platform::Tracked {
 public:
  STATES(State, None, FadeOut, Change, FadeIn, Wait)
  using Background = platform::Ref<::Vexa::Common::UI::SystemBG::View>;

  void setBackground(const Background& bg) { bg_view = bg; }
  // Either may be empty: it stays then.
  void show(const std::string& bg, const std::string& bgm);
  // While chapters open before the player's eyes, the first place and the music stay.
  void allow();
  void update() { mode_.proc(); }

  void FadeOut_Proc();
  void Change_Proc();
  void FadeIn_Init();
  void FadeIn_Proc();

 private:
  bool isHeld() const { return !isOPenEffectEnd && !_chapterMonthBG.empty(); }
  void fadeTo(float alpha);
  void playMusic();

  QRVFW::Common::Mode<State> mode_{*this};
  Background bg_view;
  std::string monthBG, monthBGM;                  // wanted
  std::string _chapterMonthBG, _chapterMonthBGM;  // there
  bool isOPenEffectEnd = false, isLoading = false;
  float fadeCount = 1;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect

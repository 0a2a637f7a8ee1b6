/*
 * Starts song after song and checks that the music heard, the stage's clock and the stage itself
 * belong together. The first songs run in the real game through scene changes, the later ones on a
 * rehearsal stage that is made and removed for each. Both ways end in the same check, which needs
 * a show that is already running.
 */
#include "app/testing/whole_game.h"
#include "framework/sound/bgm_player.h"
#include "framework/ui/manager.h"
#include "game/chara/sd_character.h"
#include "game/common/camera_registry.h"
#include "game/common/loader.h"
#include "game/data/tutorial.h"
#include "game/minigame/live/live_main.h"
#include "game/minigame/live/stage/rehearsal.h"

namespace {

using Vexa::Scenes::MiniGame::MG00::Mode;
using Game = Vexa::Scenes::MiniGame::MG00::MG00Main;
using Music = QRVFW::CRI::Sound::BGM::Player;

// Each song begins with its own music, and the show is in time with it. A new player's songs are played in
// the game, the others are rehearsed.
class LiveSongs : public WholeGame {
 protected:
  static void listen(TimelineManagerMG00& stage, int song) {
    frames(150);
    // The tune may begin later than the stage, so its start is taken off: with a start at 2.0 and
    // the stage at 6.5, the music has to be at 4.5, give or take 0.02.
    auto* tune = stage.component<platform::Director>()->track("Music")->clips().at(0);
    EXPECT_GT(Music::GetPosition(), 3) << song;
    EXPECT_NEAR(stage.GetTime() - tune->start, Music::GetPosition(), 0.02) << song;
    auto& data = *Vexa::Context::data().basedata();
    EXPECT_EQ(stage.GetStage()->name(),
              data.GetMinigameStageBase(data.GetMinigameBase(song)->attr_id)->prehab);
  }
};

TEST_F(LiveSongs, BeginWithTheirShows) {
  switchOn();
  ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}) && comes("Home"));
  using Guides = Vexa::Scenes::Tutorial::Manager;
  // With these guides marked as seen, the show gets to Mode::Game without a tap. The last step is
  // cast because a braced list in a loop needs one single type.
  for (int step :
       {20, 30, 40, 50, 60, 70, 80, 100, int(QRVFW::Server::TutorialFlagDef::FREE_ADV_CHAPTER_SP_MG_START)})
    Guides::tutorial_status->flag_list.push_back(
        std::make_shared<HttpRequest::Tutorial::SvTutorialFlag>(step, Guides::kSeen));
  constexpr int kFirst = 101, kOpen = 103, kOnWeakDevice = 106, kFirstEvening = 1101;
  for (int song = kFirst; song <= kOpen; ++song) {
    QRVFW::Scene::Manager::ChangeSceneNoReturn("LiveTest", song);
    // The id is compared as well, since the game of the song before may still be there and in the
    // same mode.
    ASSERT_TRUE(waitsFor("song " + std::to_string(song), [song] {
      auto& game = Game::sMG00GameMain;
      return game && game->mBaseData && game->mBaseData->id == song && game->mMode == Mode::Game;
    }));
    listen(*Game::sMG00GameMain->mTimelineManagerMG00, song);
    shot("live_song_" + std::to_string(song));
  }
  QRVFW::Scene::Manager::ChangeSceneNoReturn("Home");
  ASSERT_TRUE(comes("Home"));
  EXPECT_TRUE(Vexa::Util::Loader::Manager::GetGroupData(Vexa::Common::SDCharacter::LoadGroup).empty())
      << "the dancers' models fill the memory";
  // Shows count from 1, and the first three were played above, so this begins with 103 - 101 + 2 =
  // 4.
  for (int show = kOpen - kFirst + 2; show <= Rehearsal::kShows; ++show) {
    // Show 4 is song 104 and show 6 is song 106. Those beyond kSongs all take the evening's song.
    int song = show > Rehearsal::kSongs ? kFirstEvening : kFirst + show - 1;
    bool isWeak = song == kOnWeakDevice;
    // Set before the stage is begun, and in each round, so the round after the weak device has
    // full performance again.
    VexaCameraLowResolution::SetPerformance(!isWeak);
    auto stage = Rehearsal::begin(show);
    ASSERT_TRUE(waitsFor("stage " + std::to_string(song), [stage] { return stage->IsLoadEnd(); }));
    stage->m_goNext = true;
    listen(*stage, song);
    bool hasScreen = stage->GetStage()->name() == "stage_theatre";
    EXPECT_EQ(stage->IsPlayMovie(), hasScreen && !isWeak) << song;
    if (hasScreen) {  // without the home screen and its window
      auto showHome = [](bool home) {
        QRVFW::uGUI::Manager::Root()->setActive(home);
        Vexa::Util::Cam::Manager::EnableCameraBlur(home);
      };
      showHome(false);
      frames(1);
      shot("live_screen_" + std::to_string(song));
      showHome(true);
    }
    stage->node().remove();
  }
}

}  // namespace

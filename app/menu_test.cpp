/*
 * Walks through the menus of the whole game as a player would, by tapping texts and nodes and
 * waiting for scenes. It goes from the title to the help, fetches missing data, and then opens the
 * sound test, where it plays music and effects and looks for sounds that can't be played. The
 * steps build on each other, so each needs the screen that the one before has left.
 */
#include "app/testing/whole_game.h"
#include "framework/sound/se_player.h"
#include "game/common/cues.h"
#include "game/debug/sound_test_scene.h"
#include "platform/ui/text.h"

namespace {

class MenuTest : public WholeGame {
 protected:
};

TEST_F(MenuTest, LeadsToTheHelpAndFetchesWhatIsMissing) {
  switchOn("device");
  ASSERT_TRUE(taps({"picture", "text:はじめから", "text:同意する", "text:開始"}));
  ASSERT_TRUE(comes("Home"));
  EXPECT_TRUE(shows("【今日の灯台プロダクション】"));
  ASSERT_TRUE(taps({"text:閉じる", "SubMenu/button", "text:ヘルプ"}));
  EXPECT_TRUE(shows("■ プロデュース"));

  ASSERT_TRUE(taps({"text:閉じる", "text:データチェック", "text:開始", "text:開始"}));
  ASSERT_TRUE(comes("AssetDownload"));
  ASSERT_TRUE(comes("MainMenu"));
  // The same check a second time: now that the download is through, nothing may be missing.
  ASSERT_TRUE(taps({"text:データチェック", "text:開始"}));
  EXPECT_TRUE(shows("ダウンロードが必要なデータはありません。"));
  ASSERT_TRUE(taps({"text:閉じる", "bar/line/back"}));
  ASSERT_TRUE(comes("Home"));

  // The sound test lies over any screen.
  using Sound = Vexa::Util::Sound::Player;
  Vexa::Scenes::ChapterSelect::DebugButton::DebugButton::Create();
  ASSERT_TRUE(taps({"text:sound test"}));
  ASSERT_TRUE(comes("SoundTest"));
  ASSERT_TRUE(taps({"text:ＢＧＭ", "5/play/btn_anim_root"}));
  EXPECT_EQ(Sound::nowPlayBGM, "bgm_01_0007");
  shot("sound_test");
  ASSERT_TRUE(taps({"text:停止"}));
  EXPECT_EQ(Sound::nowPlayBGM, "");
  ASSERT_TRUE(taps({"text:miniGame", "3/play/btn_anim_root"}));
  using Effects = QRVFW::CRI::Sound::SE::Player;
  bool plays = false;
  // The effect may have landed on whichever channel was free, so all of them are looked through.
  for (int i = 0; i < Effects::CHANNEL_MAX; ++i)
    plays |= Sound::IsPlay(i) && Effects::GetSource(i)->cueSheet() == "se_minigame";
  EXPECT_TRUE(plays);
  auto row = Vexa::Scenes::SoundTest::View::instance->setCell(0, 10);
  EXPECT_EQ(row->find("txt")->component<platform::Text>()->text(), "SE_01");
  // Each sound can be heard.
  using namespace Vexa::Sound;
  auto play = row->find("play")->component<Vexa::Common::UI::CommonButton::ButtonView>();
  std::string silent;
  // Each pair is a tab and its last id, which the loop includes; for the music that is the number
  // of tracks less one.
  for (auto [tab, last] : {std::pair{0, static_cast<int>(SE::SE_21_0112)},
                           {1, static_cast<int>(SE_MINIGAME::SE_21_0096)},
                           {2, static_cast<int>(SE_DRAMA::SE_11_5160)},
                           {3, Vexa::Util::Sound::BGM_List::getNum() - 1}})
    for (int id = 0; id <= last; ++id) {
      // One row is filled anew for each sound. Names are gathered instead of failing at the first,
      // so the final check lists all silent ones.
      Vexa::Scenes::SoundTest::View::setCellItem(id, row, tab);
      if (!play->button()->interactable())
        silent += row->find("txt")->component<platform::Text>()->text() + ' ';
    }
  EXPECT_EQ(silent, "");
  frames(12);  // right after a tap the back key rests
  backKey();
  EXPECT_TRUE(comes("Home"));
}

}  // namespace

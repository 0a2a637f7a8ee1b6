/*
 * Plays drama scripts on the stage of the running game and checks the lines shown, the messages
 * logged, and what the music and menus did. The fixture boots into the story browser and then
 * gathers whatever is logged above plain information; read() drives one script to its end by taps
 * and hands back its texts. Tests that must stop midway build the stage themselves in the same
 * order: create it, set the end callback, awake it, hand over the script. The last test reads a
 * story from the content folder or the server, chosen by environment variables.
 */
#include "app/testing/whole_game.h"
#include "framework/debug/menu.h"
#include "framework/debug/testing/scripted_gui.h"
#include "framework/http/define_game.h"
#include "framework/sound/bgm_player.h"
#include "framework/ui/manager.h"
#include "game/api/play/event_end.h"
#include "game/common/sound.h"
#include "game/data/handover.h"
#include "game/debug/story_browser.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "platform/files/files.h"
#include "server/play/scripts.h"

namespace {

using Vexa::Scenes::Drama::ScriptController;
using Vexa::Scenes::Drama::ScriptEngine;
using Kind = platform::Log::Kind;

// Any script on the whole stage, with all that the server offers for it.
class ScriptTest : public WholeGame {
 protected:
  // The first scene is named before Boot is created, so that the game comes up in the browser. The
  // log is subscribed to last, so nothing logged while booting counts as a complaint.
  ScriptTest() {
    platform::Folders::setData(files());
    Vexa::Context::firstScene = "DramaTest";
    platform::Templates::create("Boot");
    waitsFor("list of stories", [] { return browser() != nullptr; });
    browser()->node().setActive(false);  // it would cover the stage
    log_ = platform::Log::subscribe([this](auto& line) {
      if (line.kind != Kind::Info) complaints.push_back(line.message);
    });
  }
  // The subscriber holds this and writes to complaints, so it has to go before the members are
  // destroyed.
  ~ScriptTest() override { platform::Log::unsubscribe(log_); }

  // Null while the scene's node or its component isn't there, which is what the constructor waits
  // on. It is looked up afresh at each call, so nobody keeps an old one.
  static platform::Ref<Vexa::DebugAdvViewer> browser() {
    auto list = platform::Node::any("DramaTest");
    return list ? list->component<Vexa::DebugAdvViewer>() : nullptr;
  }

  // The texts that a reader gets who taps on, and takes the first answer.
  std::vector<std::string> read(const std::string& script) {
    // The response is static: each reading begins with an empty one, not with what an earlier
    // story left there.
    Vexa::Scenes::Training::Event::HandOver::eventEndResponse =
        std::make_shared<::HttpRequest::Adv::ChapterEventEndResponse>();
    auto player = QRVFW::uGUI::Manager::Create<ScriptController>("Prefabs/Scenes/Drama/DramaScene");
    bool isOver = false;
    // The callback writes to a local variable by reference, which is why the stage is removed
    // before this function returns.
    player->SetSceneEndCallback(platform::Callback<>::always([&] { isOver = true; }));
    player->AwakeStoryScene();
    player->SetLoadAsset(script);
    auto engine = player->component<ScriptEngine>();
    std::vector<std::string> texts;
    // The condition does the driving: each time it is asked it copies the log, takes a picture if
    // wanted, and taps whatever leads on.
    waitsFor("end of the story", [&] {
      // Once the end is told the engine isn't read again; the texts stay as they were copied at
      // the last look before it.
      if (isOver) return true;
      if (engine->IsStarted()) {
        // The engine's log holds all lines so far, so the copy is made anew each time; adding to
        // it would repeat the earlier ones.
        texts.clear();
        for (auto& record : engine->textLogDataList) texts.push_back(record.text);
      }
      const char* next = engine->IsChoiceEnable() ? answer : "txt_tap";
      // The 20 frames let the line settle before its picture. Adding 1000 and dropping the first
      // digit pads the number: scene 7 gives 1007 and so "007". From scene 1000 on the names would
      // repeat.
      if (!pictures.empty() && Driver::tappable(next)) {
        frames(20);
        shot(pictures + std::to_string(1000 + engine->SceneNum()).substr(1));
      }
      // Asked again, because the frames spent on a picture may have changed what can be tapped.
      if (Driver::tappable(next)) taps({next});
      return false;
    });
    player->node().remove();
    return texts;
  }

  // In the order they were logged. Tests compare the whole list, so one message too many or in
  // another place fails them.
  std::vector<std::string> complaints;
  // The path of the button that read() taps while a choice is open; a test may set another before
  // it calls read().
  const char* answer = "cell_select_talk1/root_cell_btn/btn";
  // While it is empty, read() takes no pictures and doesn't wait for them.
  std::string pictures;  // leaves one of each line, under this name

 private:
  int log_ = 0;
};

// Lines that must be missing are checked along with those that must be there, so a branch that is
// played wrongly shows up on either side.
TEST_F(ScriptTest, EveryCommandPlays) {
  auto texts = read(*platform::Files::read(platform::Folders::content() / "scripts/every_command.txt"));
  // Compares whole texts: a longer line that merely contains the words doesn't count.
  auto isSaid = [&](const char* text) { return std::ranges::find(texts, text) != texts.end(); };
  EXPECT_TRUE(isSaid("左は、海でした。"));
  EXPECT_FALSE(isSaid("右は、倉庫でした。"));
  EXPECT_FALSE(isSaid("ここは、だれも通りません。"));
  EXPECT_TRUE(isSaid("天気は、だれも知りません。"));
  EXPECT_TRUE(isSaid("道具は、ぜんぶ動いた。"));
  // What only a day of a chapter has.
  EXPECT_EQ(complaints, (std::vector<std::string>{"Script Error:[swich] unknown param weather",
                                                  "サーバーからレッスンデータが取得できていません。",
                                                  "サーバーからミニゲーム情報を取得していません。"}));
}

TEST_F(ScriptTest, AStoryOfTheAlbumEndsOnlyWhenTheReaderSaysYes) {
  auto player = QRVFW::uGUI::Manager::Create<ScriptController>("Prefabs/Scenes/Drama/DramaScene");
  bool isOver = false;
  player->isStoryMode = true;
  player->EnableMenuBtn(true);
  player->SetSceneEndCallback(platform::Callback<>::always([&] { isOver = true; }));
  player->AwakeStoryScene();
  // Nobody taps the text in this test, so the second line isn't reached and an end can only come
  // from the menu.
  player->SetLoadAsset("text\tPLAYER\t\tはじまり\n\ntext\tPLAYER\t\tおわり\n");
  waitsFor("first line", [&] { return player->component<ScriptEngine>()->IsTextActive(); });
  frames(20);
  ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:いいえ"}));
  frames(60);
  EXPECT_FALSE(isOver);
  // The menu is still open after the refusal, so this round begins with its entry and not with
  // btn_menu.
  ASSERT_TRUE(taps({"text:ドラマ終了", "text:はい"}));
  frames(60);
  EXPECT_TRUE(isOver);
  player->node().remove();
}

// Screens and stories hand the music on: it changes when the stage stands, and nobody waits in silence.
TEST_F(ScriptTest, MusicGoesOnUntilTheNextOneComes) {
  using Music = QRVFW::CRI::Sound::BGM::Player;
  using Sound = Vexa::Util::Sound::Player;
  // An empty heard means that no music may play once the line stands.
  struct Case {
    const char *script, *heard;
  };
  // The first script starts a piece of its own, which replaces the old one. The second names none,
  // so the old one has to stop.
  for (auto [script, heard] : {Case{"bgm\tplay\tbgm_01_0008\t1\ntext\tPLAYER\t\t朝\n", "bgm_01_0008"},
                               Case{"text\tPLAYER\t\t三十九。\n", ""}}) {
    Sound::PlayBGM("bgm_01_0007");
    auto player = QRVFW::uGUI::Manager::Create<ScriptController>("Prefabs/Scenes/Drama/DramaScene");
    bool isOver = false;
    player->isStoryMode = true;
    player->SetSceneEndCallback(platform::Callback<>::always([&] { isOver = true; }));
    player->AwakeStoryScene();
    // The stage is awake but has no script yet, so the piece from before must still be playing.
    EXPECT_TRUE(Sound::nowPlaying("bgm_01_0007"));
    player->SetLoadAsset(script);
    ASSERT_TRUE(waitsFor("the line", [&] { return player->component<ScriptEngine>()->IsTextActive(); }));
    frames(60);
    EXPECT_EQ(Sound::nowPlayBGM, heard);
    // The first character of heard is 0 for the empty string, so Playing() has to be false just in
    // that case.
    EXPECT_EQ(Music::Playing(), *heard != 0);
    ASSERT_TRUE(waitsFor("the end", [&] {
      if (!isOver && Driver::tappable("txt_tap")) taps({"txt_tap"});
      return isOver;
    }));
    player->node().remove();
    // The stage is gone by now: a piece it started must outlast it, and silence must stay silence.
    frames(2);
    EXPECT_EQ(Music::Playing(), *heard != 0);
    if (!*heard) continue;
    // The piece has run for longer than the 60 frames above. Begun anew, it would have only some
    // 30 frames behind it and fall short of this position.
    double before = Music::GetPosition();
    Sound::PlayBGM(heard);
    frames(30);
    EXPECT_GT(Music::GetPosition(), before);  // the same piece doesn't begin again
  }
}

// Each fault is followed by a good line that says the fault's first letter, so "bg" is followed by
// "b". With 23 faults, a first and a last line, 25 texts must come out: a fault that swallows its
// neighbour, or shows a line itself, changes the count.
TEST_F(ScriptTest, AFaultCostsItsLineOnly) {
  const char* kFaults[] = {"bg\tnowhere",
                           "chara\tZ9_p1_c1\tL\t1",
                           "chara",
                           "face\tA1_p1_c1\tglad",
                           "emotion\tstart\tA1_p1_c1\tfly_body",
                           "camera\there",
                           "dof\tx\ty\tz",
                           "effect\tstart\tnothing",
                           "move\tnobody\tL\t1",
                           "fadein\tsoon\tslowly",
                           "wave\ttext\tlike_this",
                           "wave\tbg\tlike_this",
                           "image\ton",
                           "frame\ton\tnone",
                           "movie",
                           "voice\tnone\tnone\tA1",
                           "se\tplay\tnone\tnone",
                           "bgm\tpause",
                           "choicetext",
                           "switch\tweather\tnowhere\t\tx",
                           "jump\tnowhere",
                           "fly\taway",
                           "text"};
  // The figure that face and emotion name below is put on the stage beforehand, so those commands
  // don't fail merely for want of it.
  std::string script = "chara\tA1_p1_c1\tC\t1\ntext\tPLAYER\t\tはじまり\n\n";
  for (auto* fault : kFaults) script += std::string(fault) + "\ntext\tPLAYER\t\t" + fault[0] + "\n\n";
  script += "text\tPLAYER\t\tおわり\n";
  auto texts = read(script);
  EXPECT_EQ(texts.size(), std::size(kFaults) + 2);
  EXPECT_EQ(texts.back(), "おわり");
}

// From the list of all stories, and with the panels in the debug menu.
TEST_F(ScriptTest, DevelopersPlayAnyStoryAndTrySingleCommands) {
  using QRVFW::DebugMenu::Manager;
  // The constructor has hidden the browser, which this test needs to see and use.
  browser()->node().setActive(true);
  // Optional, so that it can be put away for real taps and pictures and set up again later.
  std::optional<QRVFW::Common::ScriptedGui> gui(std::in_place);
  // Waits until the text is there, so each press depends on the one before having worked. A failed
  // ASSERT leaves only this lambda, and the test goes on.
  auto press = [&](const char* text) {
    ASSERT_TRUE(waitsFor(text, [&] { return gui->find(text) != nullptr; }));
    gui->pressed = text;
    frames(2);
  };
  press("Play");  // nothing is chosen yet
  gui.reset();
  frames(2);
  platform::InputFeed::tap({150, 622});  // the second type
  frames(5);
  shot("stories");
  // The shape of 1334 by 750 at a width of 800 gives a height of 449.8, cut to 449. On the stage
  // below, the full size is back.
  EXPECT_EQ(platform::Window::drawnSize(), platform::Vec2(800, 449));
  gui.emplace();
  frames(1);
  EXPECT_TRUE(gui->find("チャプター/100100/01 灯台に着いた日")) << gui->shown;
  press("テスト");
  press("Play");
  ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:はい"}));

  press("EffectMode");
  ASSERT_TRUE(waitsFor("menu", [] { return Manager::Show(); }));
  for (const char* text : {"Effect MENU", "BG", "Set", "Back", "Chara", "C", "Back", "Effect", "Add", "Top",
                           "Effect MENU", "テキストボックス表示"})
    press(text);
  gui.reset();
  frames(2);
  shot("effects_menu");
  Manager::Show(false);
  // Whoever is quicker than the downloads loses no command.
  auto engine = platform::Node::any("DramaScene")->component<ScriptEngine>();
  // Both commands are given without a frame in between, so the second arrives before the first can
  // have finished.
  for (const char* effect : {"eff_petals", "eff_snow"})
    engine->SetSceneScriptDebug(std::vector<std::string>{"effect", "start", effect});
  // The loop above doesn't ask for eff_confetti; that one comes from Effect and Add in the menu.
  for (const char* effect : {"eff_confetti", "eff_petals", "eff_snow"})
    waitsFor(effect, [&] { return platform::Node::any(effect) != nullptr; });
  frames(60);
  shot("effects_stage");
  EXPECT_EQ(platform::Window::drawnSize(), platform::Vec2(1334, 750));
  ASSERT_TRUE(taps({"btn_menu", "text:ドラマ終了", "text:はい"}));
  ASSERT_TRUE(waitsFor("list", [] { return browser()->isActive(); }));
  // The stage's panel has to leave the debug menu together with the stage.
  EXPECT_FALSE(Manager::RootPanel()->findPanel("Effect MENU"));
  EXPECT_EQ(complaints, std::vector<std::string>());
  platform::InputFeed::escape(true);
  platform::InputFeed::escape(false);
  EXPECT_TRUE(comes("Title"));  // where a game begins
}

// The first story has all that it names. STORY=100201/2 reads that one and leaves a picture of each line in
// build/pictures, ANSWER=2 with the second answers: whoever changes a story looks at it.
TEST_F(ScriptTest, AStoryHasWhatItNames) {
  std::string name = "100100/1";
  if (const char* other = std::getenv("STORY")) {
    name = other;
    pictures = "story_" + name + "_";
    // A slash would make a folder of the name: 100201/2 becomes "story_100201_2_", and scene 7
    // adds "007".
    std::ranges::replace(pictures, '/', '_');
  }
  // Only whether ANSWER is set counts; its value isn't read.
  if (std::getenv("ANSWER")) answer = "cell_select_talk2/root_cell_btn/btn";
  // Those of photos get their titles and pictures from the server.
  int photo = 0, episode = 0;
  // Both numbers must be read: "photo/12_3" gives 12 and 3, while "100100/1" already fails at its
  // first letter and is looked up as a file.
  bool isPhoto = std::sscanf(name.c_str(), "photo/%d_%d", &photo, &episode) == 2;
  auto texts =
      read(isPhoto ? server::readScript(QRVFW::Server::GameDef::SCRIPT_TYPE_CARDID, photo, episode)
                   : *platform::Files::read(platform::Folders::content() / "scripts" / (name + ".txt")));
  EXPECT_FALSE(texts.empty());
  // What only a day of a chapter has.
  std::erase_if(complaints, [](auto& told) {
    // Compared by their beginnings, since the name of the parameter and the kind of data differ
    // from story to story. The spelling has to be that of the log.
    return told.starts_with("Script Error:[swich] unknown param") || told.starts_with("サーバーから");
  });
  EXPECT_EQ(complaints, std::vector<std::string>());
}

}  // namespace

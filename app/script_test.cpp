#include "app/testing/whole_game.h"
#include "framework/ui/manager.h"
#include "game/api/play/event_end.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/training/common/handover.h"
#include "platform/files/files.h"

namespace {

using Vexa::Scenes::Drama::ScriptController;
using Vexa::Scenes::Drama::ScriptEngine;
using Kind = platform::Log::Kind;

// Any script on the whole stage, with all that the server offers for it.
class ScriptTest : public WholeGame {
 protected:
  ScriptTest() {
    platform::Folders::setData(files());
    Vexa::Context::firstScene = "DramaTest";
    platform::Templates::create("Boot");
    waitsFor("list of scripts", [] { return Driver::tappable("text:every_command").has_value(); });
    log_ = platform::Log::subscribe([this](auto& line) {
      if (line.kind != Kind::Info) complaints.push_back(line.message);
    });
  }
  ~ScriptTest() override { platform::Log::unsubscribe(log_); }

  // The texts that a reader gets who taps on, and takes the first answer.
  std::vector<std::string> read(const std::string& script) {
    Vexa::Scenes::Training::Event::HandOver::eventEndResponse =
        std::make_shared<::HttpRequest::Adv::ChapterEventEndResponse>();
    auto player = QRVFW::uGUI::Manager::Create<ScriptController>("Prefabs/Scenes/Drama/DramaScene");
    bool isOver = false;
    player->SetSceneEndCallback(platform::Callback<>::always([&] { isOver = true; }));
    player->AwakeStoryScene();
    player->SetLoadAsset(script);
    auto engine = player->component<ScriptEngine>();
    std::vector<std::string> texts;
    waitsFor("end of the story", [&] {
      if (isOver) return true;
      if (engine->IsStarted()) {
        texts.clear();
        for (auto& record : engine->textLogDataList) texts.push_back(record.text);
      }
      const char* next = engine->IsChoiceEnable() ? "cell_select_talk1/root_cell_btn/btn" : "txt_tap";
      if (Driver::tappable(next)) taps({next});
      return false;
    });
    player->node().remove();
    return texts;
  }

  std::vector<std::string> complaints;

 private:
  int log_ = 0;
};

TEST_F(ScriptTest, EveryCommandPlays) {
  auto texts = read(*platform::Files::read(platform::Folders::content() / "scripts/every_command.txt"));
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
  std::string script = "chara\tA1_p1_c1\tC\t1\ntext\tPLAYER\t\tはじまり\n\n";
  for (auto* fault : kFaults) script += std::string(fault) + "\ntext\tPLAYER\t\t" + fault[0] + "\n\n";
  script += "text\tPLAYER\t\tおわり\n";
  auto texts = read(script);
  EXPECT_EQ(texts.size(), std::size(kFaults) + 2);
  EXPECT_EQ(texts.back(), "おわり");
}

}  // namespace

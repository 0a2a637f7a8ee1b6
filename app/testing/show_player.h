#pragma once

#include "app/testing/whole_game.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/live_main.h"

// A finger that plays a live show; `Game` is the test's own world.
template <class Game>
class ShowPlayer : public Game {
 protected:
  static platform::Ref<Vexa::Scenes::MiniGame::MG00::MG00Main> show() {
    return Vexa::Scenes::MiniGame::MG00::MG00Main::sMG00GameMain;
  }
  static bool nextTurn() {
    return Game::waitsFor("a turn", [] { return show()->mMG00Action->IsStart; });
  }
  // Looks after the one of those who ask that has the least passion: with what she asks for, or something
  // else.
  static void help(bool well) {
    int wish = 0, chosen = -1;
    auto& idols = *show()->mMGCharaManager;
    for (int i = 0; i < idols.Count(); ++i)
      if (idols[i]->mProposingData->mIsActiv &&
          (chosen < 0 || idols[i]->mPassion() < idols[chosen]->mPassion()))
        chosen = i, wish = static_cast<int>(idols[i]->mEmotionStatus);
    constexpr platform::Vec2 kMiddle(667, 375);
    platform::InputFeed::tap(platform::Vec2(show()->CharaIconManager->Item(chosen)->node().position()) +
                             kMiddle);
    Game::frames(18);
    constexpr const char* kItems[] = {"items/light", "items/balloons", "items/sticks"};
    ASSERT_TRUE(Game::taps({kItems[well ? wish : (wish + 1) % 3]}));
  }
  // Taps each star when it is so far on its way.
  static void tapStars(float when) {
    auto& notes = *show()
                       ->mMGAppealChance->node()
                       .find("notes")
                       ->template component<Vexa::Scenes::MiniGame::MG00::NotesManager>();
    for (int i = 0; i < 1200 && !show()->mMGAppealChance->IsEnd(); ++i) {
      if (!notes.flying().empty() && notes.flying().front() && notes.flying().front()->mCount >= when)
        platform::InputFeed::tap({667, 212});
      Game::frames(1);
      if (i % 150 == 120) Game::shot("live_stars_" + std::to_string(i / 150));
    }
  }
  // What the play that has just ended brought, as a factor of what its idols would have reached without any
  // help.
  static double gain() {
    auto& play = Vexa::MGContext::data();
    double won = play.resultScoreData.spAppealScore, plain = 0;
    for (int score : play.resultScoreData.charScore) won += score;
    for (auto& part : play.LiveDeepResultData.supportActionList)
      for (std::size_t i = 0; i < part.getScoreList.size(); ++i)
        plain += part.getScoreList[i] + part.subParamScoreList[i];
    return won / plain;
  }
};

/*
 * Sets up a complete live game for tests, from master data to the built screen. The constructor
 * fills the shared game context first, then creates the main screen and takes it by hand through
 * its loading steps, so a test starts with a game that is ready.
 */
#pragma once

#include "framework/ui/testing/screen_test.h"
#include "game/api/records/player_master.h"
#include "game/data/testing/master_data.h"
#include "game/minigame/common/mg_context.h"
#include "game/minigame/live/live_main.h"

namespace Vexa::Scenes::MiniGame::MG00 {

// A live show of five idols whose song doesn't run by itself. Nothing waits, as in a sped-up game.
class LiveTest : public QRVFW::uGUI::ScreenTest {
 protected:
  LiveTest() {
    // Must come first, since the song with id 7 is read from it below.
    addMasterData(R"({
      "Minigame":[{"id":7,"type":1,"program_id":1,"timeline":"MG00_01","passion_max":500,"chara_max":5,"plus_param":6,"diff":1,
        "border_c":1000,"border_b":2000,"border_a":3000,"border_s":4000,"timing_sec_list":[0,1,50,60,70,80,90,100],
        "program_param_list":[1,2,5,2,5],"passion_up_rate_list":[0.3,0.2,0.12,0],"passion_up_value_list":[5,3,2,0],
        "apchan_up_value_list":[0.064,0.048,0.032,0.016],"cast_param1":1,"cast_param2":5,"cast_param3":5,"cast_param4":2,"cast_param5":5}],
      "MinigameType":[{"type":1,"para":[false,true,true,false,false,true,false]}]})");
    auto& play = MGContext::data();
    play.SetAdvFlg(false, {}, false);
    play.SetGameId(7);
    // The context is reached without the fixture, so items from an earlier test could still be in
    // it.
    play.UseItemList.clear();
    auto song = Context::data().basedata()->GetMinigameBase(7);
    play.SetLiveTimingData(song->program_param_list, song->timing_sec_list);
    std::vector<MGUseCharaData> unit;
    // Ids 1 to 5 with equal scores, so differences between idols come from what a test changes.
    for (int id = 1; id <= 5; ++id)
      unit.push_back({.charId = id, .mainUpScore = {420, 300, 510}, .subUpScore = 160});
    play.SetMGUseCharDataList(unit);

    game = QRVFW::uGUI::Manager::Create<MG00Main>("Prefabs/Scenes/MiniGame/MG00/UI/GameMain");
    // The steps are called directly and in this order; the three frames follow once the controls
    // are set.
    game->mMode = Mode::DataInit;
    game->InitCommonGameData();
    game->DownLoadData();
    game->DataLoad();
    game->SetControls();
    frames(3);
    for (auto& icon : game->CharaIconManager->mMGCharaIconList) icon->node().setActive(true);
    game->IsSpeedUp = true;
  }
  // A reference to the context's own list, so a test can add actions in place.
  static std::vector<LiveSupportActionData>& actions() {
    return MGContext::data().LiveDeepResultData.supportActionList;
  }
  // Only the kind and the value are filled in; all else keeps its defaults.
  static std::shared_ptr<const HttpRequest::Item::SvItemMgmBoostBase> boost(int effect, int value) {
    auto item = std::make_shared<HttpRequest::Item::SvItemMgmBoostBase>();
    item->effect_type = effect;
    item->value = value;
    return item;
  }

  platform::Ref<MG00Main> game;
};

}  // namespace Vexa::Scenes::MiniGame::MG00

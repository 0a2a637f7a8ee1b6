/*
 * Starts a game without any selection screen by making the requests those steps need. OnStartScene
 * asks for an offer, choose fixes its recommended deck, prepare announces the start, and each step
 * begins in the reply to the one before; an empty reply ends the chain there. Then fill puts the
 * play's data into MGContext, and loadIdols loads the models and changes to the scene of that game
 * type.
 */
#include "game/minigame/live/viewer/quick_start.h"

#include "framework/scene/manager.h"
#include "game/chara/sd_load_manager.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/minigame/common/kind.h"
#include "game/minigame/common/mg_context.h"

KNOWN(Vexa::Scenes::LiveTest::Scene)

namespace Vexa::Scenes::LiveTest {

using namespace HttpRequest::Minigame;
using Connection::Http;

void Scene::OnStartScene() {
  // Nobody has logged in yet.
  if (!Context::data().basedata()->hasMinigameBase())
    return QRVFW::Scene::Manager::ChangeSceneNoReturn("Init");
  Http::Request(MinigameDeckSelectRequest::Create(game_, 0), {this, [this](auto& reply, int, auto&) {
                                                                if (reply) choose(reply);
                                                              }});
}

void Scene::choose(const std::shared_ptr<Offer>& offer) {
  HttpRequest::Array<int> none = {0, 0, 0};
  // The first link skill offered is taken, and 0 stands for none. fill makes the same choice, so
  // the deck sent and the local play agree.
  int appeal = offer->link_skill_list.empty() ? 0 : offer->link_skill_list[0]->id;
  Http::Request(MinigameDeckFixedRequest::Create(game_, 1, offer->recommand_deck, none, none, none, none,
                                                 none, appeal, 0),
                {this, [this, offer](auto& reply, int, auto&) {
                   if (reply) prepare(offer);
                 }});
}

void Scene::prepare(const std::shared_ptr<Offer>& offer) {
  Http::Request(MinigamePreStartRequest::Create(game_, HttpRequest::Array<std::int64_t>(), 0),
                {this, [this, offer](auto& reply, int, auto&) {
                   if (!reply) return;
                   // Has to come before loadIdols, which takes the game type and the idols' ids
                   // from MGContext.
                   fill(*offer, *reply);
                   loadIdols();
                 }});
}

void Scene::fill(const Offer& offer, const Beginning& beginning) {
  auto& play = MGContext::data();
  auto game = Context::data().basedata()->GetMinigameBase(game_);
  play.SetAdvFlg(false, {}, false);
  play.SetGameId(game_);
  if (!game->timing_sec_list.empty()) play.SetLiveTimingData(game->program_param_list, game->timing_sec_list);
  auto listed = [](auto& values) { return std::vector<int>(values.begin(), values.end()); };
  play.DramaWaitingData = MGDramaWaitingRandData{.actionCnt = beginning.default_command_value,
                                                 .addAction = listed(beginning.up_value_list),
                                                 .status = listed(beginning.status),
                                                 .supportCommond = listed(beginning.command)};
  play.UseItemList.clear();
  play.SetUseSpAppeal(offer.link_skill_list.empty()
                          ? MiniGameDataManager::LinkSkill()
                          : MiniGameDataManager::LinkSkill(offer.link_skill_list[0]));
  std::vector<MGUseCharaData> unit;
  // The outer loop runs over the deck, so the unit keeps the deck's order whatever the order of
  // chara_info_list. An id without an entry there is left out.
  for (int id : offer.recommand_deck)
    for (auto& info : offer.chara_info_list) {
      if (info->id != id) continue;
      auto& idol = unit.emplace_back();
      idol.charId = id;
      // All parameters but the last count as main ones, and the last is the sub parameter. They
      // are numbered from 1 and the scores from 0: a list of 1, 2, 3, 2 takes scores 0, 1 and 2 as
      // main and score 1 as sub.
      for (std::size_t i = 0; i + 1 < play.UseParamList.size(); ++i)
        idol.mainUpScore.push_back(info->score.at(play.UseParamList[i] - 1));
      idol.subUpScore = info->score.at(play.UseParamList.back() - 1);
      idol.condition = info->condition;
      // The condition serves as an index into the passion list; at() throws if the list is too
      // short for it.
      idol.passion = beginning.passion_list.at(info->condition);
    }
  play.SetMGUseCharDataList(unit);
}

void Scene::loadIdols() {
  auto& play = MGContext::data();
  auto game = Context::data().basedata()->GetMinigameBase(game_);
  const int clothes[] = {game->cast1_model_id, game->cast2_model_id, game->cast3_model_id,
                         game->cast4_model_id, game->cast5_model_id};
  loader_ = platform::Node::create("idols", parentTransform);
  auto loader = loader_->add<Common::SDLoadManager>();
  std::vector<Common::CharaModelData> models;
  for (int id : play.GetCharIdList()) {
    // Taken before the push, so places count from 0. The clothes repeat after five: a sixth idol
    // would wear the first model again.
    std::size_t place = models.size();
    models.push_back({.modelId = clothes[place % std::size(clothes)],
                      .charId = id,
                      .posId = static_cast<int>(place),
                      .parent = loader_});
  }
  loader->GroupLoadData(
      models, {this, [&play, loader] {
                 std::vector<Common::SDCharaCommonData::Idol> idols;
                 for (auto& [place, idol] : loader->CurrentCharDataList) idols.push_back(idol);
                 play.SDCharaData().SetSDCharData(idols);
                 // The scene changes only once the loaded idols have been handed to MGContext.
                 QRVFW::Scene::Manager::ChangeSceneNoReturn(MiniGame::Kind::of(play.GetGameType()).scene);
               }});
}

}  // namespace Vexa::Scenes::LiveTest

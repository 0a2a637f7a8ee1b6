#include "game/minigame/live/viewer/quick_start.h"

#include "framework/scene/manager.h"
#include "game/chara/sd_load_manager.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/minigame/common/mg_context.h"

KNOWN(Vexa::Scenes::LiveTest::Scene)

namespace Vexa::Scenes::LiveTest {

using namespace HttpRequest::Minigame;
using Connection::Http;

void Scene::OnStartScene() {
  if (!Context::data().basedata()->hasMinigameBase()) return platform::Log::error("nobody has logged in");
  Http::Request(MinigameDeckSelectRequest::Create(game_, 0), {this, [this](auto& reply, int, auto&) {
                                                                if (reply) choose(reply);
                                                              }});
}

void Scene::choose(const std::shared_ptr<Offer>& offer) {
  HttpRequest::Array<int> none = {0, 0, 0};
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
                   fill(*offer, reply->passion_list);
                   loadIdols();
                 }});
}

void Scene::fill(const Offer& offer, const HttpRequest::Array<float>& passion) {
  auto& play = MGContext::data();
  auto game = Context::data().basedata()->GetMinigameBase(game_);
  play.SetAdvFlg(false, {}, false);
  play.SetGameId(game_);
  play.SetLiveTimingData(game->program_param_list, game->timing_sec_list);
  play.UseItemList.clear();
  play.SetUseSpAppeal(offer.link_skill_list.empty()
                          ? MiniGameDataManager::LinkSkill()
                          : MiniGameDataManager::LinkSkill(offer.link_skill_list[0]));
  std::vector<MGUseCharaData> unit;
  for (int id : offer.recommand_deck)
    for (auto& info : offer.chara_info_list) {
      if (info->id != id) continue;
      auto& idol = unit.emplace_back();
      idol.charId = id;
      for (std::size_t i = 0; i + 1 < play.UseParamList.size(); ++i)
        idol.mainUpScore.push_back(info->score.at(play.UseParamList[i] - 1));
      idol.subUpScore = info->score.at(play.UseParamList.back() - 1);
      idol.condition = info->condition;
      idol.passion = passion.at(info->condition);
    }
  play.SetMGUseCharDataList(unit);
}

void Scene::loadIdols() {
  constexpr int kStageClothes = 100;
  auto& play = MGContext::data();
  loader_ = platform::Node::create("idols", parentTransform);
  auto loader = loader_->add<Common::SDLoadManager>();
  std::vector<Common::CharaModelData> models;
  for (int id : play.GetCharIdList())
    models.push_back({.modelId = kStageClothes,
                      .charId = id,
                      .posId = static_cast<int>(models.size()),
                      .parent = loader_});
  loader->GroupLoadData(models, {this, [this, loader] {
                                   std::vector<Common::SDCharaCommonData::Idol> idols;
                                   for (auto& [place, idol] : loader->CurrentCharDataList)
                                     idols.push_back(idol);
                                   MGContext::data().SDCharaData().SetSDCharData(idols);
                                   QRVFW::Scene::Manager::ChangeSceneNoReturn("MiniGame.MG00");
                                 }});
}

}  // namespace Vexa::Scenes::LiveTest

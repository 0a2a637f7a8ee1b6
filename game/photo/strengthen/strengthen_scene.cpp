/*
 * Connects the view's events to the states of the screen and sends the request that raises the
 * level. The path runs from the list over the choice of level and the question to the request,
 * then through the effect and two results back to the list. The view holds the chosen photo and
 * level; the scene reads them when it sends, and gives the view the grown photo from the reply.
 */
#include "game/photo/strengthen/strengthen_scene.h"

#include "framework/ui/manager.h"
#include "game/api/player/card.h"
#include "game/data/item_data.h"

KNOWN(Vexa::Scenes::PhotoStrengthen::Scene)

namespace Vexa::Scenes::PhotoStrengthen {

Scene::Scene()
    : GrowthScene({.group = GroupName,
                   .title = "フォト強化",
                   .choose = "強化するフォトを選択",
                   .cost = "フォトレベルを選択",
                   .help = 18,
                   .guide = 11010}) {}

void Scene::Initialize_Init() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/PhotoStrengthen/UI/power_up_ui",
                                                 {.group = GroupName});
  auto leadTo = [this](State state) {
    // `state` is captured by value, since the callback runs long after leadTo has returned.
    return platform::Callback<>{this, [this, state] { mode_.set(state); }};
  };
  view_->onClickBackScene = {this, [this] { goBack(); }};
  view_->onClickStrengthenCard = {this, [this] {
                                    setTitle(true);
                                    mode_.set(State::EnhancedScreen);
                                  }};
  view_->onClickStrengthenBefore = leadTo(State::EnhancedDialog);
  view_->onClickStrengthenOK = {this, [this] { strengthen(); }};
  view_->onTapScreen = leadTo(State::Result);
  view_->onClickResultOK = leadTo(State::ResultSecond);
  view_->onClickResultSkillOK = {this, [this] {
                                   // The bars have been hidden since the effect began and stay so
                                   // through both results.
                                   showBars();
                                   mode_.set(State::PhotoList);
                                 }};
  view_->SetUp();
  showBars();
  showGuide();
  // PhotoList_Init uses view_, so this comes after the view is created and set up.
  mode_.set(State::PhotoList);
}

void Scene::strengthen() {
  using namespace ::HttpRequest::Card;
  // Kept as an id, so that the reply can look up the photo anew.
  int id = view_->SelectCardData()->base_data->id;
  grow<CardMergeExecRequest>({this,
                              [this, id](const CardMergeExecResponse& reply) {
                                ItemData::update(reply.gold);
                                ItemData::update(reply.point);
                                CardData::update(reply.card);
                                // Has to follow CardData::update, or the view would get the photo
                                // as it was before. The old level comes from the reply, as the
                                // record now holds the new one.
                                view_->SetResult(CardData::getByBaseId(id), reply.old_lv);
                                mode_.set(State::EnhancedEffect);
                              }},
                             id, view_->PhotoUpLevel());
}

void Scene::EnhancedEffect_Init() {
  hideBars();
  view_->SetEnhancedEffectView();
}

}  // namespace Vexa::Scenes::PhotoStrengthen

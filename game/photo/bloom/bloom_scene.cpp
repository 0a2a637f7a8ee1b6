/*
 * Runs the screen on which the player lets a photo bloom. Initialize_Init makes the view, hands it
 * the callbacks and then goes to the list. From there the view reports clicks, the scene changes
 * its state, and the _Init method of that state puts up the next panel. Agreeing in the dialog
 * leads to bloom(), whose reply starts the effect, and a tap leads on to the result.
 */
#include "game/photo/bloom/bloom_scene.h"

#include "framework/ui/manager.h"
#include "game/api/player/card.h"
#include "game/data/item_data.h"

KNOWN(Vexa::Scenes::Evolution::Scene)

namespace Vexa::Scenes::Evolution {

Scene::Scene()
    : GrowthScene({.group = GroupName,
                   .title = "フォト開花",
                   .choose = "開花するフォトを選択",
                   .cost = "素材とコインを消費して開花",
                   .help = 19,
                   .guide = 11020}) {}

void Scene::Initialize_Init() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Evolution/UI/ui_evolution",
                                                 {.group = GroupName});
  auto leadTo = [this](State state) {
    return platform::Callback<>{this, [this, state] { mode_.set(state); }};
  };
  view_->onClickBackScene = {this, [this] { goBack(); }};
  view_->onClickEvolutionCard = {this, [this] {
                                   setTitle(true);
                                   mode_.set(State::EvolutionScreen);
                                 }};
  view_->onClickEvolutionBefore = leadTo(State::EvolutionDialog);
  view_->onClickEvolutionOK = {this, [this] { bloom(); }};
  view_->onTapScreen = leadTo(State::Result);
  view_->onClickResultOK = {this, [this] {
                              showBars();
                              mode_.set(State::PhotoList);
                            }};
  view_->SetUp();
  showBars();
  showGuide();
  mode_.set(State::PhotoList);
}

void Scene::bloom() {
  using namespace ::HttpRequest::Card;
  // Kept by value, because the card is looked up afresh once the reply has been stored.
  int id = view_->SelectCardData()->base_data->id;
  grow<CardEvoExecRequest>({this,
                            [this, id](const CardEvoExecResponse& reply) {
                              // Items and card are stored first, so that getByBaseId finds the
                              // photo as it is after blooming. SetResult has to come before the
                              // change of state, since the effect reads the photo and its old step
                              // from the view.
                              ItemData::update(reply.item);
                              CardData::update(reply.card);
                              view_->SetResult(CardData::getByBaseId(id), reply.old_evo);
                              mode_.set(State::EvolutionEffect);
                            }},
                           id);
}

void Scene::EvolutionEffect_Init() {
  hideBars();
  view_->SetEvolutionEffectView();
}

}  // namespace Vexa::Scenes::Evolution

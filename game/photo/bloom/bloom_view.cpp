/*
 * Shows a photo's way through blooming: the list, the cost with the photo before and after, the
 * dialog, the effect and the result. SetEvolutionScreenView works out price, coins and materials
 * and keeps them in members, and SetEnhancedDialogView relies on these to choose its window. The
 * effect and the result draw on what SetResult stored, so it has to be called before them. Clicks
 * go back to the scene through callbacks.
 */
#include "game/photo/bloom/bloom_view.h"

#include "framework/http/define.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/data/item_data.h"
#include "game/photo/bloom/bloom_windows.h"

KNOWN(Vexa::Scenes::Evolution::UI::View)

namespace Vexa::Scenes::Evolution::UI {

using Common::UI::CommonButton::ButtonManager;
using QRVFW::Server::ItemDef;
using Sound = Util::Sound::Player;
using Vexa::Sound::SE;
using Window = EvolutionDialog::UI::View;

namespace {

enum Panel { kList, kBloom, kResult };

}  // namespace

void View::SetUp() {
  showPanel(kList);
  list()->SetCaption("開花フォト選択");
  list()->coversBloomed = true;
  list()->onClickCard = {this, [this](auto& photo) {
                           // Stored before the scene is told, because the cost panel starts from
                           // this card.
                           selectEvolutionCardData = photo;
                           onClickEvolutionCard();
                         }};
  list()->SetUp(CardData::getList());
}

void View::SetPhotoListView() {
  showPanel(kList);
  list()->Refresh();
}

// ---------------------------------------------------------------- what it takes

// Each photo may have a recipe of its own in place of that of its next step.
View::Recipe View::GetRecipeData(const CardData& card) {
  // The recipe of the step is asked first, and the one under the photo's own id only fills in when
  // there is none. In the test's data photo 4 names 70 and 71, but 70 doesn't exist: its first
  // bloom takes recipe 4, its second takes 71.
  auto recipe = card.evo_recipe();
  return recipe ? recipe : Context::data().basedata()->GetRecipeData(card.base_data->id);
}

std::optional<int> View::priceOf(const CardData& card) {
  auto rarity = Context::data().basedata()->GetRarityData(card.base_data->rarity);
  // The step now reached is the index of the next price: evo 1 gives gold_evo2. Outside 0 to 2
  // there is no price, which is not the same as a price of 0.
  if (!rarity || card.data->evo < 0 || card.data->evo > 2) return {};
  return std::array{rarity->gold_evo1, rarity->gold_evo2, rarity->gold_evo3}[card.data->evo];
}

void View::SetEvolutionScreenView() {
  showPanel(kBloom);
  resultEvoCard = nullptr;
  // Looked up again by id, so that the panel shows the stored state of the photo and not that at
  // the time of the click. The reference is to the member itself.
  auto& photo = selectEvolutionCardData = CardData::getByBaseId(selectEvolutionCardData->base_data->id);
  int evo = photo->data->evo;
  name->setText(photo->name_full());
  putPhoto(EvolutionRectMBefor, photo, evo);
  putPhoto(EvolutionRectMAfter, photo, evo + 1);
  // The same values twice, so these rows show no gain; the rows after the bloom compare both
  // steps.
  rowsBefore->Show(photo->getParamByEvo(evo), photo->getParamByEvo(evo));
  rowsAfter->Show(photo->getParamByEvo(evo), photo->getParamByEvo(evo + 1));
  // An earlier visit may have left the prints turned, so flag and animators are reset together.
  showsBack_ = false;
  for (auto& print : {printBefore, printAfter}) print->setTrigger("front");

  auto coins = ItemData::getByItemId(ItemDef::GOLD);
  haveGold = coins ? coins->num() : 0;
  auto price = priceOf(*photo);
  // The 0 only fills the member; a missing price still blocks the button below.
  needEvolutionGold = price.value_or(0);
  costGold->Show(price, haveGold);
  recipeBase = GetRecipeData(*photo);
  showMaterials();

  // Goes through a copy of the children, since removing one changes the list itself.
  for (auto* old : std::vector(ParameterBtnRect->children())) old->remove();
  parameterButton_ = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "パラメータ\n確認",
                                                 ParameterBtnRect, {this, [this] { turnPrints(); }}, true);
  parameterButton_->node().rect()->stretch();

  // Too few coins or materials don't count here. The button stays usable then, and the dialog
  // explains the shortage.
  bool canBloom = price && recipeBase && evo < photo->evo_max;
  if (!canBloom)
    platform::Log::error("photo " + std::to_string(photo->base_data->id) +
                         " has no price or recipe for bloom " + std::to_string(evo + 1));
  putButton(ConfirmBtnEvoRect, "開花",
            {this,
             [this] {
               Sound::PlayOk();
               onClickEvolutionBefore();
             }})
      ->button()
      ->setInteractable(canBloom);
}

void View::showMaterials() {
  for (auto* old : std::vector(RecipeItemRect->children())) old->remove();
  noRecipe->setActive(!recipeBase);
  // Starts as true only with a recipe; a single material that is short turns it to false for good.
  recipeOK = static_cast<bool>(recipeBase);
  if (!recipeBase) return;
  for (auto& need : recipeBase->list) {
    recipeOK = recipeOK && Window::held(need->k) >= need->v;
    Window::addMaterial(RecipeItemRect, *need, true);
  }
  // Beside a notch there is less room than four of them take.
  constexpr float kIcon = 140;
  // Shrinks the row only when it is too wide: at a width of 420, four icons give 420 / 140 / 4 =
  // 0.75, while two would give 1.5 and stay at 1. An empty list divides by zero, and the infinity
  // that results is cut to 1 as well.
  float scale =
      std::min(1.f, RecipeItemRect->rect()->width() / kIcon / static_cast<float>(recipeBase->list.size()));
  RecipeItemRect->setLocalScale({scale, scale, 1});
}

void View::turnPrints() {
  Sound::PlayOk();
  showsBack_ = !showsBack_;
  for (auto& print : {printBefore, printAfter}) print->setTrigger(showsBack_ ? "to_back" : "to_front");
  // The label names the side that the next press will show.
  parameterButton_->SetTwoLineLabel(showsBack_ ? "フォト\n確認" : "パラメータ\n確認");
}

// ---------------------------------------------------------------- blooming

void View::SetEnhancedDialogView() {
  platform::Callback<> back{this, [this] {
                              Sound::PlayCancel();
                              onClickBackScene();
                            }};
  // Coins are checked before materials, so a player who lacks both hears of the coins first. The
  // recipe is used unchecked below: the button leading here can be pressed only when there is one.
  if (haveGold < needEvolutionGold) {
    Window::CreateGoldWindow(needEvolutionGold, haveGold, back);
  } else if (!recipeOK) {
    Window::CreateRecipeWindow(*recipeBase, back);
  } else {
    Window::CreateCheckWindow(selectEvolutionCardData, {this, [this] {
                                                          Sound::PlayCancel();
                                                          // Read when the window has closed; by then the
                                                          // button has left its answer.
                                                          Window::GetBtnResult() ? onClickEvolutionOK()
                                                                                 : onClickBackScene();
                                                        }});
  }
}

void View::SetEvolutionEffectView() {
  constexpr float kLength = 5;
  auto effect =
      playEffect({{0, SE::SE_00_0023}, {2.5f, SE::SE_00_0021}, {4, SE::SE_00_0022}}, kLength, onTapScreen);
  auto place = [&](const char* name) { return effect->find(std::string("anim_root/root_card/") + name); };
  int evo = resultEvoCard->data->evo;
  // The stored card already has its new step, so the picture before the bloom needs the old one
  // from SetResult.
  putPhoto(place("null_card_m_ui"), resultEvoCard, resultOldEvo);
  putPhoto(place("null_evo_card_m_ui"), resultEvoCard, evo);
  auto large = QRVFW::uGUI::Manager::Create<Common::UI::CardImage::View>(
      "Prefabs/UI/Common/card_l_ui", {.root = place("null_evo_card_l_ui"), .layer = QRVFW::uGUI::Layer::UI});
  large->SetCardData(resultEvoCard);
  large->SetEvoPhotoImage(resultEvoCard, evo);
}

void View::SetResultView() {
  showPanel(kResult);
  endEffect();
  putPhoto(EvolutionCardMuiAgter, resultEvoCard, resultEvoCard->data->evo);
  showBanner("開花結果", *resultEvoCard);
  // Show sets the old and new values, which CountUp then runs between.
  NullParamEvoAter->Show(resultEvoCard->getParamByEvo(resultOldEvo),
                         resultEvoCard->getParamByEvo(resultEvoCard->data->evo));
  NullParamEvoAter->CountUp();
  putOK(OKBtnRectEvoAfter, {this, [this] {
                              Sound::PlayOk();
                              onClickResultOK();
                            }});
}

}  // namespace Vexa::Scenes::Evolution::UI

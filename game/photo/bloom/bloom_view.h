#pragma once

#include "game/photo/growth/growth_view.h"
#include "game/ui/items/cost_line.h"

namespace Vexa::Scenes::Evolution::UI {

// A photo's way to its next bloom: the list, the photo before and after with what it takes, and the result.
class View final : public PhotoGrowth::GrowthView {
 public:
  using Card = CardData::Ref;
  using Recipe = platform::Shared<const ::HttpRequest::Util::SvRecipeBase>;
  using Rows = platform::Ref<PhotoGrowth::ParameterRows>;
  using Animator = platform::Ref<platform::Animator>;
  FIELDS_AFTER(GrowthView, name, printBefore, printAfter, EvolutionRectMBefor, EvolutionRectMAfter,
               rowsBefore, rowsAfter, costGold, RecipeItemRect, noRecipe, ParameterBtnRect, ConfirmBtnEvoRect,
               EvolutionCardMuiAgter, NullParamEvoAter, OKBtnRectEvoAfter)

  // ---- set by the scene

  platform::Callback<> onClickBackScene, onClickEvolutionCard, onClickEvolutionBefore, onClickEvolutionOK,
      onTapScreen, onClickResultOK;

  void SetUp();

  // ---- one after the other

  void SetPhotoListView();
  void SetEvolutionScreenView();
  void SetEnhancedDialogView();
  void SetEvolutionEffectView();
  void SetResultView();

  const Card& SelectCardData() const { return selectEvolutionCardData; }
  // What has become of the photo.
  void SetResult(const Card& card, int oldEvo) { resultEvoCard = card, resultOldEvo = oldEvo; }

 private:
  static Recipe GetRecipeData(const CardData& card);
  // In coins; none when the photo's rarity has no such step.
  static std::optional<int> priceOf(const CardData& card);
  void showMaterials();
  void turnPrints();

  platform::Ref<platform::Text> name;
  Animator printBefore, printAfter;  // the photos in front, their parameters on the back
  Node EvolutionRectMBefor, EvolutionRectMAfter;
  Rows rowsBefore, rowsAfter;
  platform::Ref<PhotoGrowth::CostLine> costGold;
  Node RecipeItemRect, noRecipe, ParameterBtnRect, ConfirmBtnEvoRect;
  Node EvolutionCardMuiAgter, OKBtnRectEvoAfter;
  Rows NullParamEvoAter;

  Card selectEvolutionCardData, resultEvoCard;
  int needEvolutionGold = 0, haveGold = 0, resultOldEvo = 0;
  Recipe recipeBase;
  bool recipeOK = false;  // there is enough of each material
  bool showsBack_ = false;
  Button parameterButton_;
};

}  // namespace Vexa::Scenes::Evolution::UI

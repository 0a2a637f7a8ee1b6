/*
 * Ties a scene to the view that it drives. The scene's mode decides when the view is made and when
 * it is filled, while the view owns the lists and the sort order they share.
 */
#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/rewards/items/item_list.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::ItemBox {

namespace UI {

// What the player has, on four pages.
class View final : public platform::Component {
 public:
  FIELDS(sortBtnBase, sortBtnOnStr, sortBtnOffStr, enhanceBtnBase, listContent, chapterPage, minigamePage,
         evoMaterialPage, otherPage)
  void awake() override;
  // From the player's items as they are now.
  void Setup();

 private:
  void OnClickSortButton();
  void showSort();
  static void openStyles();

  platform::Ref<platform::Node> sortBtnBase, enhanceBtnBase;
  std::string sortBtnOnStr, sortBtnOffStr;
  ItemList::Content listContent;
  ItemList::Page chapterPage, minigamePage, evoMaterialPage, otherPage;
  // In the order chapterPage, minigamePage, evoMaterialPage, otherPage, as Setup pairs them by
  // index.
  std::array<ItemList, 4> lists;
  platform::Ref<Common::UI::CommonButton::ButtonView> sortBtnView;
  // Setup puts it back to ByLimit, so the player's choice doesn't outlast a rebuild of the lists.
  int sortIndex = ItemList::ByLimit;
};

}  // namespace UI

// The player's items.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Initialize, ItemList)
  static constexpr const char* GroupName = "ItemBox";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  // Needs the view from Initialize_Init and the items from the reply.
  void ItemList_Init() { view_->Setup(); }

 private:
  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<UI::View> view_;
};

}  // namespace Vexa::Scenes::ItemBox

#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/shop/top/shop_view.h"
#include "game/ui/screen/head_title.h"

namespace Vexa::Scenes::Shop {

// The shop. Its argument is the page that it shows, so that the way back from another screen leads there.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Initialize, ShopInit, ShopMenu, ShopDia, ShopItem)
  ARGUMENTS(State)
  static constexpr const char* GroupName = "Shop";

  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void ShopInit_Init();
  void ShopMenu_Init();
  void ShopDia_Init();
  void ShopItem_Init();

 private:
  void ReceiveArgument(const std::string&, State page) {
    if (page == State::ShopItem) page_ = page;
  }
  void bindMenu();
  Common::UI::HeadTitle::Content titleOf(State page);
  void showTitle(State page);
  // `then` also runs when the server has refused; what it told before is kept.
  void RequestShopList(platform::Callback<> then);
  void openItems();
  void RequestItemBuy(const Entry& entry);
  void onClickBackScene();

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Ref<View> view_;
  State page_ = State::ShopMenu;  // the one that the title bar tells of
  std::shared_ptr<::HttpRequest::ItemShop::ItemShopListResponse> shopList;
};

}  // namespace Vexa::Scenes::Shop

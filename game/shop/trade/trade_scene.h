#pragma once

#include "framework/core/once.h"
#include "framework/scene/page.h"
#include "game/shop/trade/trade_view.h"

namespace Vexa::Scenes::TradeShop {

struct Argument {
  int openShopId = 0;  // 0: the first one. The scene keeps the open one in it, for the way back
};

// The shops that take coins, medals and the like.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(SceneState, None, Initialize, List)
  ARGUMENTS(std::shared_ptr<Argument>)
  static constexpr const char* GroupName = "TradeShop";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Initialize_Init();
  void List_Init();

 private:
  void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    sceneArg = std::move(argument);
  }
  // `then` hears whether the server has answered.
  void RequestShopData(int shopId, platform::Callback<bool> then);
  void RequestShopExec(const Entry& entry);
  void showBought(const Entry& entry, const PrizeData::List& came);
  void showPlayer();

  Once onStartSceneOnce;
  QRVFW::Scene::PageMode<SceneState> mode_{*this};
  platform::Ref<View> view_;
  std::shared_ptr<Argument> sceneArg;
};

}  // namespace Vexa::Scenes::TradeShop

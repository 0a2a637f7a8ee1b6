#pragma once

#include "game/styling/equip/equip_view.h"
#include "game/styling/growth/enhance_view.h"
#include "game/styling/growth/material_view.h"
#include "game/styling/menu_view.h"
#include "game/styling/result/result_view.h"

namespace Vexa::Scenes::Styling::UI {

// The pages of the styling scene, of which one is shown. They know each other only by what `Init` hands them.
class View final : public platform::Component {
 public:
  using Data = ViewData;
  FIELDS(menu, equip, enhance, material, result)

  const std::shared_ptr<Data> data = std::make_shared<Data>();

  void Init(const platform::Callback<>& back, const CallChangeScene& change);
  void Setup(SceneState page);
  void Clear();
  void Cleanup();

 private:
  platform::Ref<Menu::MenuView> menu;
  platform::Ref<Equip::EquipView> equip;
  platform::Ref<Enhance::EnhanceView> enhance;
  platform::Ref<Enhance::MaterialView> material;
  platform::Ref<Enhance::ResultView> result;
};

}  // namespace Vexa::Scenes::Styling::UI

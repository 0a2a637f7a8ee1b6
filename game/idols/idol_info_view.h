#pragma once

#include "game/idols/unit_page.h"
#include "game/ui/idols/colour_assign.h"

namespace Vexa::Scenes::IdolInfo::UI {

// Both pages of the idols' screen, of which one is seen, and the bars around them.
class View final : public platform::Component {
 public:
  FIELDS(unitInfoView, idolInfoView, room)

  UISubView::Data viewData;

  void Init(platform::Callback<SubState> onChangeSubScene, platform::Callback<> onBack);
  // Shows UnitInfo or IdolInfo.
  void Setup(SubState nextState);
  // Hides what is seen.
  void Clear();
  void ClearSelectCharaUnitInfo() { unitInfoView->ClearSelectChara(); }
  const platform::Ref<UISubView>& nowSubView() const { return nowSubView_; }

 private:
  void paintRoom();

  platform::Ref<UnitInfoView> unitInfoView;
  platform::Ref<UISubView> idolInfoView, nowSubView_;
  platform::Ref<ColorAssign> room;  // behind an idol's page, in the colours of her unit
};

}  // namespace Vexa::Scenes::IdolInfo::UI

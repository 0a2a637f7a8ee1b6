#include "game/idols/records.h"

#include "framework/scene/manager.h"
#include "platform/files/preferences.h"

namespace Vexa::Scenes::Achievement {

void OpenUnit(int unit) {
  constexpr int kUnits = 100, kFirstOnes = 3;  // before their numbers; how many the list shows at once
  platform::Preferences::write(kSelectUnit, kUnits + unit);
  platform::Preferences::write(kUnitScroll, unit <= kFirstOnes ? 1.f : 0.f);
  QRVFW::Scene::Manager::ChangeScene("Achievement", std::make_shared<Argument>(Argument{Argument::Unit}));
}

}  // namespace Vexa::Scenes::Achievement

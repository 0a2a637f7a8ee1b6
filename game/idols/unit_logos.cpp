/*
 * Requests a logo for each unit that has one and files it by the unit's index, so the order of
 * arrival doesn't matter.
 */
#include "game/idols/unit_logos.h"

#include "game/common/loader.h"
#include "game/data/context.h"
#include "game/ui/idols/unit_table.h"

namespace Vexa::Scenes::IdolInfo {

void UnitLogos::load(const std::string& group) {
  constexpr int kUnitLogo = 10002;
  auto master = Context::data().basedata();
  auto& units = getGroupList();
  // Units without an icon, or whose picture fails, keep this null.
  list_.assign(units.size(), nullptr);
  for (std::size_t unit = 0; unit < units.size(); ++unit) {
    // The unit's first idol tells which unit_id to look up.
    auto idol = master->GetCharaBase(units[unit].chara_id.at(0));
    auto icon = idol ? master->GetIconBase(kUnitLogo, idol->unit_id) : nullptr;
    if (!icon) continue;
    // Counted before the request, so that even an immediate answer finds it counted.
    ++underWay_;
    auto arrived = [this, unit](const auto& picture) {
      list_[unit] = picture;
      --underWay_;
    };
    Util::Loader::Manager::LoadTexture(icon->file + ".png", group, {}, {this, arrived},
                                       {this, [this] { --underWay_; }});
  }
}

}  // namespace Vexa::Scenes::IdolInfo

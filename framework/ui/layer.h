#pragma once

#include <cstdint>
#include <string_view>

namespace QRVFW::uGUI {

// Where a UI object is drawn: each layer owns a range of sorting orders, and higher layers lie above.
enum class Layer : std::int32_t { None, BG, UI, System, SystemTop, Overlay, OverlayTop, SystemDialog, Debug };

struct LayerRule {
  Layer layer;
  std::int32_t min, max;
  bool overlay;  // drawn by the overlay camera, always
};
constexpr LayerRule kLayerRules[] = {
    {Layer::None, -32768, 32767, false},
    {Layer::BG, -1000, -1, false},
    {Layer::UI, 0, 4999, false},
    {Layer::System, 5000, 9999, false},
    {Layer::SystemTop, 10000, 14999, false},
    {Layer::Overlay, 15000, 19999, true},
    {Layer::OverlayTop, 20000, 21999, true},
    {Layer::SystemDialog, 22000, 26999, true},
    {Layer::Debug, 27000, 29999, true},
};
constexpr const LayerRule& ruleOf(Layer layer) { return kLayerRules[static_cast<int>(layer)]; }

}  // namespace QRVFW::uGUI

#pragma once

#include <string>

#include "platform/core/node.h"

namespace Vexa::Scenes::Figures {

// One of the small 3D idols, put together from its parts, with springs and shadows: "a1", "0000100". None, with a log
// line, when there is no such body.
platform::Ref<platform::Node> makeFigure(const std::string& idol, const std::string& clothes,
                                         const platform::Ref<platform::Node>& parent);

}  // namespace Vexa::Scenes::Figures

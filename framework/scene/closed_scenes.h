#pragma once

#include <functional>
#include <string>

namespace QRVFW::Scene {

// Scenes that can't be opened, whoever names them, by their class. The game decides; none until then.
inline std::function<bool(const std::string& className)> isClosed = [](auto&) { return false; };

// Whether there is a scene with that id, "Home", that can be opened: the server may name any.
bool canOpen(const std::string& id);

}  // namespace QRVFW::Scene

#include "framework/text/initializer.h"

#include <fstream>

#include "framework/text/manager.h"
#include "platform/files/folders.h"

KNOWN(QRVFW::Text::Initializer)

namespace QRVFW::Text {

void Initializer::start() {
  node().remove();
  std::string names;
  for (auto& name : customTag) names += (names.empty() ? "" : "|") + name;
  Manager::Terminate();
  Manager::Initialize(names);
  if (initialText.empty()) return;
  auto path = platform::Folders::content() / "text" / (initialText + ".json");
  std::ifstream file(path, std::ios::binary);
  if (!file) return platform::Log::error("no text file " + path.string());
  Manager::SetJson({std::istreambuf_iterator<char>(file), {}});
}

}  // namespace QRVFW::Text

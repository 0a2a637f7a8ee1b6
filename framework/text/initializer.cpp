/*
 * Sets up the text table from the component's fields as it starts. The tags are joined with bars,
 * as in "a|b", and the texts of the named file, if there is one, become the whole table.
 */
#include "framework/text/initializer.h"

#include "framework/text/manager.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

KNOWN(QRVFW::Text::Initializer)

namespace QRVFW::Text {

void Initializer::start() {
  node().remove();
  std::string names;
  for (auto& name : customTag) names += (names.empty() ? "" : "|") + name;
  // Initialize returns at once while the table counts as set up, so without this the old texts and
  // tags would stay.
  Manager::Terminate();
  Manager::Initialize(names);
  if (initialText.empty()) return;
  auto path = platform::Folders::content() / "text" / (initialText + ".json");
  auto json = platform::Files::read(path);
  if (!json) return platform::Log::error("no text file " + path.string());
  Manager::SetJson(std::move(*json));
}

}  // namespace QRVFW::Text

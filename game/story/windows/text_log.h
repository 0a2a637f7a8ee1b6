#pragma once

#include <vector>

#include "game/story/windows/text_log_data.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::Drama::UI::TextLog {

class TextLogContentBase;

// What was said, to read and to hear again. In a story it gets the engine's records; from the calendar it
// shows a block of an earlier day.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, scrollRect, emptyText)
  static platform::Ref<View> Create(platform::Callback<> closed = {});

  // Adds what has come since the last call.
  void SetLogData(const std::vector<TextLogData>& records);
  // Asks the server how the block was read.
  void CreateHistoryLogData(int blockId);

  void start() override;

 private:
  platform::Routine scrollToNewest();

  platform::Ref<platform::ScrollView> scrollRect;
  platform::Ref<platform::Node> emptyText;  // stands in for the lines while there are none
  std::size_t shown_ = 0;                   // records
};

}  // namespace Vexa::Scenes::Drama::UI::TextLog

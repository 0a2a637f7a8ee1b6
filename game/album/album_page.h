#pragma once

#include "game/api/play/story.h"
#include "platform/core/callback.h"
#include "platform/core/component.h"

namespace Vexa::Scenes::EpisodeChapter {

inline constexpr const char* GroupName = "EpisodeChapter";  // of everything that the album makes

namespace UI {

// What stands in the book while one of its tabs is selected. The scene hands it the server's replies and
// binds its actions; a tap notes what was chosen in the page's fields and then runs one of them.
class AlbumPage : public platform::Component {
 public:
  virtual void SetEpisodeView() = 0;        // what the tab begins with
  virtual void SetEpisodeCapterList() = 0;  // what can be read of the chosen one

  platform::Callback<> onClickStartDrama;  // plays what was chosen
};

}  // namespace UI
}  // namespace Vexa::Scenes::EpisodeChapter

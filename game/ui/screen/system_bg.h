#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/node.h"
#include "platform/ui/canvas.h"

namespace Vexa::Common::UI::SystemBG {

// What most menu screens stand on: a backdrop with moving decorations, and on it the background that the
// screen names.
class View final : public platform::Component {
 public:
  FIELDS(render_bg, option_object)

  // `file` may be empty.
  static platform::Ref<View> Create(const std::string& group, const std::string& file = {});
  static platform::Ref<View> CreateSimple(const std::string& group) { return Create(group); }
  static platform::Ref<View> CreateRanking(const std::string& group);

  // A background of the server's assets. `failed`: there is none of that name, and the old one stays.
  void SetBgFile(const std::string& file, platform::Callback<> shown = {}, platform::Callback<> failed = {});
  // The one that the server chose for the home screen.
  void SetHomeBgFile(platform::Callback<> shown = {});
  void EnableAnimationObject(bool enable);
  // Fades the background.
  platform::Ref<platform::CanvasGroup> getImage() const {
    return render_bg->component<platform::CanvasGroup>();
  }

 private:
  static platform::Ref<View> make(const char* path, const std::string& group);
  platform::Ref<platform::Node> render_bg;  // holds the background
  std::vector<platform::Ref<platform::Node>> option_object;
};

struct Hooks {
  // What the last reply for the home screen named; empty when there is none.
  std::function<std::string()> homeBackground = [] { return std::string(); };
};
Hooks& hooks();

}  // namespace Vexa::Common::UI::SystemBG

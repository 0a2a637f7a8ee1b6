#pragma once

#include <functional>

#include "framework/text/manager.h"
#include "framework/ui/icon_text.h"

namespace QRVFW::uGUI {

// Puts texts with icons and colours on the screen: "[cus icon=ui_icon_txt_coin01] 300" shows the coin before
// the number, "[cus color=red]今日[cus color=end]" a word in the colour of that name.
class TextManager {
 public:
  struct Color {
    FIELDS(key, value)
    std::string key;
    platform::Color value;
  };
  // Called for each picture: when it has been made, and when it has been put in its place.
  struct Hooks {
    std::function<void(TextWithPictures&, platform::Image&, const Icon&)> onCreateImage;
    std::function<void(TextWithPictures&, platform::RawImage&, const std::string& name)> onCreateRawImage;
    std::function<void(TextWithPictures&, platform::Image&)> onUpdateImage;
    std::function<void(TextWithPictures&, platform::RawImage&)> onUpdateRawImage;
  };
  static Hooks& hooks();

  // Does nothing until `Terminate` when it has been called before.
  static void Initialize(std::vector<Icon> icons, std::vector<Color> colors);
  static void Terminate();

  // Shows the text of a key, a given text, or adds one to what is shown.
  static void SetText(const platform::Ref<TextWithPictures>& text, std::string_view key,
                      const Text::Args& args = {});
  static void SetTextRaw(const platform::Ref<TextWithPictures>& text, std::string_view raw);
  static void AddTextRaw(const platform::Ref<TextWithPictures>& text, std::string_view raw);

  static bool ContainsIcon(std::string_view name) { return FindIcon(name); }
  static bool ContainsIcon(const std::shared_ptr<platform::Sprite>& sprite);
  static const Icon* FindIcon(std::string_view name);  // null when none has that name
};

}  // namespace QRVFW::uGUI

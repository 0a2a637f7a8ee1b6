#pragma once

#include "game/ui/buttons/button_action.h"
#include "game/ui/screen/strip.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::HeadTitle {

// What the title bar shows. A button without an action is hidden.
struct Content {
  std::string title, info;
  platform::Callback<> back, help;
  int help_id = 0;   // the help page that opens when `help` is missing; 0 for none
  bool icon = true;  // the back button shows an arrow, else a word
  float width = 0;   // on a screen without a header the bar stands at the upper edge, and is only so wide
};

class View final : public Strip {
 public:
  FIELDS(title_text, info_text, root_anim, root_anim_event, btnActionBack, btn_back_icon, btn_back_txt,
         btnActionHelp, canvas_group, bar)

  void SetData(const Content& content);
  void awake() override;

 private:
  static void setAction(ButtonAction& button, const platform::Callback<>& act);
  void standAtTop(float width);

  platform::Ref<platform::Text> title_text, info_text;
  ButtonAction btnActionBack, btnActionHelp;
  platform::Ref<platform::Node> btn_back_icon, btn_back_txt, bar;
};

// The one title bar, below the header of a screen that the player can go back from:
//
//   Manager::Create({.title = "メインメニュー", .info = "項目を選択", .back = {this, [this] { leave(); }}});
//   Manager::Start();  // and, when the screen is left, Dispose
class Manager : public StripManager<Manager, View> {
 public:
  static constexpr const char* GroupName = "CommonHeadTitle";

  // Replaces the one that is there.
  static void Create(Content content);
  // For another page of the same screen; animated, the bar leaves with the old texts and returns with the
  // new.
  static void Reset(Content content, bool animated);
  // Opens a page of the help; none during the first run and for an id below 1.
  static platform::Callback<> GetHelpAction(int help_id);
};

}  // namespace Vexa::Common::UI::HeadTitle

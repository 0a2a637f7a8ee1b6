#pragma once

#include "game/ui/buttons/button_action.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI {

// A button with a name and up to two more texts. It finds its parts by their names in its template, unless
// that gives them.
class ui_btn final : public platform::Component {
 public:
  FIELDS(btnAction, null_txt_01, null_txt_0201, null_txt_0202)
  ButtonAction btnAction;

  // Replaces the action before it; with none a press does nothing.
  void setAction(platform::Callback<> act);
  void setAction(platform::Callback<> act, const std::string& name, const std::string& text1,
                 const std::string& text2);
  void buttonName(const std::string& name);
  void text01(const std::string& text);
  void text02(const std::string& text);

  void awake() override;

 private:
  platform::Ref<platform::Text> null_txt_01, null_txt_0201, null_txt_0202;
};

// A place for such a button in a screen's template. The button is made when it gets its action.
struct uiBtnBase {
  FIELDS(holder, resource)
  platform::Ref<platform::Node> holder, resource;

  void setAction(platform::Callback<> act);
  void setAction(platform::Callback<> act, const std::string& name, const std::string& text1,
                 const std::string& text2);
  const platform::Ref<ui_btn>& getButton() const { return btn; }

 private:
  void resourceInit();
  platform::Ref<ui_btn> btn;
};

}  // namespace Vexa::Common::UI

#pragma once

#include "game/ui/window/dialog_button.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI {

// A button with a label.
class ButtonCommon final : public platform::Component {
 public:
  enum class Size : std::int32_t { Small, Medium, Large };
  using Color = Dialog::Button::Color;
  FIELDS(btn, txt)
  // They all look the same, whatever the size and colour.
  static platform::Ref<ButtonCommon> Create(Size size, Color color, const std::string& label,
                                            platform::Callback<> pressed,
                                            const platform::Ref<platform::Node>& parent,
                                            const std::string& group = {});
  void Setup(const std::string& label, platform::Callback<> pressed);

 private:
  platform::Ref<platform::Button> btn;
  platform::Ref<platform::Text> txt;
};

namespace Dialog {

// A dialog that stands alone, without the frame that windows share. Its buttons stand in the order of the
// list and make no sound.
class View final : public platform::Component {
 public:
  FIELDS(txtTitle, txtMsg, anim, trsButton1RootArray, trsButton2RootArray, trsButton3RootArray, imgBase,
         sizeS, sizeM, sizeL)
  // `closed` gets the index of the button once the dialog has left.
  static platform::Ref<View> Create(const std::string& title, const std::string& message,
                                    platform::Callback<int> closed, Size size, const Button::List& buttons);
  void Close(int index);

 private:
  using Places = std::vector<platform::Ref<platform::Node>>;
  void Setup(const std::string& title, const std::string& message, platform::Callback<int> closed, Size size,
             const Button::List& buttons);

  platform::Ref<platform::Text> txtTitle, txtMsg;
  platform::Ref<platform::Animator> anim;
  Places trsButton1RootArray, trsButton2RootArray, trsButton3RootArray;  // for one, two and three buttons
  platform::Ref<platform::Image> imgBase;
  float sizeS = 380, sizeM = 600, sizeL = 900;  // its heights
  platform::Callback<int> closed_;
  int buttonClickedIndex = -1;
};

}  // namespace Dialog

}  // namespace Vexa::Common::UI

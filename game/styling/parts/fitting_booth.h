#pragma once

#include "game/styling/parts/filmed_idol.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Styling::UI {

// The booth in which an idol shows what she wears; its curtain hides each change. Template "piece/booth".
//
//   booth->Dress(costumeGroup, idolId, {this, [this] { unlockIcons(); }});
//   booth->idol()->SetAnimTrigger("tap");
class FittingBooth final : public platform::Component {
 public:
  FIELDS(picture, curtain)

  // `loaded` comes when she is there. If another change follows before that, it comes with that one.
  void Dress(int groupId, int charaId, platform::Callback<> loaded = {});
  // Nobody is in it, and the curtain is closed.
  void Clear();
  const platform::Ref<StylingSDCharacterManager>& idol() const { return idol_; }
  const platform::Ref<platform::RawImage>& image() const { return picture; }

  void awake() override;
  void disable() override;
  void destroy() override;

 private:
  platform::Routine change();

  platform::Ref<platform::RawImage> picture;
  platform::Ref<platform::Animator> curtain;
  platform::Ref<StylingSDCharacterManager> idol_;
  platform::Event<> loaded_;
  int group_ = 0, chara_ = 0;  // who comes next
  bool isOpen_ = false, isClosing_ = false;
};

}  // namespace Vexa::Scenes::Styling::UI

#pragma once

#include "game/styling/parts/growth_parts.h"
#include "game/styling/parts/style_icon.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Styling::Enhance {

// What a style has become: the page that follows its growth. Template "result", hidden until `Setup`.
class ResultView final : public platform::Component {
 public:
  struct TargetStyle {
    int charaId = 0, styleId = 0;
  };
  struct Content {
    FIELDS(rootObj, styleIcon, styleIconBase, cutInItem, cutInItemBase, cutInTextKey, resultDescText,
           resultDescTextKey, paramUpItem, paramUpItemBase, exitBtn, exitBtnBase, exitBtnTextKey, costume,
           anim)
    platform::Ref<platform::Node> rootObj, styleIcon, styleIconBase, cutInItem, cutInItemBase;
    std::string cutInTextKey = "衣装強化結果";
    platform::Ref<platform::Text> resultDescText;
    std::string resultDescTextKey = "レベル上限アップ！";
    platform::Ref<platform::Node> paramUpItem, paramUpItemBase, exitBtn, exitBtnBase;
    std::string exitBtnTextKey = "OK";
    platform::Ref<platform::Node> costume;  // tells that the highest level has given one
    platform::Ref<platform::Animator> anim;
  };
  FIELDS(content)

  void Init(CallChangeScene change);
  // Before the request, since the page may follow at once. `back` is where OK leads.
  void SetStyleData(const MaterialData& data, SceneState back);
  void Setup();
  void Clear();
  void Cleanup() { Clear(); }

 private:
  using Style = platform::Shared<const SvCharaStyleBase>;
  static Style GetStyleBase(int styleId);  // at the level that it has now
  void show(const SvCharaStyleBase& style);
  void OnButton();

  Content content;
  std::optional<TargetStyle> targetStyle;
  SceneState moveScene = SceneState::Enhance;
  CutInItem cutInItem;
  CallChangeScene changeScene;
  std::vector<platform::Ref<platform::Node>> made_;  // the style and its parameters
  bool isSetup = false, isLeaving_ = false;
};

}  // namespace Vexa::Scenes::Styling::Enhance

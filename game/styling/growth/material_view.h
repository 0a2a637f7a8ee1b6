#pragma once

#include "game/styling/parts/growth_parts.h"
#include "game/styling/parts/style_icon.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/items/cost_line.h"
#include "platform/animation/animator.h"

namespace Vexa::Scenes::Styling::Enhance {

// What raising a style by one level takes and brings.
class MaterialView final : public platform::Component {
 public:
  struct Content {
    FIELDS(titleTextKey, rootObj, anim, styleIcon, beforeIconBase, afterIconBase, beforeLevelText,
           afterLevelText, equipNameText, enhanceDescText, paramIcons, paramSpriteList, materialIcon,
           materialBase, coins, hint, execBtn, execBtnBase, execBtnStr)
    using Node = platform::Ref<platform::Node>;
    using Text = platform::Ref<platform::Text>;
    TitleTextKey titleTextKey{"スタイリング", "素材確認"};
    Node rootObj;
    platform::Ref<platform::Animator> anim;
    Node styleIcon, beforeIconBase, afterIconBase;
    Text beforeLevelText, afterLevelText, equipNameText, enhanceDescText;
    std::vector<platform::Ref<platform::Image>> paramIcons;  // of the first ones that it raises
    std::vector<std::shared_ptr<platform::Sprite>> paramSpriteList;
    Node materialIcon, materialBase;
    platform::Ref<PhotoGrowth::CostLine> coins;
    Node hint;  // where to get what is missing
    Node execBtn, execBtnBase;
    std::string execBtnStr = "強化";
  };
  FIELDS(content)

  // `setStyleData` tells the result page what rises, and where its button leads.
  void Init(platform::Callback<> back, CallChangeScene change,
            platform::Callback<const MaterialData&, SceneState> setStyleData);
  // Before the page is shown.
  void SetEnhanceData(const MaterialData& data, bool isFromEquip);
  void Setup();
  void Clear();
  void Cleanup() { Clear(); }

  // "歌唱力とトーク力\nのLv上限がUP！"
  static std::string description(const SvCharaStyleBase& style);

 private:
  void show();
  void showIcons(const SvCharaStyleBase& style);
  void removeIcons();
  void OnButton();
  void OnBackButton();
  void refused(int code, const std::string& message);
  void askAgain();
  SceneState opener() const { return fromEquip ? SceneState::Equip : SceneState::Enhance; }

  Content content;
  std::optional<MaterialData> enhanceData;
  bool fromEquip = false, isSetup = false;
  bool isAsking_ = false;  // whether the style rises just now
  platform::Callback<> onBack;
  CallChangeScene changeScene;
  platform::Callback<const MaterialData&, SceneState> onSetStyleData;
  platform::Ref<Common::UI::CommonButton::ButtonView> enhance_;
  std::vector<platform::Ref<platform::Node>> made_;  // both pictures and the materials
};

}  // namespace Vexa::Scenes::Styling::Enhance

#pragma once

#include "game/styling/parts/style_icon.h"
#include "game/ui/window/base_window.h"

// A row of a name and a value.
class EquipInfoParamItem final : public platform::Component {
 public:
  FIELDS(nameText, valueText)
  void Setup(const std::string& name, const std::string& value);
  void awake() override;

 private:
  platform::Ref<platform::Text> nameText, valueText;
  bool isSetup = false;
};

namespace Vexa::Scenes::Styling::UI {

// All about a style: who can use it, its level, and which parameters it lets grow.
//
//   auto window = EquipInfoDialog::Create(*style);
//   window->SetOnEnhanceButton({this, [this] { showMaterials(); }}, idol, badges);  // where it can be raised
//   window->OpenWindow();
class EquipInfoDialog final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  struct CellParam {
    FIELDS(root, icon, value)
    platform::Ref<platform::Node> root;
    platform::Ref<platform::Image> icon;
    platform::Ref<platform::Text> value;
  };
  struct Content {
    FIELDS(itemName, styleIcon, styleIconBase, row, paramBase, effectParam1, effectParam2, effectValueText,
           effectValueTextKey, enhanceBtn, enhanceBtnBase, enhanceBtnTextKey, badgeBase)
    platform::Ref<platform::Text> itemName;
    platform::Ref<platform::Node> styleIcon, styleIconBase, row, paramBase;
    CellParam effectParam1, effectParam2;
    platform::Ref<platform::Text> effectValueText;
    std::string effectValueTextKey;  // with "[a]" for the number
    platform::Ref<platform::Node> enhanceBtn, enhanceBtnBase;
    std::string enhanceBtnTextKey;
    platform::Ref<platform::Node> badgeBase;
  };
  struct ParamData {
    int index = 0, value = 0;  // of the parameter, from 0; how far it can grow more
  };
  FIELDS_AFTER(ContentViewBase, content)
  static constexpr std::size_t STYLE_PARAM_COUNT_MAX = 2;

  // Not open yet.
  static platform::Ref<EquipInfoDialog> Create(const SvCharaStyle& style);
  // Once; the window closes after the action.
  void SetOnEnhanceButton(platform::Callback<> action, int idol, const Badges& badges);
  platform::Ref<platform::Button> button() const { return enhanceButton_; }
  // The first ones that it raises.
  static std::vector<ParamData> GetParmaList(const SvCharaStyleBase& style);
  bool IsOnBedge(int idol, const Badges& badges) const { return hasBadge(badges, idol, styleId_); }

 private:
  void Setup(const SvCharaStyle& style);
  void addRow(const std::string& name, const std::string& value);

  Content content;
  platform::Ref<platform::Button> enhanceButton_;
  int styleId_ = 0;
};

}  // namespace Vexa::Scenes::Styling::UI

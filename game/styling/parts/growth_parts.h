#pragma once

#include "game/styling/parts/styles.h"
#include "game/ui/items/item_icon.h"

// What tells about a style's growth.
namespace Vexa::Scenes::Styling {

// A material: how many are needed, and how many there are.
class MaterialIcon final : public platform::Component {
 public:
  FIELDS(iconTemplate, uiIconBase, stockText, costText, normalColor, shortageColor)

  void Setup(const ::HttpRequest::Chara::SvCharaStyleRecipe& line) {
    Setup(line.item_id, line.item_num, line.user_num);
  }
  void Setup(int itemId, int needed, int owned);
  void Cleanup();

  void awake() override;

 private:
  void makeIcon();
  platform::Ref<platform::Node> iconTemplate, uiIconBase;
  platform::Ref<platform::Text> stockText, costText;
  platform::Color normalColor, shortageColor;  // of how many there are
  platform::Ref<Vexa::Common::UI::Item::InactiveItemIconView> uiIconObj;
};

// A parameter: how far it could grow before, and how far now.
class ParamUpItem final : public platform::Component {
 public:
  FIELDS(iconImage, iconSpriteList, paramNameText, beforeValueText, afterValueText)

  // The style at its new level.
  void SetData(const SvCharaStyleBase& style, int parameter);
  static int GetValue(const SvCharaStyleBase& style, int parameter) { return raise(style, parameter); }
  static int GetBeforeValue(const SvCharaStyleBase& style, int parameter);

  void awake() override { isReady(); }

 private:
  bool isReady();
  platform::Ref<platform::Image> iconImage;
  std::vector<std::shared_ptr<platform::Sprite>> iconSpriteList;
  platform::Ref<platform::Text> paramNameText, beforeValueText, afterValueText;
  bool isPrepared = false, isError = false;
};

// A banner across the screen.
class CutInItem {
 public:
  struct CutInText {
    platform::Ref<platform::Node> object;
    platform::Ref<platform::Text> text;
  };

  platform::Ref<platform::Node> Create(const platform::Ref<platform::Node>& original,
                                       const platform::Ref<platform::Node>& root);
  void SetDataMulti(const std::string& main, const std::string& sub);

 private:
  platform::Ref<platform::Node> instance;
  CutInText multiMain, multiSub, single;
};

}  // namespace Vexa::Scenes::Styling

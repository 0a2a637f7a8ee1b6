/*
 * Declares the menu page, which takes its labels and icons from content and reports the chosen
 * scene through a callback. Init comes first, then Setup and Clear can alternate as the page comes
 * and goes.
 */
#pragma once

#include "game/styling/parts/styles.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa::Scenes::Styling::Menu {

// The first page: three doors to the others.
class MenuView final : public platform::Component {
 public:
  using Icon = std::shared_ptr<platform::Sprite>;
  struct Content {
    FIELDS(titleTextKey, menuRootObj, menuBtnBaseObj, menuBtn, equipTextKey, enhanceTextKey, listTextKey,
           equipIconSpr, enhanceIconSpr, listIconSpr)
    TitleTextKey titleTextKey{"スタイリング", "メニュー選択"};
    // menuBtn is the template; its copies are placed under menuBtnBaseObj.
    platform::Ref<platform::Node> menuRootObj, menuBtnBaseObj, menuBtn;
    std::string equipTextKey = "装備", enhanceTextKey = "スタイル強化", listTextKey = "スタイル/素材一覧";
    Icon equipIconSpr, enhanceIconSpr, listIconSpr;
  };
  FIELDS(content)

  void Init(platform::Callback<> back, CallChangeScene change);
  void Setup();
  void Clear();
  void Cleanup();

 private:
  using Button = platform::Ref<Common::UI::CommonButton::MenuButtonView>;
  void makeButtons();
  Button makeButton(const std::string& label, const Icon& icon, SceneState target);
  void askForNews();

  Content content;
  platform::Callback<> onBack;
  CallChangeScene changeScene;
  // Empty until the first Setup has made the buttons.
  Button enhance_;  // its mark tells that a style can rise
  // Tells that the buttons are made, not that the page is visible: it stays true after Clear.
  bool isSetup = false;
};

}  // namespace Vexa::Scenes::Styling::Menu

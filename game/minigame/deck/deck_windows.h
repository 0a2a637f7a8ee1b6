#pragma once

#include "game/ui/window/base_window.h"
#include "platform/ui/controls/toggle.h"

// The small windows of the deck screen.
namespace Vexa::Scenes::MiniGame::MGDeck {

using Vexa::Common::UI::BaseWindow::ContentViewBase;

namespace CheckDeck {

// Somebody is missing.
class View final : public ContentViewBase {
 public:
  static platform::Ref<View> Create(const std::string& title);
};

}  // namespace CheckDeck

namespace CheckSetSkillDialog {

// These idols could use more skills. The actions close the window.
class View final : public ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, rootIcons)
  static platform::Ref<View> Create(const std::string& title, platform::Callback<> yes,
                                    platform::Callback<> no, platform::Callback<> closed = {});
  void SetUpIconList(const std::vector<int>& idols);

 private:
  platform::Ref<platform::Node> rootIcons;
};

}  // namespace CheckSetSkillDialog

namespace CheckSPDialog {

// What the stamina buys.
class View final : public ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, haveSpBefore, haveSpAfter, dropMagnification, pointMagnification)
  static platform::Ref<View> Create(const std::string& title, platform::Callback<> ok,
                                    platform::Callback<> cancel, platform::Callback<> closed = {});
  void OnSetUpSpBonus(int before, int after, float drop, float point);

 private:
  platform::Ref<platform::Text> haveSpBefore, haveSpAfter, dropMagnification, pointMagnification;
};

}  // namespace CheckSPDialog

namespace RecommendWindow {

// What shall be filled by itself. In a chapter the idols are given.
class View final : public ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, rootBtnAry, allText, attentionText, usualText, forFunText)
  static platform::Ref<View> Create(const std::string& title, bool isAdv, platform::Callback<> idols,
                                    platform::Callback<> skills, platform::Callback<> all,
                                    platform::Callback<> closed = {});

 private:
  void SetUp(bool isAdv, platform::Callback<> idols, platform::Callback<> skills, platform::Callback<> all);
  std::vector<platform::Ref<platform::Node>> rootBtnAry;
  platform::Ref<platform::Node> allText, attentionText;
  platform::Ref<platform::Node> usualText, forFunText;  // one of them is what allText says
};

}  // namespace RecommendWindow

namespace RecommendSet {

// What has been filled.
class View final : public ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, txt)
  static platform::Ref<View> Create(platform::Callback<> closed);
  void SetUp(const std::string& target) { txt->setText(target + "を\nおすすめで編成しました"); }
  void MissingSkillSet() { txt->setText("編成されていないアイドル枠があります。\n"); }

 private:
  platform::Ref<platform::Text> txt;
};

}  // namespace RecommendSet

namespace ParamSort {

// Which parameter the idols' icons show.
class View final : public ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, rootSortBtn, toggleBase)
  static platform::Ref<View> Create(const std::string& title, int paramId,
                                    const std::vector<std::string>& names, platform::Callback<int> decided);
  void SetUpSortBtn(int paramId, const std::vector<std::string>& names);

 private:
  std::vector<platform::Ref<platform::Node>> rootSortBtn;  // by parameter
  platform::Ref<platform::ToggleGroup> toggleBase;
  int currentParamId = 1;
};

}  // namespace ParamSort

}  // namespace Vexa::Scenes::MiniGame::MGDeck

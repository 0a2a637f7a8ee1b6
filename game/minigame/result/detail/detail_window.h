#pragma once

#include "game/ui/window/base_window.h"

// The window "活動詳細": what every part of a play has brought, and to whom.
namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow {

using Sprite = std::shared_ptr<platform::Sprite>;

class InfoPageBase : public platform::Component {
 public:
  FIELDS(bg, allBg)
  virtual void OnOpen([[maybe_unused]] int id, [[maybe_unused]] bool sound) {}
  virtual void OnClose() {}

 protected:
  void showBackground(bool all);
  platform::Ref<platform::Node> bg, allBg;  // behind a single part, and behind the totals
};

class View;

// The column of buttons, one for each page.
class CommonPageMenu final : public platform::Component {
 public:
  FIELDS(cursol, paramIconAry)
  struct ButtonAction {
    bool IsActive = false;
    platform::Ref<platform::Animator> Anim;
    platform::Ref<platform::Button> Btn;
    platform::Ref<platform::Node> BaseObj;
  };
  void OnInitialize(const platform::Ref<View>& window);
  void SetupLive();
  void SetupDrama();
  // A button that is chosen already does nothing.
  void SetButtonAction(int index, platform::Callback<int> act);
  void UnSelectAll(int kept);
  void choose(int index);

  std::vector<ButtonAction> ButtonActList;

 private:
  void setRole(int button, int parameter);
  void setResult(int button, bool isSuccess);

  platform::Ref<View> view;
  platform::Ref<platform::Node> cursol;
  std::vector<platform::Ref<platform::Image>> paramIconAry;  // may be empty
};

// An idol's line on a page.
class ContentsCell final : public platform::Component {
 public:
  FIELDS(charIcon, passionGauge, charNameText, roleIcon, getScoreText, passionBase, passionScoreText,
         skillScoreBase)
  // `passion` below 0 and `skill` below 1 aren't shown.
  void OnSetUp(int idol, float fill, const Sprite& role, int score, int passion, int skill);

 private:
  platform::Ref<platform::RawImage> charIcon;
  platform::Ref<platform::Image> passionGauge, roleIcon;
  platform::Ref<platform::Text> charNameText, getScoreText, passionScoreText;
  platform::Ref<platform::Node> passionBase, skillScoreBase;
};

class View final : public Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, commonPageMenu, pageAry, paramSprite)
  enum class ePageType : std::int32_t { Info_All, Info_A, Info_B, Info_C, None };
  using enum ePageType;

  // By the type of game: 1 live show, 2 drama.
  static platform::Ref<View> Create(const std::string& title, int gameType);
  void ClosePage(ePageType first, ePageType second, ePageType third);
  // By number; none for an unknown one.
  Sprite parameterIcon(int parameter) const;

 private:
  void setUpLive();
  void setUpDrama();
  // A tap on the menu's button leads to that page and closes the others.
  void connect(int button, ePageType page);
  platform::Ref<InfoPageBase> page(ePageType type) const;

  platform::Ref<CommonPageMenu> commonPageMenu;
  std::vector<platform::Ref<InfoPageBase>> pageAry;
  std::vector<Sprite> paramSprite;  // by parameter, from 1
};

// The small figure of an idol, into a place for a picture.
void showIdol(const platform::Ref<platform::RawImage>& image, int idol);

}  // namespace Vexa::Scenes::MiniGame::MGResult::DeepInfoWindow

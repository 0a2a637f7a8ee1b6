#pragma once

#include "game/data/chara_data.h"
#include "game/styling/equip/equip_avatar.h"
#include "game/styling/parts/fitting_booth.h"
#include "game/styling/parts/idol_icon.h"
#include "game/ui/parts/touch_parts.h"

namespace Vexa::Scenes::Styling::Equip {

// One idol with her three styles. She can also try outfits on, which she wears as long as the player looks at
// her here. A window can show this page, too.
class EquipView final : public platform::Component {
 public:
  enum class ViewMode : std::int32_t { Equip, Avatar };
  enum class Type : std::int32_t { Costume, Tresure1, Tresure2 };
  static constexpr int PAGE_IN_ICON_VIEW_COUNT = 8;

  using Node = platform::Ref<platform::Node>;
  struct Slot {
    FIELDS(parent, button, text)
    Node parent;  // of the picture
    platform::Ref<ButtonLongPress> button;
    platform::Ref<platform::Text> text;
  };
  struct Content {
    FIELDS(titleTextKey, rootObj, sdCharaTemplate, sdCharaBaes, charaListBase, leftBtn, leftBtnBase,
           paramCheckBtnTextKey, equipRoot, styleIcon, equipCostume, equipTresure1, equipTresure2, equipAcce1,
           equipAcce2, equipAcce3, levelColor, maxLevelColor, arrowBtn, leftArrow, rightArrow, avatarContent)
    TitleTextKey titleTextKey{"スタイリング", "装備変更"};
    Node rootObj;
    Node sdCharaTemplate, sdCharaBaes;  // the booth and its place
    Node charaListBase, leftBtn, leftBtnBase;
    std::string paramCheckBtnTextKey;
    Node equipRoot;  // all that is there for the styles only
    Node styleIcon;
    Slot equipCostume, equipTresure1, equipTresure2, equipAcce1, equipAcce2, equipAcce3;
    platform::Color levelColor, maxLevelColor;
    Node arrowBtn, leftArrow, rightArrow;
    EquipAvatar::Content avatarContent;
  };
  FIELDS(content, avatarShift)

  // Without a way back there is no title bar, without other pages no style can be raised.
  void Init(platform::Callback<> back, CallChangeScene change,
            platform::Callback<const Enhance::MaterialData&, bool> setEnhanceData);
  void Setup(const std::shared_ptr<UI::ViewData>& data);
  void Clear();
  void Cleanup() { Clear(); }
  void OnBackButton();

 private:
  struct SelectData {
    CharaData::Ref chara;        // none for a player without idols
    int avatarId = kOwnClothes;  // the outfit that is seen

    int charaId() const { return chara ? chara->base_data->id : 0; }
    // Of an idol who isn't there, the first one.
    void SetData(int idol);
  };

  void loadSelection();
  void saveSelection() const;
  void askForStyles();
  void showContent();
  void clearContent();

  void CreateSDCharacter();
  void showIdols();
  void selectIcon();
  void OnCharaIcon(int idol);
  void OnArrow(int step);

  void showStyles();
  void addIcon(const Slot& slot, const ::HttpRequest::Chara::SvEquipInfo* worn);
  platform::Shared<SvCharaStyle> findStyle(const ::HttpRequest::Chara::SvEquipInfo* worn) const;
  void OnStyleButton(Type type);
  void OnGoEnhance();

  void SetViewMode(ViewMode mode);
  void showMode();
  void slide();
  bool isSliding() const;
  void showAvatarStatus();
  bool IsChangeAvatar() const { return selectData.avatarId != equipAvatarId; }
  void OnSetAvatar(int avatarId);
  void OnRequestChangeAvatar();

  Content content;
  float avatarShift = -350;  // of the booth, which makes room for the outfits
  platform::Callback<> onBack;
  CallChangeScene changeScene;
  platform::Callback<const Enhance::MaterialData&, bool> onSetEnhanceData;

  bool isSetup = false;
  ViewMode viewMode = ViewMode::Equip;
  std::shared_ptr<UI::ViewData> equipInfo;
  SelectData selectData;
  int equipAvatarId = kOwnClothes;  // the outfit that she keeps on
  platform::Shared<SvCharaStyle> selectEquipInfo;

  CharaData::List charaList;
  int pageIndex = 0, pageMax = 1;
  platform::Ref<UI::FittingBooth> booth;
  std::vector<platform::Ref<StylingCharacterIcon>> idolIcons;
  std::vector<platform::Ref<StyleIcon>> styleIcons;
  platform::Ref<Common::UI::CommonButton::ButtonView> paramCheckBtn, avatarChgBtn;
  EquipAvatar equipAvatar;
};

}  // namespace Vexa::Scenes::Styling::Equip

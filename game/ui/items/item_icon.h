#pragma once

#include <memory>
#include <optional>
#include <string>

#include "game/data/item_data.h"
#include "game/data/prize_data.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Common::UI::Item {

enum class NumberTagColor : std::int32_t { White, Blue };

// The square picture of an item or a prize, wherever the game shows what the player has or can get. Its marks
// are off until they are asked for; one that the template lacks is left out.
//
//   auto icon = QRVFW::uGUI::Manager::Create<ItemIconView>(ItemIconView::TAPPABLE_PATH, {.root = row});
//   icon->SetPrize(prize, true, false);
//   icon->AddItemDetailed(prize, true);
class ItemIconView : public platform::Component {
 public:
  using Node = platform::Node;
  using Prize = std::shared_ptr<PrizeData>;
  using Label = std::optional<std::string>;
  enum class Size : std::int32_t { S, M };  // S shows the plain picture of a prize's kind where there is one

  FIELDS(size, newTagObjRoot, newTagObj, numberObjRoot, numberObj, iconImage, selectedFrameObj, blackFill,
         duplicationFill, nonEpisodeFill, obtainedTagObj, limitIcon, haveNumObj, bottomHaveNumObj, setCursol,
         btn, iconBaseObj)

  static constexpr const char* FONT_COLOR_RED = "ff2a6b";
  static constexpr const char* ITEMICON_PATH = "Prefabs/UI/Common/ui_itemicon_m_inactive_item";
  static constexpr const char* TAPPABLE_PATH = "Prefabs/UI/Common/ui_itemicon_m_item";
  static constexpr float HOLD_TIME = 0.4f;

  // ---- what it shows; `isViewHaveNum` adds how many, `isViewLimit` the mark of those that expire

  void SetItemData(const ItemData::Ref& data, bool isViewHaveNum, bool isViewLimit);
  void SetItemData(int itemId, bool isViewHaveNum, int num);
  void SetPrize(const Prize& prize, bool isViewHaveNum, bool isViewLimit);
  void SetPrize(const platform::Shared<::HttpRequest::Util::SvPrizeCore>& sv, bool isViewHaveNum);
  int ItemId = 0;           // of the master data; prizes leave both as they are
  std::int64_t UniqId = 0;  // of the player's own stack

  // A picture of that name, hidden until it is there.
  void OnSetLoadAssetTexture(const std::string& name);
  void OnSetIcon(std::shared_ptr<platform::Texture> texture) {
    if (iconImage) iconImage->setTexture(std::move(texture));
  }
  platform::Ref<platform::RawImage> OnGetIcon() const { return iconImage; }
  std::shared_ptr<platform::Texture> IconTex() const { return iconImage ? iconImage->picture() : nullptr; }

  // ---- marks

  void OnSetActiveHaveNum(bool isActive, int num);
  void OnSetHaveNum(int num) { OnSetActiveHaveNum(true, num); }
  // How many there are of how many that are needed; too few can show in red.
  void OnSetActiveBottomHaveNum(bool isActive, int num, int max, bool isShortageRed);
  // One tag serves both; it keeps the word with which it first came.
  void OnSetActiveNewTag(bool isActive);
  void OnSetActiveFeatureTag(bool isActive);
  void OnSetActiveNumberTag(bool isActive, NumberTagColor color, int num);
  void OnSetActiveSelected(bool isActive) { show(selectedFrameObj, isActive); }
  // The dark cover, and with it those that say why.
  void OnSetActiveFill(bool isActive, bool isViewDuplication = false, bool isViewNonEpisode = false);
  bool isActiveFill() const { return blackFill && blackFill->active(); }
  // No text keeps the one before.
  void SetDuplication(bool isActive, const Label& mss = {}) { cover(duplicationFill, isActive, mss); }
  void SetNonEpisode(bool isActive, const Label& mss = {}) { cover(nonEpisodeFill, isActive, mss); }
  void OnSetActiveObtainedTagObj(bool isActive) { show(obtainedTagObj, isActive); }
  void SetLimit(bool isActive) { show(limitIcon, isActive); }
  void OnSeticonBaseObj(bool isActive) { show(iconBaseObj, isActive); }
  // It lies in a slot.
  void SetCursol(bool isActive) { show(setCursol, isActive); }
  bool IsSet() const { return setCursol && setCursol->active(); }

  // ---- touches; each call adds an action

  void OnSetButtonAction(platform::Callback<> act);
  // For an action that wants to know the icon: OnSetButtonAction(this, [this](ItemIconView& icon) {...})
  template <class Owner, class F>
  void OnSetButtonAction(Owner* owner, F act) {
    OnSetButtonAction(platform::Callback<>(owner, [this, act = std::move(act)] { act(*this); }));
  }
  void SetButtonEnabled(bool enabled);
  void AddLongPressBtn(platform::Callback<> act);
  // A long press tells more about the prize; `iconnum` shows how many there, too.
  void AddItemDetailed(const Prize& prize, bool iconnum);
  void AddItemDetailed(const platform::Shared<::HttpRequest::Util::SvPrize>& prize, bool iconnum);

 protected:
  static void show(const platform::Ref<Node>& object, bool isActive) {
    if (object) object->setActive(isActive);
  }

 private:
  static void cover(const platform::Ref<Node>& fill, bool isActive, const Label& text);
  bool makeNewTag();  // whether it was missing

  Size size = Size::M;
  platform::Ref<Node> newTagObjRoot, newTagObj, numberObjRoot, numberObj, selectedFrameObj, blackFill,
      duplicationFill, nonEpisodeFill, obtainedTagObj, limitIcon, haveNumObj, bottomHaveNumObj, setCursol,
      iconBaseObj;
  platform::Ref<platform::RawImage> iconImage;
  platform::Ref<platform::Button> btn;
  platform::Ref<ButtonLongPress> longPressBtn;
};

// For what is only shown, and for places that may still be empty.
class InactiveItemIconView final : public ItemIconView {
 public:
  FIELDS_AFTER(ItemIconView, noSetIconObj)
  void OnSetNoSetIcon(bool isActive) { show(noSetIconObj, isActive); }

 private:
  platform::Ref<Node> noSetIconObj;
};

// A prize with its name and number below.
class ui_icon_item final : public platform::Component {
 public:
  FIELDS(image, text, numText)
  static inline std::string iconName = "Prefabs/UI/Common/ui_icon_item";
  static platform::Ref<ui_icon_item> Create(const std::shared_ptr<PrizeData>& bonusPrizeData,
                                            const platform::Ref<platform::Node>& parent);
  platform::Ref<ui_icon_item> setItemData(const std::shared_ptr<PrizeData>& bonusPrizeData);

 private:
  platform::Ref<platform::RawImage> image;
  platform::Ref<platform::Text> text, numText;
};

}  // namespace Vexa::Common::UI::Item

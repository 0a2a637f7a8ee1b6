#pragma once

#include <array>

#include "game/api/records/player_master.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/items/item_icon.h"
#include "platform/ui/controls/toggle.h"

namespace HttpRequest::Card {
struct SvCardSkillKey;
}

// The rows of the window with what helps through a chapter.

namespace Vexa::Scenes::Drama::Lesson::Top {

// An item, or a photo's skill.
class BonusInfoView final : public platform::Component {
 public:
  FIELDS(ornamentEvent, ornamentPhotoSkill, ornament, ItemRoot, iconView, photoImage, txt_value01,
         txt_value02)
  void paramOff();  // nothing but its texts
  void setItemData(int itemId);
  void setPhoto(const ::HttpRequest::Card::SvCardSkillKey& skill);

 private:
  platform::Ref<platform::Node> ornamentEvent, ornamentPhotoSkill, ornament, ItemRoot;
  platform::Ref<Common::UI::Item::ItemIconView> iconView;
  platform::Ref<platform::RawImage> photoImage;
  platform::Ref<platform::Text> txt_value01, txt_value02;
};

// Chooses whose total is shown.
class BonusChara final : public platform::Component {
 public:
  FIELDS(toggle, chara, iconOther, txt_01)
  // `charaId` 0: what isn't about an idol.
  void setUp(int charaId, int place, platform::Callback<int> act);
  const platform::Ref<platform::Toggle>& getToggle() const { return toggle; }

 private:
  platform::Ref<platform::Toggle> toggle;
  platform::Ref<platform::RawImage> chara;
  platform::Ref<platform::Node> iconOther;
  platform::Ref<platform::Text> txt_01;
  int index = 0;
};

// A name with its percentage.
class BonusTotalParam final : public platform::Component {
 public:
  FIELDS(icon, iconRaw, txt_value01, txt_value11)
  void setParam(int param, int value, Common::UI::SpriteManager& sprites);
  void setParam(const ::HttpRequest::Util::SvKV_IntInt& total);

 private:
  platform::Ref<platform::Image> icon;
  platform::Ref<platform::RawImage> iconRaw;
  platform::Ref<platform::Text> txt_value01, txt_value11;
};

// Two of them side by side.
class TotalParamRoot final : public platform::Component {
 public:
  FIELDS(bonusTotalParam)
  const platform::Ref<BonusTotalParam>& getCell(int id) const { return bonusTotalParam.at(id & 1); }

 private:
  std::vector<platform::Ref<BonusTotalParam>> bonusTotalParam;
};

}  // namespace Vexa::Scenes::Drama::Lesson::Top

#pragma once

#include "game/api/records/chapter.h"
#include "game/common/sound.h"
#include "game/lesson/bonus_cells.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Drama::Lesson::Top {

// What helps through the chapter: its items and photo skills on one page, what they sum up to on the other.
class BonusView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, toggleBonus, toggleTotal, group, RootBonus, RootTotal, bonusInfoRoot,
               bonusInfo, bonusCharaRoot, bonusChara, charaToggleGroup, chara01Root, paramRow, otherRoot,
               otherCell, chara02Root, txt_value_header_01, spriteManager)
  using Boost = platform::Shared<::HttpRequest::Adv::SvAdvBoostInfo>;
  using NodeRef = platform::Ref<platform::Node>;
  static constexpr int OTHER = -1;  // what isn't about an idol

  static platform::Ref<BonusView> Create(platform::Callback<> closed, const Boost& boost,
                                         Vexa::Sound::SE open_se);
  void PressBonus();
  void PressTotal();
  // The total for an idol, by her place in the list, or OTHER.
  void onClickCharacterChange(int id);

  void destroy() override;

 private:
  void Setup();
  void addTab(const platform::Ref<platform::Toggle>& tab, platform::Callback<> show);
  void addIdol(int index);
  void showIdol(const ::HttpRequest::Adv::SvAdvBoostCharaInfo& idol);
  void showOther();

  platform::Ref<platform::Toggle> toggleBonus, toggleTotal;
  platform::Ref<platform::ToggleGroup> group, charaToggleGroup;
  NodeRef RootBonus, RootTotal, bonusInfoRoot, bonusCharaRoot, chara01Root, otherRoot, chara02Root;
  NodeRef bonusInfo, bonusChara, paramRow, otherCell;  // what rows and cells are copied from
  platform::Ref<platform::Text> txt_value_header_01;
  platform::Ref<Common::UI::SpriteManager> spriteManager;

  Boost boost;
  enum class Page { None = -1, Bonus, Total };
  Page toggleID = Page::None;
  bool isBonusCreate = false, isTotalCreate = false;
  int selectedID = 0;
  std::vector<NodeRef> objList;  // the cells of the entry that is shown
  std::vector<platform::Ref<BonusChara>> charaList;
};

}  // namespace Vexa::Scenes::Drama::Lesson::Top

#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/data/card_data.h"
#include "game/ui/items/cost_line.h"
#include "game/ui/window/base_window.h"

// The windows over the screen that strengthens photos. `closed` is called once a window has gone.

namespace Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI {

// What a level costs: too much, or whether the player wants to pay it.
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  using Text = platform::Ref<platform::Text>;
  using Node = platform::Ref<platform::Node>;
  using Cost = platform::Ref<PhotoGrowth::CostLine>;
  FIELDS_AFTER(ContentViewBase, root_gold, root_point, root_gold_point, costGold, LessGoldComment, costPoint,
               LessExpComment, costGoldCK, costPointCK)

  static platform::Ref<View> CreateExpWindow(int need, int have, platform::Callback<> closed);
  static platform::Ref<View> CreateGoldWindow(int need, int have, platform::Callback<> closed);
  static platform::Ref<View> CreateCheckWindow(int needGold, int haveGold, int needPoints, int havePoints,
                                               platform::Callback<> closed);
  // Whether the last of them was closed by agreeing.
  static bool GetBtnResult() { return checkResult; }

 private:
  static platform::Ref<View> make(Node View::* group, platform::Callback<> closed);
  void setAnswer(int button, const char* label, BUTTON_COLOR color, bool answer);

  static inline bool checkResult = false;
  Node root_gold, root_point, root_gold_point;  // one of them is shown
  Cost costGold, costPoint, costGoldCK, costPointCK;
  Text LessGoldComment, LessExpComment;
};

// One skill of a photo.
class CellCardEffectContent final : public platform::Component {
 public:
  using Skill = ::HttpRequest::Card::SvCardSkillBase;
  using Node = platform::Ref<platform::Node>;
  FIELDS(SkillNo, GetLV, SkillDiscription, BaseGray, NewIconRect, highlight)

  static platform::Ref<CellCardEffectContent> Create(const Node& cell, const Node& list);
  // `gray`: not reached yet; `mark`: reached just now.
  void SetPhotoSkillDescription(const Skill& skill, bool gray, int number, bool mark);
  // The same for a skill that is there to stay.
  void SetPhotoSkillDescriptionNew(const Skill& skill, bool gray, int number, bool mark);

 private:
  platform::Ref<platform::Text> SkillNo, GetLV;
  platform::Ref<QRVFW::uGUI::TextHyphenation> SkillDiscription;
  Node BaseGray, NewIconRect, highlight;
  bool badgeNew = false;
};

// All skills of a photo, with those that a level brings.
class SkillView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, SkillSetRect, CellCardEffectItem)
  static platform::Ref<SkillView> Create(const CardData::Ref& card, int level, platform::Callback<> closed);

 private:
  void SetContent(const CardData& card, int level);
  platform::Ref<platform::Node> SkillSetRect, CellCardEffectItem;
};

}  // namespace Vexa::Scenes::PhotoStrengthen::StrengthingDialog::UI

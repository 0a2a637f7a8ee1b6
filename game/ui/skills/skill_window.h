#pragma once

#include "game/api/records/chara.h"
#include "game/ui/skills/skill_icon.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::SkillWindow {

// The skills of an idol, to look at or to choose one for a place of her deck. What stands in her other places
// has their number and can't be chosen.
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, content, nothingText, skillName, skillLevel, skillMaxLevel, skillEffect,
               rootCurrentSkillIcon)
  using Skill = platform::Shared<HttpRequest::Chara::SvCharaSkill>;
  using Skills = HttpRequest::Records<HttpRequest::Chara::SvCharaSkill>;

  // `setSkillList` holds the skills of all her places, `_selectPosId` is the one to be filled, from 0. A null
  // list only shows the skills. The callbacks come before the window closes.
  static platform::Ref<View> Create(const std::string& _title, const Skills& _skillList,
                                    platform::Callback<> _cancel = {}, platform::Callback<> _ok = {},
                                    platform::Callback<> _closedAct = {}, int _selectPosId = -1,
                                    const Skills& setSkillList = {});

  Skill selectSkill = std::make_shared<HttpRequest::Chara::SvCharaSkill>();  // the choice; id 0: none

 private:
  using Icon = platform::Ref<IdolSkillIconView::SkillIconView>;
  using Text = platform::Ref<platform::Text>;
  struct Cell {
    Skill skill;
    Icon icon;
    bool isElsewhere = false;  // in another place of the deck
  };

  void OnSetUpSkillList(const Skills& list, const Skills& setList);
  void addCells(const Skills& list);
  void markPlaces(const Skills& setList);
  void tap(std::size_t place);
  void choose(const Cell& cell);
  void unchoose();
  void showChoice();
  void SetSkillText(const HttpRequest::Chara::SvCharaSkill& skill);

  platform::Ref<platform::Node> content, rootCurrentSkillIcon;
  Text nothingText, skillName, skillLevel, skillMaxLevel, skillEffect;
  std::vector<Cell> cells_;
  Icon currentSkilIcon;           // the large one
  int currentSetSkillPosId = -1;  // -1: the skills are only shown
};

}  // namespace Vexa::Common::UI::SkillWindow

#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/api/records/chara.h"
#include "game/api/records/chara_master.h"
#include "game/ui/idols/idol_icon.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Common::UI::SpecialAppealWindow {

// A link skill in the list.
struct SpecialAppealData {
  using Skill = platform::Shared<HttpRequest::Chara::SvCharaLinkSkill>;
  explicit SpecialAppealData(Skill _skillData, bool _isLock = false, platform::Callback<int> _lockAct = {});
  int score() const;  // at its level

  Skill skillData;
  platform::Shared<const HttpRequest::Chara::SvLinkSkillBase> skillBase;  // none for an unknown id
  bool isLock;                                                            // the player doesn't have it yet
  platform::Callback<int> lockAct;  // a tap on it while it is locked; gets its id
};

// Its name, what it brings, and the idols who do it together.
class SpecialCellView final : public platform::Component {
 public:
  FIELDS(skillName, skillLv, skillMaxLv, targetText, effectText, effectValue, iconRoot, selectFrame,
         rarity_gold, rarity_silver, gameColorAry, btn, lockFill)
  int SkillId() const { return skillId; }
  // Shows a link skill. Only a selectable one, or a locked one with an action, can be tapped.
  void OnSetUpData(const SpecialAppealData& data, bool _isSelectActive, platform::Callback<int> tapped);
  void OnSetActive(bool selected) { selectFrame->setActive(selected); }

 private:
  void showTexts(const SpecialAppealData& data);
  void showMembers(const SpecialAppealData& data);

  platform::Ref<platform::Text> skillName, skillLv, skillMaxLv, targetText, effectText, effectValue;
  platform::Ref<platform::Node> iconRoot, selectFrame, rarity_gold, rarity_silver, lockFill;
  std::vector<platform::Ref<platform::Node>> gameColorAry;  // by type of mini-game, from 1
  platform::Ref<platform::Button> btn;
  std::vector<platform::Ref<SDCharaIconView::SDCharaIconView>> itemViewAry;
  int skillId = 0;
};

// Link skills, the best first. The player looks at them, or chooses one.
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, sortBtnRoot, nothingText, reuseScroll)
  using List = std::vector<SpecialAppealData>;

  // `close` and `decide` come when their button is pressed, before the window closes.
  static platform::Ref<View> Create(const std::string& title, List list, int defaultId, bool isSelectActive,
                                    platform::Callback<> close = {}, platform::Callback<> closed = {},
                                    platform::Callback<> decide = {});
  // By rarity, then by score. Those that the master data doesn't know are left out.
  static List& SortList(List& list);
  int SelectId() const { return selectId; }  // -1: none

 private:
  void SetCellList(int _selectId);
  void showCell(int index, const platform::Ref<platform::Node>& cell);
  void tap(int id);
  void UpdateSelectFrame();

  List useSkillList;
  platform::Ref<platform::Node> sortBtnRoot;
  platform::Ref<platform::Text> nothingText;
  platform::Ref<QRVFW::uGUI::ReuseScroll> reuseScroll;
  int selectId = -1;
  bool isSelectActive = false;
};

}  // namespace Vexa::Common::UI::SpecialAppealWindow

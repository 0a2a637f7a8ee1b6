#pragma once

#include <string>
#include <vector>

#include "platform/core/callback.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Common::UI::IdolSkillIconView {

// The picture of an idol's skill in the frame of its rarity, or a place that waits for one. What it is made
// of stays hidden until it is asked for.
class SkillIconView final : public platform::Component {
 public:
  FIELDS(blackBase, lockBase, numberBaseRoot, rarityBase, btn, selectCursol)

  // Shows a skill, or nothing for 0. Without `_basedisp` its picture stands alone, without plate and frame.
  void OnInitialize(int _skillId, bool _basedisp);
  // The same place shows another skill; 0 takes only the cover away.
  void OnSetIcon(int _skillId);
  // Nothing is chosen yet; a tap will.
  void OnSetNoSelect() { cover(false); }
  // The place isn't open yet.
  void OnSetLock() { cover(true); }
  // The number of the place that the skill stands in.
  void OnBatch(bool _isActive, int _no);
  void OnSelect(bool _isSelect);
  // Makes it a button; each call adds an action.
  void OnSetBtnAction(platform::Callback<> act);

  int SkillId() const { return skillId; }  // 0 or less: none
  bool IsSelect() const { return isSelect; }

 private:
  void cover(bool locked);
  void showSkill(int id);

  platform::Ref<platform::Node> blackBase, lockBase, numberBaseRoot, numberBase, selectCursol;
  std::vector<platform::Ref<platform::Node>> rarityBase;  // by rarity, from 1
  platform::Ref<platform::Button> btn;
  int skillId = 0;
  bool isSelect = false;
};

}  // namespace Vexa::Common::UI::IdolSkillIconView

/*
 * Shows link skills in a scrolling list, to look at or to choose from. Create sorts the entries,
 * then sets the buttons and the list, and opens the window last. The scroll calls showCell, which
 * fills a cell with one entry and gives it a callback that leads to tap. The chosen id is kept in
 * the View and not in the cells, because a cell is used for one entry after another; showCell and
 * UpdateSelectFrame draw the frame from it.
 */
#include "game/ui/skills/appeal_window.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/skills/choice_buttons.h"

KNOWN(Vexa::Common::UI::SpecialAppealWindow::SpecialCellView)
KNOWN(Vexa::Common::UI::SpecialAppealWindow::View)

namespace Vexa::Common::UI::SpecialAppealWindow {

using platform::Callback;
using platform::Node;
using platform::Ref;
using Maker = QRVFW::uGUI::Manager;

// The skill must not be null, as its id is read here. The lookup uses the member, since the
// parameter has been moved from by then; so skillData has to stay declared before skillBase.
SpecialAppealData::SpecialAppealData(Skill _skillData, bool _isLock, Callback<int> _lockAct)
    : skillData(std::move(_skillData)),
      skillBase(Context::data().basedata()->GetLinkSkillBase(skillData->id)),
      isLock(_isLock),
      lockAct(std::move(_lockAct)) {}

int SpecialAppealData::score() const {
  // Level 1 gives the plain score: with a score_value of 100 and a value_up of 10, level 3 gives
  // 100 + 10 * 2 = 120. It needs a skillBase, so SortList drops entries without one before it
  // asks.
  return skillBase->score_value + skillBase->value_up * (skillData->lv - 1);
}

// ---------------------------------------------------------------- one of them

void SpecialCellView::OnSetUpData(const SpecialAppealData& data, bool _isSelectActive, Callback<int> tapped) {
  skillId = data.skillData->id;
  showTexts(data);
  showMembers(data);
  lockFill->setActive(data.isLock);
  rarity_gold->setActive(data.skillBase->rarity == 2);
  rarity_silver->setActive(data.skillBase->rarity != 2);
  // Types count from 1 and the array from 0: type 2 lights gameColorAry[1].
  for (std::size_t i = 0; i < gameColorAry.size(); ++i)
    gameColorAry[i]->setActive(static_cast<int>(i) + 1 == data.skillBase->minigame_type);

  // Choosing goes before the lock: in a list to choose from, a locked entry gets `tapped` too.
  // Otherwise only a locked one has an action, and without any the button is turned off.
  Callback<int> act = _isSelectActive ? tapped : data.isLock ? data.lockAct : nullptr;
  btn->setInteractable(bool(act));
  // The cell may have shown another entry before, whose handler must not run along with the new
  // one.
  btn->onClick().clear();
  btn->onClick().add({this, [this, act] { act(skillId); }});
}

void SpecialCellView::showTexts(const SpecialAppealData& data) {
  auto& base = *data.skillBase;
  // The game may be unknown; its text is then left empty.
  auto game = Context::data().basedata()->GetMinigameBaseByProgramId(base.minigame_type, base.minigame_id);
  auto show = [&](const Ref<platform::Text>& text, const std::string& value, const char* locked) {
    text->setText(data.isLock ? locked : value);
  };
  show(skillName, base.name, "???");
  show(skillLv, std::to_string(data.skillData->lv), "??");
  show(skillMaxLv, std::to_string(data.skillData->max_lv), "??");
  show(targetText, game ? game->name : "", "???");
  show(effectText, "スコアボーナス", "???");
  show(effectValue, std::to_string(data.score()), "??");
}

// The first stands in the middle, the others beside her.
void SpecialCellView::showMembers(const SpecialAppealData& data) {
  auto& base = *data.skillBase;
  // In the order of the icons, so that chara1 has index 2, the middle of the five.
  const int members[] = {base.chara5, base.chara3, base.chara1, base.chara2, base.chara4};
  // The icons are made when the cell is first filled, and later entries use them again.
  while (itemViewAry.size() < std::size(members)) {
    auto icon = Maker::Create<SDCharaIconView::SDCharaIconView>("Prefabs/UI/Common/ui_character_icon_s_item",
                                                                {.root = iconRoot});
    icon->BtnDisabled();
    itemViewAry.push_back(icon);
  }
  // A locked skill passes 0 for each member, so the icons don't give away who belongs to it.
  for (std::size_t i = 0; i < std::size(members); ++i)
    itemViewAry[i]->OnInitialize(data.isLock ? 0 : members[i], false);
}

// ---------------------------------------------------------------- the window

View::List& View::SortList(List& list) {
  // Has to come before the sort, whose key reads skillBase.
  std::erase_if(list, [](auto& data) { return !data.skillBase; });
  // The pair compares rarity first, so rarity 2 with a score of 100 stands before rarity 1 with
  // 900. Equal entries keep the order they came in.
  std::ranges::stable_sort(list, std::ranges::greater(),
                           [](auto& data) { return std::pair(data.skillBase->rarity, data.score()); });
  return list;
}

Ref<View> View::Create(const std::string& title, List list, int defaultId, bool isSelectActive,
                       Callback<> close, Callback<> closed, Callback<> decide) {
  auto window =
      CreateBase<View>(title, "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/ui_sp_appeal_list_window_item", {});
  View* self = window.get();
  self->isSelectActive = isSelectActive;
  // Stands before the buttons because they go by what is left: a list of nothing but unknown
  // skills counts as empty and gets only the closing button.
  self->useSkillList = std::move(SortList(list));
  setChoiceButtons(self, !self->useSkillList.empty(), close, decide);
  self->SetCellList(defaultId);
  self->SetCloseWindowDelegate(std::move(closed));
  self->OpenWindow();
  return window;
}

void View::SetCellList(int _selectId) {
  int count = static_cast<int>(useSkillList.size());
  nothingText->node().setActive(count == 0);
  reuseScroll->setEnabled(count > 0);
  // Leaves selectId at -1, so an empty list has no choice even if a default was given.
  if (count == 0) return;
  Maker::Create("Prefabs/UI/Common/ui_sort_btn_item", {.root = sortBtnRoot});
  // Set before Setup, so that cells are compared with the default from the first time they are
  // filled.
  selectId = _selectId;
  reuseScroll->onStartItem =
      reuseScroll->onUpdateItem = {this, [this](int index, const Ref<Node>& cell) { showCell(index, cell); }};
  // Keeps at most two cells more than there are entries: 3 entries need no more than 5, while with
  // 50 the number set on the scroll stays if it is lower than 52.
  reuseScroll->SetReuseItemNum(std::min(reuseScroll->ReuseItemNum(), count + 2));
  reuseScroll->Setup(count);
}

void View::showCell(int index, const Ref<Node>& cell) {
  // The index may lie outside the list, as there can be more cells than entries; such a cell is
  // hidden.
  bool exists = index >= 0 && index < static_cast<int>(useSkillList.size());
  cell->setActive(exists);
  if (!exists) return;
  auto view = cell->component<SpecialCellView>();
  view->OnSetUpData(useSkillList[index], isSelectActive, {this, [this](int id) { tap(id); }});
  view->OnSetActive(view->SkillId() == selectId);
}

// A second tap takes the choice back.
void View::tap(int id) {
  if (id != selectId) Util::Sound::Player::PlayOk();
  selectId = id == selectId ? -1 : id;
  UpdateSelectFrame();
}

void View::UpdateSelectFrame() {
  // Only the frames change, so the cells needn't be filled again. One that was never filled has
  // the id 0 and doesn't match the -1 of no choice.
  for (auto& cell : reuseScroll->ContentRoot()->componentsBelow<SpecialCellView>())
    cell->OnSetActive(cell->SkillId() == selectId);
}

}  // namespace Vexa::Common::UI::SpecialAppealWindow

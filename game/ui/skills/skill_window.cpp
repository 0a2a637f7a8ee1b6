/*
 * Fills a window with a grid of skill icons and follows the taps on them. Create builds the
 * window, hands both lists to OnSetUpSkillList and opens it; addCells makes one cell for each
 * skill, then markPlaces or choose settles the first choice. From there tap drives the changes:
 * choose and unchoose move the marks, and showChoice brings the large icon and the texts in line
 * with selectSkill. The marked cells are found by the id in selectSkill, so unchoose has to run
 * before selectSkill changes.
 */
#include "game/ui/skills/skill_window.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/adv_text_util.h"
#include "game/data/context.h"
#include "game/ui/skills/choice_buttons.h"

KNOWN(Vexa::Common::UI::SkillWindow::View)

namespace Vexa::Common::UI::SkillWindow {

using HttpRequest::Chara::SvCharaSkill;
using platform::Callback;
using platform::Ref;
using Maker = QRVFW::uGUI::Manager;

namespace {

constexpr std::size_t LINE_WIDTH = 6;
constexpr const char *kIcon = "Prefabs/UI/Common/ui_skill_icon_item",
                     *kRow = "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/ui_skill_list_window_cell_null_item";

}  // namespace

Ref<View> View::Create(const std::string& _title, const Skills& _skillList, Callback<> _cancel,
                       Callback<> _ok, Callback<> _closedAct, int _selectPosId, const Skills& setSkillList) {
  auto window =
      CreateBase<View>(_title, "Prefabs/Scenes/MiniGame/MGDeck/UI/FrontUI/ui_skill_list_window_item", {});
  View* self = window.get();
  setChoiceButtons(self, !_skillList.empty(), _cancel, _ok);
  self->SetCloseWindowDelegate(std::move(_closedAct));
  // Must be set before the list is set up, since markPlaces and choose read it.
  self->currentSetSkillPosId = _selectPosId;
  self->OnSetUpSkillList(_skillList, setSkillList);
  self->OpenWindow();
  return window;
}

void View::OnSetUpSkillList(const Skills& list, const Skills& setList) {
  nothingText->node().setActive(list.empty());
  if (list.empty()) return;
  currentSkilIcon = Maker::Create<IdolSkillIconView::SkillIconView>(kIcon, {.root = rootCurrentSkillIcon});
  currentSkilIcon->node().setActive(false);
  addCells(list);
  // A null deck means looking only; -1 then keeps choose from putting a number on the icon.
  if (setList.isNull()) {
    currentSetSkillPosId = -1;
    choose(cells_.front());  // who only looks reads about one at once
  } else {
    markPlaces(setList);
  }
}

void View::addCells(const Skills& list) {
  Ref<platform::Node> row;
  for (auto& skill : list) {
    std::size_t place = cells_.size() % LINE_WIDTH;
    if (place == 0) row = Maker::Create(kRow, {.root = content});
    // The eighth skill has index 7, so it goes to null_01 of the second row.
    auto icon = Maker::Create<IdolSkillIconView::SkillIconView>(
        kIcon, {.root = row->find("null_0" + std::to_string(place))});
    icon->OnInitialize(skill->id, true);
    // Keeps the index and not a reference, since cells_ may move its elements while it grows.
    icon->OnSetBtnAction({this, [this, index = cells_.size()] { tap(index); }});
    cells_.push_back({skill, icon});
  }
}

// Shows which skills the deck has already, and chooses the one in the place to be filled.
void View::markPlaces(const Skills& setList) {
  // -1 becomes a huge number here, so the size check below turns it away too.
  auto place = static_cast<std::size_t>(currentSetSkillPosId);
  if (place < setList.size() && setList[place]) selectSkill = setList[place];
  for (Cell& cell : cells_) {
    // The skill of the place to be filled stays free to tap, even if another place holds it too.
    if (cell.skill->id == selectSkill->id) continue;
    for (std::size_t i = 0; i < setList.size(); ++i) {
      if (!setList[i] || setList[i]->id != cell.skill->id) continue;
      cell.isElsewhere = true;
      cell.icon->OnBatch(true, static_cast<int>(i) + 1);
      cell.icon->OnSelect(true);
    }
  }
  auto chosen =
      std::ranges::find_if(cells_, [this](auto& cell) { return cell.skill->id == selectSkill->id; });
  // If the list lacks the skill of this place, it is still shown large, but no cell is marked.
  if (chosen != cells_.end())
    choose(*chosen);
  else
    showChoice();
}

void View::tap(std::size_t place) {
  Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0011);
  const Cell& cell = cells_[place];
  // Comes first because these cells are marked as selected too and would otherwise be taken for
  // the choice.
  if (cell.isElsewhere) {
    SetSkillText(*cell.skill);
    currentSkilIcon->OnSetIcon(cell.skill->id);
  } else if (cell.icon->IsSelect()) {
    unchoose();
    // An empty record, not null, because the id is read from selectSkill without a check.
    selectSkill = std::make_shared<SvCharaSkill>();
    showChoice();
  } else {
    unchoose();
    choose(cell);
  }
}

void View::choose(const Cell& cell) {
  selectSkill = cell.skill;
  cell.icon->OnSelect(true);
  if (currentSetSkillPosId >= 0) cell.icon->OnBatch(true, currentSetSkillPosId + 1);
  showChoice();
}

void View::unchoose() {
  for (const Cell& cell : cells_) {
    if (cell.skill->id != selectSkill->id) continue;
    cell.icon->OnSelect(false);
    cell.icon->OnBatch(false, 0);
  }
}

void View::showChoice() {
  currentSkilIcon->node().setActive(selectSkill->id > 0);
  currentSkilIcon->OnSetIcon(selectSkill->id);
  SetSkillText(*selectSkill);
}

void View::SetSkillText(const SvCharaSkill& skill) {
  auto base = skill.id > 0 ? Context::data().basedata()->GetCharaSkillBase(skill.id) : nullptr;
  skillName->setText(base ? base->name : "ー");
  skillLevel->setText(base ? std::to_string(skill.lv) : "ー");
  skillMaxLevel->setText(base ? std::to_string(base->max_lv) : "ー");
  skillEffect->setText(base ? AdvTextUtil::ReplaceLineBreak(base->text) : "ー");
}

}  // namespace Vexa::Common::UI::SkillWindow

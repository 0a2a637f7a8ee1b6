/*
 * Shows the missions under a column of tabs and reports clicks through callbacks; it changes no
 * mission itself. SetMissionList compares the new list with the last one, lets setTabs settle
 * which tabs there are and which is selected, and has TabChange rebuild the rows through addCell.
 * selectTabNo is the tab that is wanted, shownTab the one whose rows were built last, with 0 for
 * none so far. received_ holds ids only while a list is being set.
 */
#include "game/rewards/missions/mission_view.h"

#include "framework/assets/manager.h"
#include "framework/http/define.h"
#include "framework/http/define_game.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"
#include "platform/core/rect.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::Mission::UI::CellMissionItemContent)
KNOWN(Vexa::Scenes::Mission::UI::View)

namespace Vexa::Scenes::Mission::UI {

using Common::UI::CommonButton::ButtonManager;
using QRVFW::Server::GameDef;
using Tabs = QRVFW::Server::MissionTabDef;

// By the number of the tab; the others have no missions.
static const std::map<int, const char*> BTN_NAME{
    {Tabs::NOVICE, "初心者"}, {Tabs::DAILY, "デイリー"}, {Tabs::EVENT, "限定"}, {Tabs::SPECIAL, "特別"}};

static bool isCleared(const Mission& mission) { return mission->state == GameDef::MISSION_STATE_CLEARED; }

platform::Ref<platform::Button> CellMissionItemContent::SetMissionParameter(const Mission& mission) {
  missionText->setText(mission->name + "\n" + mission->text);
  return SetGoal(*mission);
}

void View::awake() {
  auto create = [](const platform::Ref<platform::Node>& place, ButtonManager::Type type, const char* label,
                   platform::Callback<> act) {
    auto button = ButtonManager::CreateButton(type, label, place, std::move(act));
    button->node().rect()->stretch();
    return button->button();
  };
  // The callbacks of the owner are looked up at the click, so they can be set after the view has
  // been made.
  create(setBtnAchievement, ButtonManager::Type::BlueM, "実績", {this, [this] { onClickAchievement(); }});
  allBtn = create(setBtnAllGet, ButtonManager::Type::BlueLL, "すべて受け取る",
                  {this, [this] { onClickAllRecieve(selectTabNo); }});
  // TabChange enables it when the open tab has something to collect.
  allBtn->setInteractable(false);
}

void View::SetPictures(const std::string& image1, const std::string& image2) {
  const std::string* names[] = {&image1, &image2};
  // Names and pictures are matched by position, and the shorter list sets the end.
  for (std::size_t i = 0; i < std::min(rakugaki.size(), std::size(names)); ++i)
    if (std::string file = *names[i] + ".png"; QRVFW::Ab::Manager::GetData(file))
      Util::Loader::Manager::LoadTexture(file, "Mission", rakugaki[i]);
}

// ---------------------------------------------------------------- the tabs

// First steps are over once they have all been taken.
bool View::isShown(int tab, const Missions& missions) {
  // Completed novice missions don't count: with two of three done the tab stays, with all three
  // done it goes. Other tabs stay even if everything in them is done.
  return std::ranges::any_of(missions, [tab](auto& mission) {
    return mission->tab == tab && (tab != Tabs::NOVICE || mission->state != GameDef::MISSION_STATE_COMPLETE);
  });
}

void View::SetMissionList(const Missions& missions, const std::vector<int>& received) {
  auto looks = [](const Missions& list) {
    std::vector<std::array<int, 4>> rows;
    for (auto& one : list) rows.push_back({one->id, one->time_idx, one->state, one->val});
    return rows;
  };
  // A rebuild throws the rows away and resets the scroll position, so an equal list is left alone.
  // The first list is built in any case, as shownTab is still 0, and so is one with received
  // missions, whose rows may need a stamp.
  bool isSame = shownTab != 0 && received.empty() && looks(missions) == looks(missionList);
  missionList = missions;
  if (isSame) return;
  received_ = received;
  setTabs();
  noteText->node().setActive(tabs.empty());
  for (auto& place : {setBtnAchievement, setBtnAllGet}) place->setActive(!tabs.empty());
  // Without tabs this just removes the rows and disables the button.
  TabChange(selectTabNo);
  // Emptied so that a later change of tab doesn't stamp the same rows again.
  received_.clear();
}

// The column changes only when there are other kinds of missions than before.
void View::setTabs() {
  std::vector<int> wanted, there;
  for (auto& [tab, name] : BTN_NAME)
    if (isShown(tab, missionList)) wanted.push_back(tab);
  for (auto& [tab, button] : tabs) there.push_back(tab);
  // If the selected tab has gone, the first of the remaining ones takes its place; with none left
  // the number stays.
  if (!wanted.empty() && std::ranges::find(wanted, selectTabNo) == wanted.end()) selectTabNo = wanted.front();

  // Both lists come from maps in ascending order, so they are equal exactly when the same tabs are
  // wanted.
  if (wanted != there) {
    for (auto& [tab, button] : tabs) button->Cleanup();
    tabs.clear();
    for (int tab : wanted) {
      tabs[tab] = std::make_unique<Tab>(commonTab, platform::Callback<>(this, [this, tab] {
                                          if (tabs.at(tab)->isOn() && shownTab != tab) TabChange(tab);
                                        }));
      tabs[tab]->text(BTN_NAME.at(tab));
    }
  }
  // The badges are set even if the buttons were kept, since a prize may have become ready or been
  // taken.
  for (auto& [tab, button] : tabs)
    button->SetBadge(std::ranges::any_of(
        missionList, [tab = tab](auto& mission) { return mission->tab == tab && isCleared(mission); }));
}

// ---------------------------------------------------------------- the list

void View::TabChange(int tab) {
  // shownTab must be set before the button is turned on: the button's callback compares it, and so
  // doesn't enter here a second time.
  selectTabNo = shownTab = tab;
  if (auto button = tabs.find(tab); button != tabs.end() && !button->second->isOn()) {
    button->second->isPlaySe = false;
    button->second->isOn(true);
  }
  // The loop walks a copy of the children, so that removing them can't disturb it.
  for (auto* old : std::vector(scroll->content()->children())) old->remove();
  bool hasPrize = false;
  if (tabs.contains(tab))
    for (auto& mission : missionList) {
      if (mission->tab != tab) continue;
      hasPrize |= isCleared(mission);
      addCell(mission);
    }
  allBtn->setInteractable(hasPrize);
  // The layout has to take in the new rows before the position is set, as that is relative to the
  // size of the content.
  rebuildLayout(*scroll->content());
  scroll->stopMovement();
  scroll->setNormalizedPosition(1, 1);
}

void View::addCell(const Mission& mission) {
  auto row = QRVFW::uGUI::Manager::Create<CellMissionItemContent>(cell, {.root = scroll->content()});
  auto button = row->SetMissionParameter(mission);
  // The stamp is only for rows without a button; one that can still be pressed gets none, even if
  // its mission is in received_.
  if (button)
    button->onClick().add({this, [this, mission] {
                             Util::Sound::Player::PlayOk();
                             (isCleared(mission) ? onClickRecieve : onClickDitail)(mission);
                           }});
  else if (std::ranges::find(received_, mission->id) != received_.end())
    row->Stamp();
}

}  // namespace Vexa::Scenes::Mission::UI

/*
 * Fills and runs the window where the player picks whose photos a list shows. `CreatePhotoFilter`
 * wires the two buttons and hands the filter to `setUp`, which copies it, fills the rows and joins
 * each usable toggle to the copy. From then on a change of a toggle goes through `onMember` or
 * `onAll` into `sortFilter`, and `allOffCheck` decides whether "OK" can be pressed. The copy
 * reaches the caller through "OK" alone; cancelling drops it.
 */
#include "game/photo/filter/filter_window.h"

#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"

KNOWN(Vexa::Scenes::ChapterSelect::SelectWindow::View)

namespace Vexa::Scenes::ChapterSelect::SelectWindow {

using Sound = Util::Sound::Player;

namespace {

constexpr const char* kGroup = "PhotoFilter";

void showFace(const platform::Ref<platform::RawImage>& image, const std::string& alias) {
  Util::Loader::Manager::LoadTexture("img_chara_" + alias + "_s_00_0.png", kGroup, image);
}

}  // namespace

// ---------------------------------------------------------------- the rows

void sortUnit::setUp(int unitId) {
  auto master = Context::data().basedata();
  auto unit = master->GetCharaUnitBase(unitId);
  // Hidden first, and shown again only by a cell's own `setUp`. Cells beyond the unit's list, or
  // whose group isn't found, so stay out of sight.
  for (auto& cell : units) cell.root->setActive(false);
  if (!unit) return;
  Util::Loader::Manager::LoadTexture("img_logo_group_" + std::to_string(unit->group_id) + ".png", kGroup,
                                     iconImage);
  // The shorter of the two ends it: with five cells and three groups, i runs from 0 to 2.
  for (std::size_t i = 0; i < std::min(units.size(), unit->list.size()); ++i)
    if (auto group = master->GetCharaGroupBase(unit->list[i])) units[i].setUp(*group);
}

// Shows a group by the face and name of its first member. Without one it returns before `groupID`
// is set, and the -1 left there tells `View::setUp` to pass over the cell.
void sortUnit::unit::setUp(const ::HttpRequest::Chara::SvCharaGroupBase& group) {
  auto idol = group.list.empty() ? nullptr : Context::data().basedata()->GetCharaBase(group.list[0]);
  if (!idol) return;
  groupID = group.id;
  showFace(icon, idol->alias);
  std::string lines = idol->name;  // the family's name above her own
  std::ranges::replace(lines, ' ', '\n');
  name->setText(lines);
  root->setActive(true);
}

// ---------------------------------------------------------------- the window

platform::Ref<View> View::CreatePhotoFilter(const Filter& filter, platform::Callback<const Filter&> decided) {
  auto window = CreateBase<View>("フィルター", "Prefabs/UI/Sort/ui_sort_chara_window",
                                 {.layer = QRVFW::uGUI::Layer::UI});
  View* self = window.get();
  self->BaseWindowView()->SetButtonType(Common::UI::BaseWindow::Frame::BUTTON_TYPE::Type2);
  self->SetButton(0, "キャンセル", BUTTON_COLOR::Red,
                  {self,
                   [self] {
                     Sound::PlayCancel();
                     self->CloseWindow();
                   }},
                  false);
  self->SetButton(1, "OK",
                  {self,
                   [self, decided = std::move(decided)] {
                     Sound::PlayOk();
                     self->CloseWindow();
                     // The receiver gets a reference to the window's own map, so it has to copy
                     // what it wants to keep.
                     decided(self->sortFilter);
                   }},
                  false);
  // After both `SetButton` calls, because `setUp` ends in `allOffCheck`, which fetches button 1.
  self->setUp(filter);
  self->OpenWindow();
  return window;
}

void View::setUp(const Filter& filter) {
  sortFilter = filter;
  // `emplace` leaves an entry that is already there and adds ALL as true where it is missing. So
  // {} starts with ALL on, and so does {3: true}, while {999: false, 3: true} starts with group 3
  // alone.
  bool isAll = sortFilter.emplace(_AllButtonID, true).first->second;
  for (std::size_t i = 0; i < sortUnits.size(); ++i) {
    sortUnits[i].setUp(static_cast<int>(i) + 1);
    for (auto& cell : sortUnits[i].units) {
      if (cell.groupID < 0) continue;
      // `[]` adds a false entry for a group the filter didn't name. The reference writes the
      // result back, so a group is cleared when ALL is on.
      bool& isChosen = sortFilter[cell.groupID];
      isChosen = isChosen && !isAll;
      cell.tglbtn->setOnSilently(isChosen);
      cell.tglbtn->onValueChanged().add(
          {this, [this, group = cell.groupID](bool isPress) { onMember(group, isPress); }});
    }
  }
  AllBtn->setOnSilently(isAll);
  AllBtn->onValueChanged().add({this, [this](bool isPress) { onAll(isPress); }});
  allOffCheck();

  auto master = Context::data().basedata();
  for (std::size_t i = 0; i < allFaces.size(); ++i)
    if (auto unit = master->GetCharaUnitBase(static_cast<int>(i) + 1); unit && !unit->list.empty())
      if (auto idol = master->GetCharaBase(unit->list[0])) showFace(allFaces[i], idol->alias);
}

// Choosing a member switches ALL off, and the listener of `AllBtn` then clears its entry through
// `onAll(false)`. Only switching on touches other toggles, so the two handlers don't go on calling
// each other.
void View::onMember(int group, bool isPress) {
  sortFilter[group] = isPress;
  if (isPress) AllBtn->setOn(false);
  allOffCheck();
}

void View::onAll(bool isPress) {
  sortFilter[_AllButtonID] = isPress;
  if (isPress)
    for (auto& row : sortUnits)
      for (auto& cell : row.units) cell.tglbtn->setOn(false);
  allOffCheck();
}

// With nobody chosen a list would be empty.
void View::allOffCheck() {
  bool isAny = std::ranges::any_of(sortFilter, [](auto& entry) { return entry.second; });
  BaseWindowView()->GetButton(1)->setInteractable(isAny);
}

}  // namespace Vexa::Scenes::ChapterSelect::SelectWindow

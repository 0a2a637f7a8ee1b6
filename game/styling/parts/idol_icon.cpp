/*
 * Makes the icon of an idol to choose, with a badge above it. Create makes the frame and its badge
 * once; Setup can then run again and again, each time with a new inner icon for the idol it is
 * given.
 */
#include "game/styling/parts/idol_icon.h"

#include "framework/ui/manager.h"
#include "game/ui/buttons/button_view.h"

KNOWN(Vexa::Scenes::Styling::StylingCharacterIcon)

namespace Vexa::Scenes::Styling {

using Maker = QRVFW::uGUI::Manager;

platform::Ref<StylingCharacterIcon> StylingCharacterIcon::Create(
    const platform::Ref<platform::Node>& parent) {
  auto icon = Maker::Create<StylingCharacterIcon>("Prefabs/Scenes/Styling/UI/ui_styling_character_item",
                                                  {.root = parent});
  if (icon) icon->badgeObj = Common::UI::Badge::View::CreateUpdate(icon->badgeBase);
  return icon;
}

void StylingCharacterIcon::Setup(const CharaData& idol, const UI::ViewData* data,
                                 platform::Callback<int> clicked) {
  int id = idol.base_data->id;
  // The old icon goes first, or it would stay under the same base with the old idol's click.
  if (charaIcon_) charaIcon_->node().remove();  // with what it was to do
  charaIcon_ = Maker::Create<Icon>(charaIconTemplate, {.root = charaIconBase});
  charaIcon_->OnInitialize(id, false);
  charaIcon_->OnUnCustomed();
  charaIcon_->OnSetButtonAct(std::move(clicked));
  // Without data the search is skipped and the mark is off. With it, one badge of this idol is
  // enough, whichever style it is for.
  SetActiveBadge(data &&
                 std::ranges::any_of(data->badgeList, [&](auto& badge) { return badge->chara_id == id; }));
}

void StylingCharacterIcon::SetActiveBadge(bool isActive) {
  if (badgeObj) badgeObj->setActive(isActive);
  // True only if there is a badge to show, so isBadge never tells of a mark that a template
  // without one can't have.
  isBadge_ = isActive && badgeObj;
}

}  // namespace Vexa::Scenes::Styling

/*
 * Lays the idols' icons out in pages, keeps one of them selected and lets two arrows turn the
 * pages. An icon's position in charIconList follows the order of the idols, so the same index
 * finds both the icon and its page. A tap on another idol locks all icons before it is reported,
 * and they stay locked until onLoadEnd is called.
 */
#include "game/styling/wardrobe/idol_picker.h"

#include "framework/ui/manager.h"
#include "platform/ui/canvas.h"

KNOWN(Vexa::Scenes::StylingAvatar::UI::CharPageView)
KNOWN(Vexa::Scenes::StylingAvatar::UI::CharSelect)

namespace Vexa::Scenes::StylingAvatar::UI {

using platform::Ref;
using Maker = QRVFW::uGUI::Manager;
using Styling::StylingCharacterIcon;

// ---------------------------------------------------------------- the pages

void CharPageView::OnInitialize(const CharaData::List& idols, const ViewData& badges,
                                platform::Callback<int> clicked) {
  clicked_ = std::move(clicked);
  SetUpCharList(idols);
  // Badges come after the icons, since SetBadge passes over an idol that has no icon yet.
  for (auto& badge : badges.charaBadgeList) SetBadge(badge->chara_id, true);
}

void CharPageView::SetUpCharList(const CharaData::List& idols) {
  int count = static_cast<int>(idols.size());
  // The index of the last page, not the number of pages: 8 idols give 7 / 8 = 0, 9 give 1, and an
  // empty list gives 0.
  PageScrollData->PageMax = std::max(count - 1, 0) / PAGE_ICON_NUM;
  Ref<platform::Node> page;
  for (int i = 0; i < count; ++i) {
    int place = i % PAGE_ICON_NUM;
    if (place == 0) page = Maker::Create(PAGE_PATH, {.root = contentRoot});
    // Places are counted from 1 in the layout, so the icon with index 10 has place 2 on the second
    // page and goes to null_03.
    auto icon = StylingCharacterIcon::Create(page->find("null_0" + std::to_string(place + 1)));
    icon->Setup(*idols[i], {this, [this](int idol) { click(idol); }});
    charIconList.push_back(icon);
  }
}

int CharPageView::indexOf(int idol) const {
  auto found = std::ranges::find(charIconList, idol, [](auto& icon) { return icon->charaIcon()->CharId(); });
  return found == charIconList.end() ? -1 : static_cast<int>(found - charIconList.begin());
}

// The tap has switched her frame already.
void CharPageView::click(int idol) {
  // Must be read before select, which overwrites currentCharId.
  bool isOther = idol != currentCharId;
  // Needed for the same idol too, since the tap has changed her frame and select puts it right.
  select(idol);
  if (!isOther) return;
  // Locked before the callback, so that an onLoadEnd during the call isn't undone afterwards.
  enableClickChangeIcon(false);
  clicked_(idol);
}

void CharPageView::select(int idol) {
  if (int before = indexOf(currentCharId); before >= 0) charIconList[before]->charaIcon()->OnUnSelect();
  currentCharId = idol;
  int now = indexOf(idol);
  if (now < 0) return;
  // Unselecting first gives the icon a known state, whatever the tap has done to its frame.
  charIconList[now]->charaIcon()->OnUnSelect();
  charIconList[now]->charaIcon()->OnSelect();
}

void CharPageView::OnSetUpCharIcon(int idol) {
  select(idol);
  // Index 10 lies on page 10 / 8 = 1. For an idol who isn't there, -1 becomes 0 and the first page
  // is shown.
  PageScrollData->JumpPage(std::max(indexOf(idol), 0) / PAGE_ICON_NUM);
}

void CharPageView::SetBadge(int idol, bool isActive) {
  if (int index = indexOf(idol); index >= 0) charIconList[index]->SetActiveBadge(isActive);
}

// All at once and without the look of locked icons: it would flash by at each change.
void CharPageView::enableClickChangeIcon(bool isEnabled) {
  contentRoot->component<platform::CanvasGroup>()->setCatchesTouches(isEnabled);
}

// ---------------------------------------------------------------- the arrows

void CharSelect::OnInitialize(const CharaData::List& idols, const ViewData& badges,
                              platform::Callback<int> clicked) {
  charPageView->OnInitialize(idols, badges, std::move(clicked));
  for (int way = 0; way < 2; ++way) {
    auto arrow = Maker::Create("Prefabs/UI/Common/ui_btn_arrow_01", {.root = arrowBtnRoot.at(way)});
    arrow->componentBelow<platform::Button>(true)->onClick().add(
        {this, [this, way] {
           auto& pages = *charPageView->PageScrollData;
           way == 0 ? pages.OnBackPage() : pages.OnNextPage();
         }});
    arrowBtn.push_back(arrow);
  }
}

void CharSelect::update() {
  // The arrows exist only after OnInitialize, and update may run before that.
  if (arrowBtn.empty()) return;
  auto& pages = *charPageView->PageScrollData;
  arrowBtn[0]->setActive(pages.PrevPageIndex() > 0);
  arrowBtn[1]->setActive(pages.PrevPageIndex() < pages.PageMax);
}

}  // namespace Vexa::Scenes::StylingAvatar::UI

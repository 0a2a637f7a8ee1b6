/*
 * Lists styles in one tab and accessories in another, either to look at or to choose one for the
 * material page. Setup stores the type and asks the server; the reply fills the shared ViewData
 * and both tabs, and a routine then scrolls to the remembered place. In the plain list a tap shows
 * the info window, otherwise it hands the style over and changes the page. Clear must come before
 * a Setup with another type, which is ignored until then.
 */
#include "game/styling/growth/enhance_view.h"

#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/styling/info/info_window.h"
#include "game/styling/parts/page_title.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"

KNOWN(Vexa::Scenes::Styling::Enhance::EnhanceView)

namespace Vexa::Scenes::Styling::Enhance {

using TabType = EquipTabList::TabType;
using Sound = Util::Sound::Player;

void EnhanceView::Init(platform::Callback<> back, CallChangeScene change, SetEnhanceData setEnhanceData) {
  onBack = std::move(back);
  changeScene = std::move(change);
  onSetEnhanceData = std::move(setEnhanceData);
  EquipTabList::ItemAction click{this, [this](auto& item) { OnButton(item); }};
  EquipTabList::ItemAction longPress{this, [](auto& item) { showInfo(item); }};
  tabEquipList.Create(content.tabContent, equipListContent, click, longPress);
  tabAccessoryList.Create(content.tabContent, accessoryListContent, click, longPress);
  content.rootObj->setActive(false);
}

void EnhanceView::Setup(Type type, const std::shared_ptr<UI::ViewData>& data) {
  content.rootObj->setActive(true);
  if (!std::exchange(isSetup, true)) {
    sceneType = type;
    equipInfo = data;
    ShowTitle(type == Type::Enhance ? content.enhanceTitleTextKey : content.listTitleTextKey, onBack);
    tabEquipList.InitTabBadge();
    askForStyles();
  }
  tabEquipList.SetTabSelect();
}

void EnhanceView::askForStyles() {
  Connection::Http::Request(::HttpRequest::Chara::StyleMergeRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // A reply that comes after Clear must not fill the emptied tabs.
                               if (!reply || !isSetup) return;
                               Common::UI::Footer::Manager::SetFootStatus(reply->footer);
                               equipInfo->styleList = reply->style_list;
                               equipInfo->badgeList = reply->badge_list;
                               tabEquipList.Setup(equipItemContent, sceneType, TabType::Equip, *equipInfo);
                               tabAccessoryList.Setup(accessoryItemContent, sceneType, TabType::Accessory,
                                                      *equipInfo);
                               startRoutine(scrollBack());
                             }});
}

platform::Routine EnhanceView::scrollBack() {
  co_yield platform::Wait{};  // until the shelves have their places
  // The 1 names the vertical axis, whose place Clear reads as y.
  content.scroll->setNormalizedPosition(1, scrolled_);
}

void EnhanceView::OnButton(const EquipTabListItem& item) {
  if (sceneType == Type::List) return showInfo(item);
  Sound::PlayOk();
  // The style goes ahead of the page change; false says that it isn't sent by the equip page.
  onSetEnhanceData(item.itemData, false);
  changeScene(SceneState::Material);
}

void EnhanceView::showInfo(const EquipTabListItem& item) {
  Sound::PlayOk();
  UI::EquipInfoDialog::Create(*item.itemData.style)->OpenWindow();
}

void EnhanceView::Clear() {
  if (!std::exchange(isSetup, false)) return;
  // This has to be read before the tabs are emptied. With no styles, as after a refused first
  // request, the old place is kept.
  if (!equipInfo->styleList.empty()) scrolled_ = content.scroll->normalizedPosition().y;
  tabEquipList.ClearList();
  tabAccessoryList.ClearList();
  Common::UI::HeadTitle::Manager::Dispose();
  content.rootObj->setActive(false);
}

void EnhanceView::Cleanup() {
  // The tabs are cleaned up even when the page isn't set up, in which case Clear returns at once.
  tabEquipList.Cleanup();
  tabAccessoryList.Cleanup();
  Clear();
}

}  // namespace Vexa::Scenes::Styling::Enhance

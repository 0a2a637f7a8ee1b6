/*
 * Offers the album's reader the routes of a script's switches, as a list in a window. Setup walks
 * the switch table and lets addRoute append a cell for what was read, while the rank switch goes
 * through addRanks with rules of its own. The callback in picked_ is spent by whichever comes
 * first, a tap or the closing of the window. The caller creates, sets up, and then asks
 * hasSelectableRoute before opening.
 */
#include "game/story/windows/route_select.h"

#include <algorithm>

#include "game/ui/buttons/button_view.h"
#include "platform/values/strings.h"

KNOWN(Vexa::Scenes::Drama::UI::RouteSelectDialog::View)
KNOWN(Vexa::Scenes::Drama::UI::RouteSelectDialog::RouteSelectItem)

namespace Vexa::Scenes::Drama::UI::RouteSelectDialog {

using platform::equalIgnoringCase;
using platform::Ref;

namespace {
bool isRead(const std::vector<int>& read, int id) { return std::ranges::find(read, id) != read.end(); }
bool isTop(const std::string& rank) { return equalIgnoringCase(rank, "S") || equalIgnoringCase(rank, "A"); }
}  // namespace

// ---------------------------------------------------------------- the window

Ref<View> View::Create() {
  auto window = CreateBase<View>("ルート選択", "Prefabs/UI/Adv/ui_main_story_window", {});
  // It is left by picking a route.
  if (window) window->BaseWindowView()->GetButton(0)->node().setActive(false);
  return window;
}

// Meant for one call on a window, since cells and the close delegate are added to what is there.
void View::Setup(const SwitchTable& tag_map, const std::vector<int>& alreadyReadIDs,
                 platform::Callback<const std::string&> picked) {
  picked_ = std::move(picked);
  int number = 1;
  for (auto& [key, rows] : tag_map) {
    if (equalIgnoringCase(key, "chapterrank")) {
      addRanks(rows, alreadyReadIDs);
      continue;
    }
    for (auto& [value, route] : rows)
      if (isRead(alreadyReadIDs, route.id)) addRoute("ルート" + std::to_string(number), route.tag);
    // Counts switches, read or not: if only the second has a read route, its title is "ルート2". Read
    // values of the same switch share a number.
    ++number;
  }
  // However it closes, the story has to go on.
  AddCloseWindowDelegate({this, [this] { std::exchange(picked_, nullptr)({}); }});
}

// Whoever has reached the best rank may see them all; the lowest has no route of its own.
void View::addRanks(const SwitchRows& ranks, const std::vector<int>& read) {
  bool topRead = false, topShown = false;
  // Needs a pass of its own, because a read S or A also opens ranks that stand before it.
  for (auto& [rank, route] : ranks) topRead |= isTop(rank) && isRead(read, route.id);
  for (auto& [rank, route] : ranks) {
    if (equalIgnoringCase(rank, "C") || (!topRead && !isRead(read, route.id))) continue;
    if (!isTop(rank)) {
      std::string name = rank;
      std::ranges::transform(name, name.begin(),
                             [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; });
      addRoute("クリアランク" + name, route.tag);
    } else if (!std::exchange(topShown, true)) {
      // S and A share this entry, which leads to the tag of whichever comes first in the map.
      addRoute("クリアランク\nS・A", route.tag);
    }
  }
}

void View::addRoute(const std::string& title, const std::string& tag) {
  auto item =
      RouteSelectItem::Create(title, scrollRect->content(), {}, {this, [this, tag] {
                                                                   // Emptied before CloseWindow, or the close delegate
                                                                   // would send an empty tag after the picked one.
                                                                   std::exchange(picked_, nullptr)(tag);
                                                                   CloseWindow();
                                                                 }});
  hasRoute_ |= static_cast<bool>(item);
}

// ---------------------------------------------------------------- a route

Ref<RouteSelectItem> RouteSelectItem::Create(const std::string& title, const Ref<platform::Node>& root,
                                             const std::string& group, platform::Callback<> onClick) {
  auto item = QRVFW::uGUI::Manager::Create<RouteSelectItem>("Prefabs/UI/Adv/ui_cell_main_item",
                                                            {.root = root, .group = group});
  if (item) item->Setup(title, std::move(onClick));
  return item;
}

void RouteSelectItem::Setup(const std::string& title, platform::Callback<> onClick) {
  using Common::UI::CommonButton::ButtonManager;
  titleText->setText(title);
  ButtonManager::CreateButton(ButtonManager::Type::BlueM, "見る", btnRoot, std::move(onClick));
}

}  // namespace Vexa::Scenes::Drama::UI::RouteSelectDialog

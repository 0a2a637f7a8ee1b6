/*
 * Fetches the player's items and spreads them over four tabs. Starting the scene enters
 * Initialize, which creates the view and sends the request; the reply stores the items and enters
 * ItemList, where the view builds its lists from them. The view keeps one sort order for all the
 * lists and hands each change on to them.
 */
#include "game/rewards/items/item_box_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/api/player/shop.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/styling/styling_scene.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::ItemBox::Scene)
KNOWN(Vexa::Scenes::ItemBox::UI::View)

namespace Vexa::Scenes::ItemBox {

using Common::UI::CommonButton::ButtonManager;
using Footer = Common::UI::Footer::Manager;

// ---------------------------------------------------------------- the layout

void UI::View::awake() {
  // It has no label yet: showSort gives it one when Setup runs.
  sortBtnView = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "", sortBtnBase);
  sortBtnView->Setup("", {this, [this] { OnClickSortButton(); }});
  ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "スタイル強化", enhanceBtnBase,
                              {this, [] { openStyles(); }})
      ->node()
      .rect()
      ->stretch();
}

// Where the materials of styles are used.
void UI::View::openStyles() {
  Util::Sound::Player::PlayOk();
  QRVFW::Scene::Manager::ChangeSceneNoReturn(
      "Styling", std::make_shared<Styling::Argument>(Styling::SceneState::Enhance));
}

void UI::View::Setup() {
  // Runs parallel to `lists`, so the order matters and there must be an entry for each list. The
  // first one, chapterPage, is the page that is opened at the end.
  struct Entry {
    const ItemList::Page& page;
    int itemTab;
  } entries[] = {{chapterPage, 1}, {minigamePage, 2}, {evoMaterialPage, 6}, {otherPage, 5}};
  sortIndex = ItemList::ByLimit;
  showSort();
  for (std::size_t i = 0; i < lists.size(); ++i)
    lists[i].Create(listContent, entries[i].page, entries[i].itemTab, sortIndex);
  // Comes after the loop, so that every list has its items and callbacks before a tab opens.
  lists[0].SetTabSelect();
}

void UI::View::showSort() {
  sortBtnView->SetTwoLineLabel(sortIndex == ItemList::ByLimit ? sortBtnOnStr : sortBtnOffStr);
}

void UI::View::OnClickSortButton() {
  Util::Sound::Player::PlayOk();
  sortIndex = sortIndex == ItemList::ByLimit ? ItemList::ById : ItemList::ByLimit;
  showSort();
  // Every list is told, but a closed one only notes the order and sorts when it is opened.
  for (auto& list : lists) list.SetSortList(sortIndex);
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    mode_.set(State::Initialize);
  });
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 35;
  // When this state is entered again the view is kept, and only the items are asked for anew.
  if (!view_)
    view_ =
        QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/ItemBox/UI/ui_itembox", {.group = GroupName});
  Common::UI::Bars::Show(Footer::NowTab::Menu,
                         {.title = "アイテムBOX", .info = "所持しているアイテムを確認", .help_id = kHelp});
  Util::Sound::Player::PlayHomeBGM();
  Connection::Http::Request(::HttpRequest::Item::ItemListRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Without a reply the mode stays at Initialize and the lists aren't
                               // built.
                               if (!reply) return;
                               // Must come before the change of mode, since the lists read their
                               // items from ItemData when ItemList begins.
                               ItemData::update(reply->item_list);
                               mode_.set(State::ItemList);
                             }});
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::ItemBox

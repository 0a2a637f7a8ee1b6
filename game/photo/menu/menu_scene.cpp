/*
 * Opens the photo menu in two steps. The first builds the view, header and bars and asks the
 * server which buttons carry a mark; the second begins with the reply and gives the buttons their
 * actions. Until then the menu is visible, but its buttons lead nowhere.
 */
#include "game/photo/menu/menu_scene.h"

#include "framework/ui/manager.h"
#include "game/api/player/card.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/photo/album/album_scene.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::CardMenu::Scene)

namespace Vexa::Scenes::CardMenu {

using Footer = Common::UI::Footer::Manager;

void Scene::OnStartScene() {
  // A repeated call ends here, so the background and the view aren't created twice.
  if (std::exchange(isStarted_, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(State::Initialize);
}

void Scene::Initialize_Init() {
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/CardMenu/UI/ui_photo_top_menu",
                                                 {.group = GroupName});
  Common::UI::Header::Manager::Create(Common::UI::Header::TYPE::NORMAL);
  Common::UI::Bars::Show(Footer::NowTab::Photo, {.title = "フォトメニュー", .info = "項目を選択"});
  Util::Sound::Player::PlayHomeBGM();
  // Comes after the view has been created, as the reply writes into it.
  RequestCardMenu();
}

void Scene::RequestCardMenu() {
  Connection::Http::Request(::HttpRequest::Card::CardTopRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               if (reply) {
                                 // Set before the change of mode below, because SetViewInit reads
                                 // both marks when State::CardMenu begins. Without a reply they
                                 // stay false.
                                 view_->isBadgeBox = reply->is_box_badge;
                                 view_->isBadgeAlbum = reply->is_album_badge;
                                 if (reply->is_album_badge) PhotoAlbum::Scene::removeResCardBadgeResponse();
                                 Footer::SetFootStatus(reply->footer);
                               }
                               // Without the marks the buttons lead on all the same.
                               mode_.set(State::CardMenu);
                             }});
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::CardMenu

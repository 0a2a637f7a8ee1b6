/*
 * Runs the album screen: start builds background, view and bars, then Connect gets the list of new
 * photos and ViewInit hands it to the view. The list is static and outlives the scene, so a later
 * visit goes on with what is left of it.
 */
#include "game/photo/album/album_scene.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::PhotoAlbum::Scene)

namespace Vexa::Scenes::PhotoAlbum {

void Scene::OnStartScene() {
  // A second call would build the screen again.
  if (std::exchange(isStarted_, true)) return;
  constexpr int kHelp = 21;
  Common::UI::SystemBG::View::Create(GroupName);
  view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/PhotoAlbum/UI/ui_photo_album",
                                                 {.group = GroupName});
  Common::UI::Header::Manager::Create(Common::UI::Header::TYPE::NORMAL);
  Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::Photo,
                         {.title = "フォトアルバム", .info = "獲得したフォトを確認", .help_id = kHelp});
  Util::Sound::Player::PlayHomeBGM();
  mode_.set(State::Connect);
}

// A kept reply skips the request; null, as after removeResCardBadgeResponse, asks the server.
void Scene::Connect_Init() { resCardBadgeResponse ? mode_.set(State::ViewInit) : HttpPhotoAlbumBadge(); }

void Scene::HttpPhotoAlbumBadge() {
  Connection::Http::Request(::HttpRequest::Card::CardAlbumRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Without a reply nothing is new, and the next visit asks again.
                               resCardBadgeResponse = reply;
                               // Set even when the reply is null, so the album opens all the same.
                               mode_.set(State::ViewInit);
                             }});
}

void Scene::ViewInit_Init() {
  view_->SetCardList(resCardBadgeResponse);
  mode_.set(State::ViewList);
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::PhotoAlbum

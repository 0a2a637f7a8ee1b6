/*
 * Shows the photos the player owns, either all of them or those of one idol. ReceiveArgument has
 * to come before the start, because the idol's id decides what is requested, which list is shown
 * and where the back button leads. OnStartScene leads to Initialize_Init, which builds the screen
 * and sends the request, and its answer, good or bad, opens the list.
 */
#include "game/photo/box/box_scene.h"

#include <charconv>

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/api/player/card.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/context.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::PhotoBox::Scene)

namespace Vexa::Scenes::PhotoBox {

using QRVFW::Scene::Manager;

// What names no idol shows all photos.
void Scene::ReceiveArgument(const std::string&, const std::string& idol) {
  int id = 0;
  auto* end = idol.data() + idol.size();
  auto [rest, error] = std::from_chars(idol.data(), end, id);
  // The whole text has to be a number: "12a" leaves a rest and an empty text gives an error, so
  // both end up as 0. So does a number without an idol in the master data.
  bool isIdol = error == std::errc() && rest == end && Context::data().basedata()->GetCharaBase(id);
  charaId = isIdol ? id : 0;
}

void Scene::OnStartScene() {
  // A second call does nothing; otherwise the screen would be built and the request sent again.
  if (std::exchange(isStarted_, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(Status::Initialize);
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 20;
  auto screen = QRVFW::uGUI::Manager::Create("Prefabs/Scenes/PhotoBox/UI/ui_photo_box", {.group = GroupName});
  view_ = screen->componentBelow<PhotoStrengthen::UI::OwnPhotos>();
  Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::Photo,
                         {.title = "フォトＢＯＸ",
                          .info = "所持しているフォトを確認",
                          .back = {this,
                                   [this] {
                                     Util::Sound::Player::PlayCancel();
                                     OnBackSceneCallback();
                                   }},
                          .help_id = kHelp});
  Common::UI::Header::Manager::HidePlayer();
  Util::Sound::Player::PlayHomeBGM();
  RequestPhotoBox();
}

void Scene::RequestPhotoBox() {
  platform::Array<int> idols;
  // Left empty, the list asks for the photos of all idols.
  if (charaId) idols.push_back(charaId);
  Connection::Http::Request(::HttpRequest::Card::CardBoxRequest::Create(idols),
                            {this, [this](auto& reply, int, auto&) {
                               // Without a reply the photos are there, only none is marked as new.
                               if (reply && !reply->badge_list.empty()) {
                                 // A set, so a photo named twice is kept once and isNew can look
                                 // it up quickly.
                                 for (auto& badge : reply->badge_list) badgeList.insert(badge->card_id);
                                 Common::UI::Footer::Manager::Refresh();  // they have been seen
                               }
                               // Stands outside the condition, so that a failed request still
                               // brings up the list.
                               mode_.set(Status::PhotoList);
                             }});
}

void Scene::PhotoList_Init() {
  view_->switchesPicture = true;
  // Set before SetUp, along with switchesPicture, so the list has both when it is filled. The
  // marks are complete by now, as this state follows the reply.
  view_->isNew = [this](int id) { return badgeList.contains(id); };
  view_->SetUp(charaId ? CardData::getListByIdolId(charaId) : CardData::getList());
}

void Scene::OnBackSceneCallback() const {
  // With an idol the player came from another screen and returns there; without one the way leads
  // to the card menu.
  if (charaId)
    Manager::BackSceneResultNothing();
  else
    Manager::ChangeSceneNoReturn("CardMenu");
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::PhotoBox

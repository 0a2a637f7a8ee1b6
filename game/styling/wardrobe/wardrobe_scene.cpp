/*
 * Puts up the page on which the player dresses the idols, and fills it with what the server says
 * is new. OnStartScene lays the background and a hidden webcam picture, then moves the mode to
 * Initialize; Initialize_Init builds the view and the bars and sends the request. The reply goes
 * to the view through Setup, and after that the mode reaches Main, whether or not the server
 * answered. Leaving runs through the back button of the bars, while OnDestroyScene saves the
 * view's data.
 */
#include "game/styling/wardrobe/wardrobe_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/handover.h"
#include "game/guide/free_guide.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::StylingAvatar::Scene)

namespace Vexa::Scenes::StylingAvatar {

using Maker = QRVFW::uGUI::Manager;
using Footer = Common::UI::Footer::Manager;
using Sound = Util::Sound::Player;

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    webcam = Maker::Create("Prefabs/Common/UI/ui_webcam_tex", {.group = GroupName});
    // It stays hidden until the view's onSwitchWebcam reports true.
    webcam->setActive(false);
    mode_.set(SubState::Initialize);
  });
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 24;
  view_ = Maker::Create<UI::AvatarView>("Prefabs/Scenes/StylingAvatar/ui_avatar", {.group = GroupName});
  view_->onSwitchWebcam = {this, [this](bool isOn) { webcam->setActive(isOn); }};
  Common::UI::Bars::Show(Footer::NowTab::Style, {.title = "着せ替え",
                                                 .info = "アイドルを着せ替え",
                                                 .back = {this,
                                                          [] {
                                                            Sound::PlayCancel();
                                                            leave();
                                                          }},
                                                 .help_id = kHelp});
  view_->Init();
  Sound::PlayHomeBGM();
  RequestCostumes();
}

void Scene::RequestCostumes() {
  Connection::Http::Request(::HttpRequest::Chara::CharaCostumeRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Without a reply the costumes are there, only none is marked as new.
                               UI::ViewData isNew;
                               if (reply) {
                                 // The order matters: the first list fills charaBadgeList, the
                                 // second costumeBadgeList.
                                 isNew = {reply->badge_chara_list, reply->badge_costume_list};
                                 Footer::SetFootStatus(reply->footer);
                               }
                               // Init has run before the request was sent, so the view is ready
                               // for its data here.
                               view_->Setup(std::move(isNew));
                               constexpr int kGuide = 11030;
                               Training::ShowFreeGuide(kGuide, {});
                               mode_.set(SubState::Main);
                             }});
}

// The player may have looked at other screens meanwhile, so what counts is where the way back leads.
void Scene::leave() {
  // There may be no scene before this one, or one without a backID, so both are checked before the
  // text is compared.
  auto before = QRVFW::Scene::Manager::Peek();
  if (before && before->backID && before->backID->text() == "Training.MemberProduce")
    Training::MemberProduce::HandOver::isFromAvatarScene = true;
  QRVFW::Scene::Manager::BackSceneResultNothing();
}

void Scene::OnDestroyScene() {
  // The view is missing if the scene goes before Initialize_Init has run.
  if (view_) view_->SaveData();
  Common::UI::Bars::End(GroupName);
}

}  // namespace Vexa::Scenes::StylingAvatar

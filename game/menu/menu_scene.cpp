/*
 * Opens the main menu in two steps. The first start puts up the background and enters Initialize,
 * which builds the view and the bars and asks the server for the menu. Whatever the answer, Main
 * follows, and only there are the buttons built from the list in the view and the bars started.
 */
#include "game/menu/menu_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::MainMenu::Scene)

namespace Vexa::Scenes::MainMenu {

using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;
using Sound = Util::Sound::Player;
using Title = Common::UI::HeadTitle::Manager;

void Scene::OnStartScene() {
  // Exchange gives the old value: false on the first start, true on later ones, which so don't
  // build the scene twice.
  if (std::exchange(isStarted, true)) return;
  Common::UI::SystemBG::View::Create(GroupName);
  mode_.set(SubState::Initialize);
}

void Scene::Initialize_Init() {
  ui_view_ =
      QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/MainMenu/UI/ui_main_menu", {.group = GroupName});
  Footer::Create(Footer::NowTab::Menu);
  Header::Create(Common::UI::Header::TYPE::NORMAL);
  Title::Create({.title = "メインメニュー",
                 .info = "項目を選択",
                 .back = {this, [this] {
                            Sound::PlayCancel();
                            QRVFW::Scene::Manager::BackSceneResultNothing();
                          }}});
  Sound::PlayHomeBGM();
  requestMenu();
}

void Scene::requestMenu() {
  // Emptied first, so that after a failed request Setup finds no entries and builds no buttons.
  ui_view_->menuList = {};
  Connection::Http::Request(::HttpRequest::Menu::MenuRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               if (reply) {
                                 ui_view_->menuList = reply->menu_list;
                                 Footer::SetFootStatus(reply->footer);
                               }
                               // Without a menu there is still a way on.
                               mode_.set(SubState::Main);
                             }});
}

void Scene::Main_Init() {
  // Reads menuList, so it has to wait for the reply.
  ui_view_->Setup();
  Footer::Start();
  Header::Start();
  Title::Start();
}

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::MainMenu

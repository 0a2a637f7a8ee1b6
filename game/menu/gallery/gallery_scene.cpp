#include "game/menu/gallery/gallery_scene.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/menu/gallery/movie_dialog.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Gallery::Scene)
KNOWN(Vexa::Scenes::Gallery::UI::View)

namespace Vexa::Scenes::Gallery {

using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;
using Title = Common::UI::HeadTitle::Manager;

// ---------------------------------------------------------------- what it shows

void UI::View::Setup() {
  movieList.Setup(content.movieListCont, viewData.res->gallery_list,
                  {this, [this](const Movie& movie) { OnMovieItem(movie); }});
}

void UI::View::OnMovieItem(const Movie& movie) {
  if (movie) MovieDialog::UI::MovieDialogView::Create(*movie)->OpenWindow();
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  onStartSceneOnce.exec([this] {
    Common::UI::SystemBG::View::Create(GroupName);
    mode_.set(SubState::Initialize);
  });
}

void Scene::Initialize_Init() {
  constexpr int kHelp = 36;
  if (!view_) {
    view_ = QRVFW::uGUI::Manager::Create<UI::View>("Prefabs/Scenes/Gallery/ui_gallery", {.group = GroupName});
    view_->Init();
  }
  Footer::Create(Footer::NowTab::Menu);
  Footer::Start();
  Header::Create(Common::UI::Header::TYPE::SIMPLE);
  Header::Start();
  Title::Create({.title = "ギャラリー",
                 .info = "見たい項目を選択",
                 .back = {this,
                          [this] {
                            Util::Sound::Player::PlayCancel();
                            QRVFW::Scene::Manager::BackSceneResultNothing();
                          }},
                 .help_id = kHelp});
  Title::Start();
  Connection::Http::Request(::HttpRequest::Menu::GalleryRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               if (!reply) return;
                               Footer::SetFootStatus(reply->footer);
                               view_->SetData(reply);
                               mode_.set(SubState::List);
                             }});
}

void Scene::List_Init() { view_->Setup(); }

void Scene::OnDestroyScene() {
  QRVFW::uGUI::Manager::ClearGroup(GroupName);
  Footer::Dispose();
  Header::Dispose();
  Title::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Gallery

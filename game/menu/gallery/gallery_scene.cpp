/*
 * Asks the server for the movies and shows them. OnStartScene sets the mode to Initialize, where
 * the view is made and the request goes out; the reply moves the mode to List, where the view
 * builds its lines. SetData has to come before that change, because Setup reads the entries from
 * viewData.
 */
#include "game/menu/gallery/gallery_scene.h"

#include "framework/ui/manager.h"
#include "game/data/connection.h"
#include "game/menu/gallery/movie_dialog.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/system_bg.h"

KNOWN(Vexa::Scenes::Gallery::Scene)
KNOWN(Vexa::Scenes::Gallery::UI::View)

namespace Vexa::Scenes::Gallery {

using Footer = Common::UI::Footer::Manager;

// ---------------------------------------------------------------- what it shows

void UI::View::Setup() {
  movieList.Setup(content.movieListCont, viewData.res->gallery_list,
                  {this, [this](const Movie& movie) { OnMovieItem(movie); }});
}

void UI::View::OnMovieItem(const Movie& movie) {
  // An entry may be null, and only a real one can be dereferenced for its dialog.
  if (movie) MovieDialog::UI::MovieDialogView::Create(*movie)->OpenWindow();
}

// ---------------------------------------------------------------- the scene

void Scene::OnStartScene() {
  // Guarded, so a repeated start neither adds a second background nor loads again.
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
  Common::UI::Bars::Show(Footer::NowTab::Menu,
                         {.title = "ギャラリー", .info = "見たい項目を選択", .help_id = kHelp});
  Connection::Http::Request(::HttpRequest::Menu::GalleryRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // Without a reply the mode stays at Initialize, and Setup never
                               // meets missing data.
                               if (!reply) return;
                               Footer::SetFootStatus(reply->footer);
                               view_->SetData(reply);
                               mode_.set(SubState::List);
                             }});
}

void Scene::List_Init() { view_->Setup(); }

void Scene::OnDestroyScene() { Common::UI::Bars::End(GroupName); }

}  // namespace Vexa::Scenes::Gallery

#pragma once

#include "framework/scene/page.h"
#include "game/firstrun/choice_view.h"
#include "game/firstrun/choice_windows.h"
#include "game/ui/movie/movie_show.h"

namespace Vexa::Scenes::Tutorial::CharaSelect {

// The player chooses a first idol, and gets a photo of hers.
class Scene final : public QRVFW::Scene::Page {
 public:
  STATES(State, None, Wait, Main)
  static constexpr const char* GroupName = "CharaSelect";

  void OnInitScene() override;
  void OnStartScene() override;
  void OnDestroyScene() override;

  void Wait_Proc();
  void Main_Init();

  void RequestCharaSelect(int chara);
  void OpenMvGallery(const Gallery::UI::Movie& movie);
  // The movie of a unit's page. Unless it is forced, it plays only once.
  void OpenMvView(int page, bool force);
  void CreateMovie(const std::string& file);

 private:
  void requestOffer();
  void loadLogos();
  void confirmChoice();
  void welcome(const ::HttpRequest::Tutorial::CharaSelectResponse& reply, int chara);
  void openMovieList();

  QRVFW::Scene::PageMode<State> mode_{*this};
  platform::Shared<::HttpRequest::Tutorial::CharaSelectInfoResponse> resCharaSelect;
  platform::Ref<UI::View> ui_view_;
  platform::Ref<MvWindow::UI::View> mvwindow_view;
  UI::View::Logos _logo_list;
  int isFinishedLoadCount = 0;  // logos that are still to come
  bool isStarted = false, isFinishedRequest = false, is_sending_charaselect = false;
  std::vector<int> mv_view_page;  // whose movie has been seen
  platform::Ref<Common::UI::CRIMovieCanvas> movCanvas;
};

}  // namespace Vexa::Scenes::Tutorial::CharaSelect

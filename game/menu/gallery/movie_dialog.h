#pragma once

#include "game/menu/gallery/movie_list.h"
#include "game/ui/movie/movie_canvas.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::Gallery::MovieDialog::UI {

// All about one movie, which can be played, and deleted from the device:
//
//   MovieDialogView::Create(*movie)->OpenWindow();
class MovieDialogView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, iconImg, fileSizeText, memberText, infoText)
  using Movie = ::HttpRequest::Menu::SvGallery;

  static platform::Ref<MovieDialogView> Create(const Movie& movie);

  static std::string GetFileName(const Movie& movie) { return movie.file + ".usm"; }
  static std::uint64_t GetDownLoadSize(const std::string& file);
  // It takes room on the device; what came with the game doesn't count.
  static bool IsExistsMovie(const std::string& file);
  // Three names to a line.
  static std::string GetMembers(const ::HttpRequest::Array<int>& idols);

  // `started` hears whether the movie plays; nobody hears of an unknown one.
  void OpenMvView(const std::string& file, const platform::Callback<bool>& started);

 private:
  void Setup(const Movie& movie);
  void SetRemoveActive(const std::string& file);
  void OnRemoveMovieCache(const Movie& movie);
  void OnPlayMovie(const Movie& movie);

  platform::Ref<platform::RawImage> iconImg;
  platform::Ref<platform::Text> fileSizeText, memberText, infoText;
  platform::Ref<Common::UI::CRIMovieCanvas> movCanvas;  // a movie is about to play, or plays
};

}  // namespace Vexa::Scenes::Gallery::MovieDialog::UI

#pragma once

#include "game/menu/gallery/movie_list.h"

namespace Vexa::Scenes::Gallery::UI {

// The movies that the server lists. A tap on one opens its dialog.
class View final : public platform::Component {
 public:
  struct Content {
    FIELDS(movieListCont, tabBase)
    MovieList::Content movieListCont;
    platform::Ref<platform::Node> tabBase;  // for a second kind of entries
  };
  struct Data {
    std::shared_ptr<::HttpRequest::Menu::GalleryResponse> res;
  };
  FIELDS(content)

  Data viewData;
  void Init() {}
  void SetData(std::shared_ptr<::HttpRequest::Menu::GalleryResponse> reply) {
    viewData.res = std::move(reply);
  }
  void Setup();
  void OnMovieItem(const Movie& movie);

 private:
  Content content;
  MovieList movieList;
};

}  // namespace Vexa::Scenes::Gallery::UI

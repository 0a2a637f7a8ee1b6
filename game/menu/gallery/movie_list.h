#pragma once

#include <array>

#include "game/api/player/menu.h"
#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// Movies to choose from, three to a line. The gallery shows them, and so may any window:
//
//   list.Setup({.listBase = scroll->content()}, movies, {this, [this](auto& movie) { play(*movie); }});

namespace Vexa::Scenes::Gallery::UI {

using Movie = platform::Shared<::HttpRequest::Menu::SvGallery>;
using Movies = ::HttpRequest::Records<::HttpRequest::Menu::SvGallery>;
using MovieAct = platform::Callback<const Movie&>;

// The picture and the title of one movie.
class CellMovieItem final : public platform::Component {
 public:
  struct Content {
    FIELDS(img, txt, badgeBase)
    platform::Ref<platform::RawImage> img;
    platform::Ref<platform::Text> txt;
    platform::Ref<platform::Node> badgeBase;
  };
  FIELDS(content)

  Movie viewData;  // what it shows; none before the first movie
  void SetData(const Movie& movie);
  void SetTexture(const std::string& name);
  void SetText(const std::string& text);
  void Clear() { viewData = nullptr; }

 private:
  Content content;
};

// One line. Its buttons are hidden until they get a movie.
class MovieLineView final : public platform::Component {
 public:
  struct Content {
    FIELDS(lineList)
    std::vector<platform::Ref<platform::Button>> lineList;
  };
  FIELDS(content)

  void Create(const MovieAct& onClick);
  void SetData(int index, const Movie& movie);

 private:
  Content content;
  std::vector<platform::Ref<CellMovieItem>> itemList;
};

class MovieList {
 public:
  static constexpr int kColumns = 3;
  struct Content {
    FIELDS(listBase, listObj)
    platform::Ref<platform::Node> listBase, listObj;  // what holds the lines, and what shows them
  };

  std::vector<Movie> dataList;
  void Setup(const Content& content, const Movies& movies, const MovieAct& onClick);
  // Those of the entries that are movies.
  static std::vector<Movie> GetList(const Movies& entries);
};

}  // namespace Vexa::Scenes::Gallery::UI

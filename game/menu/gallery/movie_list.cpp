/*
 * Lays the movies out in lines and reports which one is tapped. MovieList::Setup keeps the entries
 * that are movies, makes a line whenever the column is back at 0, and gives each movie to the next
 * cell. Create has to come before SetData on a line, since it makes the cells that SetData looks
 * up by index.
 */
#include "game/menu/gallery/movie_list.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"

KNOWN(Vexa::Scenes::Gallery::UI::CellMovieItem)
KNOWN(Vexa::Scenes::Gallery::UI::MovieLineView)

namespace Vexa::Scenes::Gallery::UI {

using Objects = QRVFW::uGUI::Manager;

// ---------------------------------------------------------------- one movie

void CellMovieItem::SetData(const Movie& movie) {
  viewData = movie;
  SetTexture(movie->thumbnail);
  SetText(movie->title);
}

void CellMovieItem::SetTexture(const std::string& name) {
  // Without a name or an image the cell keeps the look of its prefab.
  if (name.empty() || !content.img) return;
  content.img->setEnabled(false);
  Util::Loader::Manager::LoadTexture(name + ".png", {}, content.img);
}

void CellMovieItem::SetText(const std::string& text) {
  if (!text.empty() && content.txt) content.txt->setText(text);
}

// ---------------------------------------------------------------- a line

void MovieLineView::Create(const MovieAct& onClick) {
  for (auto& button : content.lineList) {
    auto cell = Objects::Create<CellMovieItem>("Prefabs/Scenes/Gallery/cell_gallery_movie_image",
                                               {.root = &button->node()});
    // The movie is read from the cell at the tap and not now, so the handler can be added before
    // SetData has filled the cell.
    button->onClick().add({cell.get(), [cell, onClick] { onClick(cell->viewData); }});
    // Hidden until SetData fills the place, so a last line with two movies shows no empty third
    // one.
    button->node().setActive(false);
    itemList.push_back(cell);
  }
}

void MovieLineView::SetData(int index, const Movie& movie) {
  content.lineList.at(index)->node().setActive(true);
  itemList.at(index)->SetData(movie);
}

// ---------------------------------------------------------------- all of them

std::vector<Movie> MovieList::GetList(const Movies& entries) {
  constexpr int kMovie = 1;
  std::vector<Movie> movies;
  for (auto& entry : entries)
    if (entry && entry->type == kMovie) movies.push_back(entry);
  return movies;
}

void MovieList::Setup(const Content& content, const Movies& movies, const MovieAct& onClick) {
  dataList = GetList(movies);
  platform::Ref<MovieLineView> line;
  int column = 0;
  for (auto& movie : dataList) {
    // With three columns, eight movies take the columns 0 1 2 0 1 2 0 1, so lines begin at the
    // movies 0, 3 and 6. An empty list makes no line.
    if (column == 0) {
      line = Objects::Create<MovieLineView>("Prefabs/Scenes/Gallery/ui_cell_gallery_movie",
                                            {.root = content.listBase});
      line->Create(onClick);
    }
    line->SetData(column, movie);
    column = (column + 1) % kColumns;
  }
}

}  // namespace Vexa::Scenes::Gallery::UI

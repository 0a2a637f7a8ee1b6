/*
 * Tests the gallery in three places: which entries become buttons and what a tap reports, whether
 * the films of the prefab overlap on a narrowed screen, and how the names of idols are joined into
 * lines.
 */
#include <gtest/gtest.h>

#include "framework/ui/testing/screen_test.h"
#include "game/data/testing/master_data.h"
#include "game/menu/gallery/movie_dialog.h"
#include "platform/services/testing/phone.h"

namespace Vexa::Scenes::Gallery {
namespace {

class GalleryTest : public QRVFW::uGUI::ScreenTest {};

TEST_F(GalleryTest, ListsMoviesThreeToALine) {
  UI::Movies entries(0);
  for (int i = 0; i < 9; ++i) {
    auto entry = std::make_shared<::HttpRequest::Menu::SvGallery>();
    entry->id = i;
    entry->type = i == 1 ? 2 : 1;  // something else than a movie
    entries.push_back(entry);
  }
  // A null entry has to be skipped like the one of type 2, which leaves eight movies in lines of
  // 3, 3 and 2.
  entries.push_back(nullptr);
  auto base = platform::Node::create("list", QRVFW::uGUI::Manager::Root());
  std::vector<int> opened;
  UI::MovieList list;
  list.Setup({.listBase = base}, entries,
             {base.get(), [&](const UI::Movie& movie) { opened.push_back(movie->id); }});

  ASSERT_EQ(base->children().size(), 3u);
  auto buttons = base->componentsBelow<platform::Button>();
  EXPECT_EQ(buttons.size(), 8u);  // the place after the last movie is hidden
  for (auto& button : buttons) button->click();
  // Id 1 is absent, and the order shows that each button reports its own movie.
  EXPECT_EQ(opened, (std::vector{0, 2, 3, 4, 5, 6, 7, 8}));
}

TEST_F(GalleryTest, FilmsLieSideBySideBesideANotch) {
  auto phone = std::make_unique<platform::Phone>();
  // 64 are lost on either side, which leaves a width of 1206.
  phone->area = {64, 0, 1334 - 2 * 64, 750};
  platform::DeviceService::set(std::move(phone));
  auto films =
      QRVFW::uGUI::Manager::Create("Prefabs/Scenes/Gallery/ui_gallery")->find("list/view/content/film");
  platform::DeviceService::set(nullptr);
  // The layout needs frames to run before positions can be read.
  frames(2);
  auto distance = films->find("middle")->position().x - films->find("left")->position().x;
  EXPECT_GE(distance, films->find("left")->rect()->width());
}

TEST_F(GalleryTest, NamesThreeIdolsInALine) {
  addMasterData(R"({"Character": [{"id": 1, "name": "A"}, {"id": 2, "name": "B"}, {"id": 3, "name": "C"},
                                  {"id": 4, "name": "D"}]})");
  using Dialog = MovieDialog::UI::MovieDialogView;
  // The unknown 99 is not counted, so C is still the third name and the line breaks before D.
  EXPECT_EQ(Dialog::GetMembers({1, 2, 99, 3, 4}), "A　B　C\nD");
  EXPECT_EQ(Dialog::GetMembers({}), "");
}

}  // namespace
}  // namespace Vexa::Scenes::Gallery

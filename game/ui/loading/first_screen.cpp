/*
 * Shows the idols of one unit at a time, with arrows to turn the pages, while files are
 * downloaded. SetStatus makes the arrows, asks for the unit logos and builds the current page, and
 * from then on an arrow goes through turn to SetupGroup, which builds the page anew. _load_count
 * holds the logos still on their way and, with _is_setup, decides when the screen may appear. The
 * logos share one loader group, which destroy gives back.
 */
#include "game/ui/loading/first_screen.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/data/base_data_manager.h"
#include "game/data/chara_data.h"
#include "game/data/context.h"
#include "platform/assets/asset.h"
#include "platform/ui/controls/button.h"

KNOWN(Vexa::Common::UI::DownloadFirst::CharaItem::View)
KNOWN(Vexa::Common::UI::DownloadFirst::View)

namespace Vexa::Common::UI::DownloadFirst {

using platform::Node;
using platform::Ref;
using Util::Loader::Manager;

namespace {

constexpr const char* kGroup = "FirstDownLoadScene";
constexpr int kLogoIcons = 10002;  // in the master data

struct Page {
  int unit;
  std::vector<int> idols;
};
// Idols stand in the order in which they are shown. Units count from 1, but group_num is an index
// into this list from 0.
const std::vector<Page> kPages = {
    {1, {2, 3, 1, 4, 5}}, {2, {6, 7, 9, 8}}, {3, {10, 11, 12, 13}}, {4, {15, 14, 16}}, {5, {18, 17}},
};

// Place 0 is skipped, as the lists are by unit from 1.
void showUnit(const std::vector<Ref<Node>>& objects, int unit) {
  for (std::size_t i = 1; i < objects.size(); ++i) objects[i]->setActive(static_cast<int>(i) == unit);
}

}  // namespace

void CharaItem::View::SetChara(int chara_id, int group_id) {
  auto master = Context::data().basedata();
  auto chara = CharaData::getByCharaId(chara_id);
  auto idol = chara ? chara->base_data : master->GetCharaBase(chara_id);
  auto group = master->GetCharaGroupBase(chara_id);
  name->setText(idol ? idol->name : std::string());
  name_sub->setText(group ? group->name_sub : std::string());
  // The pictures are built in, so they need no download: alias a1 gives img_sd_l_a1_01_0 and
  // img_sd_l_a1_02_0. Without a picture the image is switched off.
  auto show = [&](const Ref<platform::RawImage>& image, const char* pose) {
    auto picture = !idol ? nullptr
                         : platform::AssetType<platform::Texture>::builtIn(
                               "Images/UI/UICharaTex/SDL/img_sd_l_" + idol->alias + pose);
    image->setTexture(picture);
    image->setEnabled(picture != nullptr);
  };
  show(imageA, "_01_0");
  show(imageB, "_02_0");
  showUnit(unit_info_obj, group_id);
}

void View::destroy() { Manager::UnLoadGroup(kGroup); }

void View::Entry(platform::Callback<> ended) {
  SimpleAnimView::Entry(std::move(ended));
  download_view->Entry();
}

void View::SetStatus() {
  // Stays false until each logo has been asked for, or one that arrives at once could bring the
  // count to 0 too early.
  _is_setup = false;
  auto arrow = [this](const Ref<Node>& place, int pages) {
    // The screen may be set up again, and a second arrow in the same place would turn two pages a
    // tap.
    if (!place->children().empty()) return;
    auto made = QRVFW::uGUI::Manager::Create("Prefabs/UI/Common/ui_btn_arrow_01", {.root = place});
    if (made) made->component<platform::Button>()->onClick().add({this, [this, pages] { turn(pages); }});
  };
  arrow(left_arrow, -1);
  arrow(right_arrow, 1);
  for (const Page& page : kPages) {
    auto icon = Context::data().basedata()->GetIconBase(kLogoIcons, page.unit);
    if (!icon || page.unit >= static_cast<int>(_unit_logo_list.size())) continue;
    _unit_logo_list[page.unit]->setEnabled(false);
    // Counted before the request, as the answer may come during the call. Success and failure both
    // count down, so a missing logo can't hold up the screen.
    ++_load_count;
    Manager::LoadTexture(icon->file + ".png", kGroup, _unit_logo_list[page.unit],
                         {this, [this](auto&&) { --_load_count; }}, {this, [this] { --_load_count; }});
  }
  SetupGroup();
  _is_setup = true;
}

void View::turn(int pages) {
  // Adding the size first keeps the step back from page 0 in range: (0 + 5 - 1) % 5 is 4, and (4 +
  // 5 + 1) % 5 is 0.
  group_num = (group_num + kPages.size() + pages) % kPages.size();
  SetupGroup();
}

void View::SetupGroup() {
  // Walks a copy, since removing a child changes the list itself.
  for (Node* child : std::vector(character_root->children())) child->remove();
  const Page& page = kPages[group_num];
  for (int idol : page.idols)
    if (auto item = QRVFW::uGUI::Manager::Create<CharaItem::View>("Prefabs/UI/Loading/ui_loading_chara_item",
                                                                  {.root = character_root}))
      item->SetChara(idol, page.unit);
  showUnit(unit_info_obj, page.unit);
}

}  // namespace Vexa::Common::UI::DownloadFirst

/*
 * Lets a new player look through the units page by page and open the profile of an idol.
 * SetGroupCharaList builds one page and one logo for each unit, and a cell for each idol. Cells
 * are numbered through all units, and that number leads to the idol's ids and text, to her page
 * and to the selection. Arrows and logos only move the scroll; update notices the new page and
 * adjusts marks and idols. A tap opens the profile dialog, whose buttons lead on to the
 * neighbours.
 */
#include "game/firstrun/choice_view.h"

#include <algorithm>

#include "framework/ui/manager.h"
#include "game/chara/host_idol.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/cards/card_image.h"

KNOWN(Vexa::Scenes::Tutorial::CharaSelect::UI::View)

namespace Vexa::Scenes::Tutorial::CharaSelect::UI {

using Buttons = Common::UI::CommonButton::ButtonManager;
using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;
using platform::Button;
using platform::Ref;
using Vexa::Sound::SE;

constexpr const char* kHerself = "bg_character/mask/idol";  // in the cell of an idol

void View::awake() {
  addArrow(ui_arrow_left_root, -1);
  addArrow(ui_arrow_right_root, 1);
  // The page is read when the button is pressed, so the movie is that of the unit then in view.
  auto movies = Buttons::CreateButton(Buttons::Type::BlueLL, "MVをチェック", null_ui_mv_btn,
                                      {this, [this] { onClickOpenMovie(_page_scroll->PageNum(), true); }});
  movies->node().rect()->stretch();
}

void View::addArrow(const Node& root, int way) {
  auto arrow = Maker::Create<Button>("Prefabs/UI/Common/ui_btn_arrow_01", {.root = root});
  arrow->onClick().add({this, [this, way] {
                          Sound::Play(SE::SE_00_0007);
                          way < 0 ? _page_scroll->PagePrev() : _page_scroll->PageNext();
                        }});
}

// ---------------------------------------------------------------- what stands there

void View::SetGroupCharaList(const Units& units, std::vector<ExUnitData> movies, Logos logos,
                             std::string group) {
  // Kept because GetSelectPage counts through these units to find an idol's page.
  _unit_list = units;
  _ex_unit_list = std::move(movies);
  _logo_tex_list = std::move(logos);
  _ab_group = std::move(group);
  for (int unit = 0; auto& offered : units) {
    // The node from the template serves as the pattern for each page. It is removed only after the
    // loop and after its width has been read.
    auto page = platform::Node::copy(ui_character_list_root, ui_character_scroll->content());
    page->setActive(true);
    addLogo(unit);
    int place = 0, count = static_cast<int>(offered->list.size());
    for (auto& idol : offered->list) addIdol(page, *idol, unit, place++, count);
    ++unit;
  }
  // As wide as its layout will make it, so that the first page is seen from the beginning.
  ui_character_scroll->content()->rect()->setWidth(ui_character_list_root->rect()->width() *
                                                   static_cast<float>(units.size()));
  ui_character_list_root->setActive(false);
  ui_character_list_root->remove();
  // Reset comes after the pages exist and the pattern is gone, so that it doesn't meet the pattern
  // among them.
  _page_scroll->Reset();
  SetPage(0);
  for (auto& animator : {ui_mv_btn_anim_root, ui_mv_btn_anim_root_l, ui_mv_btn_anim_root_r})
    animator->setTrigger("entry");
}

void View::addLogo(int unit) {
  auto mark = Maker::Create("Prefabs/UI/Tutorial/ui_unit_logo_item", {.root = ui_page_list_root});
  mark->find("base/select_frame")->setActive(false);
  auto logo = mark->find("base/logo")->component<platform::RawImage>();
  auto place = static_cast<std::size_t>(unit);
  // There may be fewer logos than units, or empty ones. The image is then switched off, but the
  // mark can still be pressed.
  bool hasLogo = place < _logo_tex_list.size() && _logo_tex_list[place];
  logo->setEnabled(hasLogo);
  if (hasLogo) logo->setTexture(_logo_tex_list[place]);
  // The children are numbered from 1: unit 0 shows team_color_01. A unit without such a child gets
  // no colour.
  if (auto colour = mark->find("base/root_team_color/team_color_0" + std::to_string(unit + 1)))
    colour->setActive(true);
  mark->component<Button>()->onClick().add({this, [this, unit] {
                                              Sound::PlayOk();
                                              _page_scroll->SetPage(unit);
                                            }});
  // The position in this list is the unit's number; SetPage relies on that.
  _page_mark.push_back(mark);
}

void View::addIdol(const Node& page, const ::HttpRequest::Chara::SvCharaSelect& idol, int unit, int place,
                   int count) {
  // Five fill a page; fewer are larger, with more room between them.
  constexpr float kColumn = 236, kRoom = 36, kGrowth = 0.04f, kMost = 5;
  // Taken before the cell is added, so it is the cell's own place in the list, counted through all
  // units.
  int index = static_cast<int>(_chara_object_list.size());
  auto cell = Maker::Create("Prefabs/UI/Common/cell_character_item", {.root = page});
  // With three idols two are missing: the scale is 1.08 and the distance 236 + 72 = 308, so they
  // stand at -308, 0 and 308. With five the distance is 236, from -472 to 472. More than five are
  // not made smaller.
  float missing = std::max(0.f, kMost - static_cast<float>(count)), scale = 1 + kGrowth * missing;
  cell->setLocalScale({scale, scale, 1});
  float fromMiddle = static_cast<float>(place) - static_cast<float>(count - 1) / 2;
  cell->rect()->setAnchoredPosition(
      {fromMiddle * (kColumn + kRoom * missing), cell->rect()->anchoredPosition().y});

  auto chara = CharaData::getByCharaId(idol.chara);
  // An unknown character still gets a cell, without a name or a figure, so that the numbering
  // holds.
  std::string name = chara ? chara->base_data->name : "";
  std::ranges::replace(name, ' ', '\n');  // her plate is higher than wide
  cell->find("name/txt_name")->component<platform::Text>()->setText(name);
  if (chara && !chara->base_data->alias.empty())
    cell->find(kHerself)->component<Common::HostIdol>()->show(chara->base_data->alias);
  cell->find("frame_cell_chara")->setActive(false);
  showOnly(cell->find("bg_character/mask/line_color"), unit);
  showOnly(cell->find("guide_color"), unit);

  using Picture = Common::UI::CardImage::View;
  auto picture = Maker::Create<Picture>(Picture::SMALL, {.root = cell->find("null_card")});
  if (auto card = CardData::create(idol.card)) {
    picture->SetCardData(card);
    picture->disableLevel();  // nobody has it yet
  }
  cell->component<Button>()->onClick().add({this, [this, index] {
                                              Sound::PlayOk();
                                              OnClickChara(index);
                                            }});
  // These four lists grow together, once for each cell. Skipping one of them would give all later
  // idols the wrong card or text.
  _chara_object_list.push_back(cell);
  _chara_id_list.push_back(idol.chara);
  _card_id_list.push_back(idol.card);
  _card_text_list.push_back(idol.text);
}

// A number beyond the last child hides them all.
void View::showOnly(const Node& group, int child) {
  int index = 0;
  for (auto& each : group->children()) each->setActive(index++ == child);
}

// ---------------------------------------------------------------- which page is seen

void View::update() {
  // Before the list is set there are no pages. Afterwards this catches each change of page,
  // whether by swipe, arrow or logo, and does the work only once for it.
  if (_page_scroll->PageMax() == 0 || _page_scroll->PageNum() == _page) return;
  SetPage(_page = _page_scroll->PageNum());
}

void View::SetPage(int page) {
  int pages = static_cast<int>(_page_mark.size());
  for (int i = 0; auto& mark : _page_mark) mark->find("base/select_frame")->setActive(i++ == page);
  // Only those live who can be seen, or will be with the next swipe.
  for (int i = 0; auto& idol : _chara_object_list) {
    int away = std::abs(GetSelectPage(i++) - page);
    // The distance is measured around the ends: with five pages, page 4 is 4 away from page 0 one
    // way but 1 the other, so its idols are active, too.
    idol->find(kHerself)->setActive(std::min(away, pages - away) <= 1);
  }
  showOnly(unit_rails, page);
}

// With units of five and three idols, index 6 isn't among the first five; the second unit starts
// at 5, so the page is 1. An index outside all units gives page 0.
int View::GetSelectPage(int index) const {
  int first = 0, page = 0;
  for (auto& unit : _unit_list) {
    int count = static_cast<int>(unit->list.size());
    if (index >= first && index < first + count) return page;
    first += count;
    ++page;
  }
  return 0;
}

// ---------------------------------------------------------------- who has been tapped

int View::selected(const std::vector<int>& ids) const {
  // Gives -1 both before the first tap and for a list that is shorter than the selection.
  return selected_id >= 0 && selected_id < static_cast<int>(ids.size()) ? ids[selected_id] : -1;
}

void View::OnClickChara(int index) {
  // No second dialog opens over the first. For the previous or next idol, too, this reference has
  // to be empty by the time the call arrives here.
  if (_view_profdialog) return;
  auto chara = CharaData::getByCharaId(_chara_id_list.at(index));
  if (!chara) return;
  // A tap on the idol already chosen leaves the frames alone but still opens her profile.
  if (index != selected_id) {
    if (selected_id >= 0) _chara_object_list[selected_id]->find("frame_cell_chara")->setActive(false);
    _chara_object_list[index]->find("frame_cell_chara")->setActive(true);
    selected_id = index;
  }
  _view_profdialog =
      ProfDialog::UI::View::Create(chara, CardData::create(_card_id_list[index]), _card_text_list[index],
                                   {.decide = onClickNextScene,
                                    .previous = {this, [this] { OnClickPrevChara(); }},
                                    .next = {this, [this] { OnClickNextChara(); }},
                                    .closed = {this, [this] { _view_profdialog = {}; }}});
}

void View::OnClickPrevChara() {
  // Goes around the ends over all units: with eight idols, the one before 0 is 7.
  show(selected_id - 1 < 0 ? static_cast<int>(_chara_id_list.size()) - 1 : selected_id - 1);
}
void View::OnClickNextChara() {
  show(selected_id + 1 >= static_cast<int>(_chara_id_list.size()) ? 0 : selected_id + 1);
}

void View::show(int index) {
  // The neighbour may belong to another unit, so the scroll is moved to her page as well.
  _page_scroll->SetPage(GetSelectPage(index));
  OnClickChara(index);
}

void View::MvSleepObject(bool shown) {
  for (auto& object : mv_sleep_object) object->setActive(shown);
}

void View::destroy() {
  _logo_tex_list.clear();
  // A dialog that is still open holds callbacks into this view, so it goes with it.
  if (_view_profdialog) _view_profdialog->Dispose();
}

}  // namespace Vexa::Scenes::Tutorial::CharaSelect::UI

/*
 * Shows the panels of the unit page: guests on swipe pages with dots, photo deck controls, items
 * and the mini-game's bonus. It holds no game data of its own; callers push values in, and update
 * only moves the dots after the scroll. Guests need an order of calls: setupCharaView makes the
 * pages and clears the cells, the caller fills and activates them, and then resetLoopScroll can
 * find an idol among them.
 */
#include "game/training/unit/front_ui_view.h"

#include "game/data/context.h"
#include "game/minigame/common/kind.h"

KNOWN(Vexa::Scenes::Training::MemberProduce::FrontUIView)

namespace Vexa::Scenes::Training::MemberProduce {

namespace {

// The panel's number becomes part of the name: value 2 with "_entry" gives
// "member_produce_02_entry".
std::string animationOf(FrontUIView::Panel panel, const char* what) {
  return "member_produce_0" + std::to_string(static_cast<int>(panel)) + what;
}

}  // namespace

void FrontUIView::awake() { clearItem(); }

void FrontUIView::update() {
  // Polled each frame; setItemID returns early while the page is the same. Without dots there is
  // nothing to mark.
  if (loopScrollRect && !items.empty()) setItemID(loopScrollRect->PageNum());
}

// ---------------------------------------------------------------- the panels

void FrontUIView::open(Panel panel) {
  node().setActive(true);
  anim->play(animationOf(panel, "_entry"));
}

// Then it waits out of sight.
void FrontUIView::close(Panel panel) { anim->play(animationOf(panel, "_out")); }

void FrontUIView::pointAt(const Node& column, const Idol& idol) {
  for (auto& sign : pointer) {
    auto place = sign->localPosition();
    // The column and the sign can have different parents, so the column's origin goes through
    // world space into the space of the sign's parent. Only x is taken over; the sign keeps its
    // height.
    place.x = sign->parent()->toLocal(column.toWorld({0, 0, 0})).x;
    sign->setLocalPosition(place);
  }
  platform::Color colour;
  // Unit ids count from 1: 1 gives "unit_a", 2 gives "unit_b". An empty column gets the colour
  // "off".
  fromText(colour, idol ? std::string("unit_") + static_cast<char>('a' + idol->unit_id - 1) : "off");
  for (auto& edge : rim) edge->setColor(colour);
}

// ---------------------------------------------------------------- guests

void FrontUIView::setupCharaView(int total) {
  // Rounds up, so a started page counts as a whole one: if a page held 8, 9 guests would need 2
  // pages and 8 just one. Pages are kept for later calls; surplus ones are only hidden.
  int pages = (total + GUESTS_PER_PAGE - 1) / GUESTS_PER_PAGE;
  charaSwipeSelect.clear();
  while (static_cast<int>(view_page.size()) < pages) {
    auto page = Node::copy(view_page_template, contentRoot);
    page->setName(std::to_string(view_page.size()));
    view_page.push_back(page->component<View_page>());
  }
  for (int i = 0; i < static_cast<int>(view_page.size()); ++i) {
    view_page[i]->node().setActive(i < pages);
    // Cells of hidden pages stay out of charaSwipeSelect, so a search there meets only pages in
    // use.
    if (i >= pages) continue;
    for (auto& cell : view_page[i]->getCharaSelect()) {
      cell->SetActive(false);
      cell->null_ui_character_icon_item->setActive(false);
      charaSwipeSelect.push_back(cell);
    }
  }
}

void FrontUIView::resetLoopScroll(int charaId) {
  // Puts the pages back in the order of view_page, so that a page number means the same page to
  // the scroll as it does here.
  for (int i = 0; i < static_cast<int>(view_page.size()); ++i) view_page[i]->node().setSiblingIndex(i);
  loopScrollRect->Reset();
  if (charaId == -1) return;
  for (int i = 0; i < static_cast<int>(charaSwipeSelect.size()); ++i) {
    auto& cell = *charaSwipeSelect[i];
    // Inactive cells are passed over, as they may still hold an idol from an earlier filling. If
    // nobody matches, the scroll stays where Reset left it.
    if (!cell.null_ui_character_icon_item->active() || cell.get()->IdolId() != charaId) continue;
    // The cells lie in the list page after page, so the division gives the page: with 8 to a page,
    // cell 9 is on page 1.
    loopScrollRect->SetPage(i / GUESTS_PER_PAGE);
    return loopScrollRect->Jump();
  }
}

void FrontUIView::setActive(int slot, int page, bool on) {
  at(slot, page).null_ui_character_icon_item->setActive(on);
}

void FrontUIView::setLock(int slot, int page, bool on) { at(slot, page).get()->SetActivePair(on, "編成中"); }

// ---------------------------------------------------------------- the dots

void FrontUIView::cleanPageItem() {
  for (auto& item : items) item.root->remove();
  items.clear();
}

void FrontUIView::setUpPageItem(int n, int id) {
  cleanPageItem();
  for (int i = 0; i < n; ++i) {
    auto dot = Node::copy(page_item_template, page_item_root);
    dot->setActive(true);
    items.push_back({dot, dot->find("on"), dot->find("off")});
  }
  // No dot has this number, so setItemID can't return early and the new dots get their state even
  // if id equals the old page.
  pageID = -1;
  setItemID(id);
}

void FrontUIView::setItemID(int id) {
  if (id == pageID) return;
  for (int i = 0; i < static_cast<int>(items.size()); ++i) {
    items[i].objOn->setActive(i == id);
    items[i].objOff->setActive(i != id);
  }
  pageID = id;
}

// ---------------------------------------------------------------- photos

void FrontUIView::setDeckName(const std::string& name, bool canBeChanged) {
  input_deck_name->setText(name);
  input_deck_name->setInteractable(canBeChanged);
  input_deck_name->node().find("pencil")->setActive(canBeChanged);
}

void FrontUIView::onBaseOnAutoButton(bool on) {
  // disableUnuseObj empties this reference on screens without the button, and later calls then do
  // nothing.
  if (!btnAutoDeck) return;
  btnAutoDeck->node().find("base_on")->setActive(on);
  btnAutoDeck->node().find("base_off")->setActive(!on);
}

void FrontUIView::disableUnuseObj() {
  for (auto& object : disableDeckeditObjList) object->setActive(false);
  btnAutoDeck = nullptr;
}

// ---------------------------------------------------------------- items

void FrontUIView::setItemParam(const std::string& name, const std::string& value) {
  txt_ItemValue->setText(name);
  txt_EffValue->setText(value);
}

void FrontUIView::clearItem() {
  setItemParam("差し入れを選びましょう", "選ぶと、ここに効き目が出ます。");
  setItemDate("---");
}

void FrontUIView::setItemDate(const std::string& limit) {
  // "---" is the mark for an item without a time limit; clearItem passes it, too.
  bool expires = limit != "---";
  txtTimeInfo->setActive(expires);
  if (expires) txtTimeValue->setText(limit + "まで");
}

void FrontUIView::isNoItem(bool none) {
  noItemObj->setActive(none);
  paramInfoRoot->setActive(!none);
  // Only hidden here. When items come back, setItemDate has to be called to show the time again.
  if (none) txtTimeInfo->setActive(false);
}

// ---------------------------------------------------------------- the mini-game

void FrontUIView::setSubParam(const Game& game) {
  if (!game) return subParamRoot->setActive(false);
  auto sign = sprManager->GetSprite(platform::format("ui_icon_txt_parameter{0:00}", game->plus_param));
  // Without a sprite for this parameter the whole row is hidden, and the rest isn't filled in.
  subParamRoot->setActive(sign != nullptr);
  if (!sign) return;
  subParamImage->setSprite(sign);
  // Types count from 1 and backgrounds from 0: type 1 activates subParamBG[0] alone.
  for (int i = 0; i < static_cast<int>(subParamBG.size()); ++i) subParamBG[i]->setActive(i == game->type - 1);
  subParamTxt->setText(MiniGame::Kind::of(game->type).name);
  subIdonImage->setSprite(sprManager->GetSprite(platform::format("ui_icon_block_2{0:000}", game->type)));
}

}  // namespace Vexa::Scenes::Training::MemberProduce

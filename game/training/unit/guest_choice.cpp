/*
 * Fills the guest panel for the selected column and puts the chosen idol into the unit.
 * setSwipeSelectShiftDeck builds the list from the column's candidates, and a tap there goes
 * through OnClickShiftChara to setClickShiftChara, which ends in OnClickChara and so in the photos
 * of the new idol. When she comes from another column, that one is refilled or emptied before she
 * joins this one.
 */
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/training/unit/member_produce_view.h"

// The panel in which the player chooses a guest.

namespace Vexa::Scenes::Training::MemberProduce {

using Panel = FrontUIView::Panel;
using Sound = Util::Sound::Player;

void View::SetShiftDeck() {
  auto& panel = frontUIView->guests;
  panel.arrowL->onClick().add({this, [this] { OnClickShiftChange(false); }});
  panel.arrowR->onClick().add({this, [this] { OnClickShiftChange(true); }});
  panel.buttonClose->Setup("閉じる", {this, [this] { OnClickShiftClose(true); }});
  // Those who were chosen the last time.
  for (int i = 0; i < character_num; ++i)
    if (isGuest(i) && idolOf(i)) SelectShiftChara(i);
}

void View::setSwipeSelectShiftDeck() {
  if (select_chara < 0) return;
  auto& candidates = charaColumn[select_chara]->chara;
  auto master = Context::data().basedata();
  int current = currentIdol() ? currentIdol()->id : -1;
  frontUIView->setupCharaView(static_cast<int>(candidates.size()));
  for (int i = 0; i < static_cast<int>(candidates.size()); ++i) {
    // The index has to survive the way through slot and page: OnClickShiftChara turns it back with
    // slot + page * SHIFT_CHARA_NUM, and FrontUIView counts with GUESTS_PER_PAGE, so the two
    // constants must agree. With 6 a page, candidate 8 is slot 2 of page 1.
    int slot = i % SHIFT_CHARA_NUM, page = i / SHIFT_CHARA_NUM;
    auto idol = candidates[i] > 0 ? master->GetCharaBase(candidates[i]) : nullptr;
    if (!idol) continue;
    int column = columnOf(idol->id);
    bool used = column >= 0;
    frontUIView->setParam(slot, page, idol);
    frontUIView->setLock(slot, page, used);
    frontUIView->SetActiveShiftChara(slot, page, true);
    auto button = frontUIView->getButton(slot, page);
    button->onClick().clear();
    // An idol with a column of her own stays there.
    if (idol->id != current && (!used || isGuest(column)))
      button->onClick().add({this, [this, slot, page, used] { OnClickShiftChara(slot, page, used); }});
  }
  // Rounds up: with 6 a page, 13 candidates make (13 + 5) / 6 = 3 pages, and none make 0.
  int pages = static_cast<int>(candidates.size() + SHIFT_CHARA_NUM - 1) / SHIFT_CHARA_NUM;
  frontUIView->setUpPageItem(pages > 1 ? pages : 0, 0);
  for (auto& arrow : {frontUIView->guests.arrowL, frontUIView->guests.arrowR})
    arrow->node().setActive(pages > 1);
  frontUIView->resetLoopScroll(current);
}

void View::OnClickShiftChara(int slot, int page, bool used) {
  if (isNextScene || select_chara < 0) return;
  int chosen = charaColumn[select_chara]->chara.at(slot + page * SHIFT_CHARA_NUM);
  auto idol = Context::data().basedata()->GetCharaBase(chosen);
  int other = used ? columnOf(chosen) : -1;
  if (other >= 0) {
    // The two change places, where the other place is open to her.
    auto mine = currentIdol();
    // Say column 1 has A, and B is tapped, who is in column 3: if 3 lists A, A goes to 3; if not,
    // 3 is left empty. Either way B then joins 1 below.
    if (mine && lists(other, mine->id)) {
      join(other, mine);
      SelectShiftChara(other);
    } else {
      leaveColumn(other);
    }
  }
  setClickShiftChara(idol);
}

void View::setClickShiftChara(const Idol& chosen) {
  if (!currentIdol() || currentIdol()->id != chosen->id) isInfoDispA(true);
  // The idol has to be in the column before OnClickChara runs, as that opens the photos for a
  // filled column and the guests for an empty one.
  join(select_chara, chosen);
  SelectShiftChara(select_chara);
  selectMode = selectType::_None;
  OnClickChara(select_chara);
}

void View::SelectShiftChara(int column) {
  selectedRestoreIdolID[column] = idolOf(column)->id;
  showIdol(column);
}

void View::leaveColumn(int column) {
  idol_list[column] = nullptr;
  selectedRestoreIdolID[column] = -1;
  strip(column).setFree(true);
  setChangeButtonText(column, nullptr);
}

void View::OnClickShiftChange(bool next) {
  if (isNextScene) return;
  frontUIView->onClickArrow(next);
  Sound::Play(Vexa::Sound::SE::SE_00_0007);
}

void View::OnClickShiftClose(bool sounds) { closePanel(Panel::Guest, sounds); }

}  // namespace Vexa::Scenes::Training::MemberProduce

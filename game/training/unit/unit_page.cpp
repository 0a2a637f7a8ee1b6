/*
 * Lays the idols out as cells, one row for each group, and keeps the unit's logo and the row of
 * markers in step with the page scroller. A routine makes the rows over several frames, goes to
 * the first page and then reports to whoever asked. After that the arrows only move the scroller;
 * update notices its new page and passes it to SetPage.
 */
#include "game/training/unit/unit_page.h"

#include "framework/ui/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "platform/ui/layout.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::Deckedititem)
KNOWN(Vexa::Scenes::IdolInfo::UI::UnitInfoView)

namespace Vexa::Scenes::IdolInfo::UI {

void UnitInfoView::awake() {
  auto turn = [this](const platform::Ref<platform::Button>& arrow, bool next) {
    arrow->onClick().add({this, [this, next] {
                            Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0007);
                            next ? _page_scroll->PageNext() : _page_scroll->PagePrev();
                          }});
  };
  turn(arrowL, false);
  turn(arrowR, true);
}

void UnitInfoView::SetupDeckEdit(platform::Callback<> done, const Logos& logos, const Groups& groups) {
  onDeckeditSetup = std::move(done);
  logoList = logos;
  startRoutine(build(groups));
}

// The groups are taken by value because the routine goes on in later frames, when the caller's
// list may be gone.
platform::Routine UnitInfoView::build(Groups groups) {
  DeckeditItemList.clear();
  _chara_id_list.clear();
  auto master = Context::data().basedata();
  for (auto& group : groups) {
    auto row = QRVFW::uGUI::Manager::Create(rowTemplate, {.root = ui_character_scroll});
    row->setActive(true);
    for (int id : group.chara_id) {
      auto idol = master->GetCharaBase(id);
      // An unknown id gets neither a cell nor an entry in _chara_id_list, so both lists keep the
      // same index for the same idol. The strip is still given the full size of the group.
      if (!idol) continue;
      auto item = QRVFW::uGUI::Manager::Create<Deckedititem>(cellTemplate, {.root = row});
      item->node().setActive(true);
      item->getIdolStrip()->baseInit(static_cast<int>(group.chara_id.size()));
      item->getIdolStrip()->setIdol(idol);
      item->getIdolStrip()->setPresetIdolName(true, idol->unit_id, idol->name);
      DeckeditItemList.push_back(item);
      _chara_id_list.push_back(id);
    }
    co_yield platform::Wait{};
  }
  platform::rebuildLayout(*ui_character_scroll);
  _page_scroll->Reset();
  SetPage(0);
  onDeckeditSetup();
}

void UnitInfoView::SetPage(int page) {
  _page = page;
  // There may be fewer logos than pages; the image is then switched off, as it is for a missing
  // one.
  auto logo = page < static_cast<int>(logoList.size()) ? logoList[page] : nullptr;
  ui_unit_logo->setEnabled(logo != nullptr);
  ui_unit_logo->setTexture(logo);
  for (int i = 0; i < static_cast<int>(ui_unit_line.size()); ++i) ui_unit_line[i]->setActive(i == page);
}

void UnitInfoView::update() {
  if (!_chara_id_list.empty() && _page_scroll->PageMax() > 0 && _page_scroll->PageNum() != _page)
    SetPage(_page_scroll->PageNum());
}

}  // namespace Vexa::Scenes::IdolInfo::UI

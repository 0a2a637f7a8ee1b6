/*
 * Runs a window with two tabs, one listing the items and photo skills that help, the other their
 * totals. Create stores the boost before Setup, because Setup shows the first tab at once and
 * reads it. Each tab builds its rows or its idol toggles on the first visit and is only switched
 * on and off afterwards. The total cells are different: each new choice removes those in objList
 * and makes new ones. ResourceDB is created in Setup and closed in destroy.
 */
#include "game/lesson/bonus_view.h"

#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/training/resource_db.h"

KNOWN(Vexa::Scenes::Drama::Lesson::Top::BonusView)

namespace Vexa::Scenes::Drama::Lesson::Top {

using platform::Callback;
using platform::Ref;
using QRVFW::uGUI::Manager;
using ResourceDB = Training::Scene::ResourceDB;

Ref<BonusView> BonusView::Create(Callback<> closed, const Boost& boost, Vexa::Sound::SE open_se) {
  auto window = CreateBase<BonusView>("発生中ボーナス効果", "Prefabs/UI/Lesson/Top/ui_bonus_list", {});
  if (!window) return window;
  window->boost = boost;
  window->open_window_se(static_cast<int>(open_se));
  window->Setup();
  window->SetCloseWindowDelegate(std::move(closed));
  window->OpenWindow();
  return window;
}

void BonusView::destroy() { ResourceDB::Close(); }

void BonusView::Setup() {
  ResourceDB::Create();
  // Set silently and before the listeners are added, so opening plays no tab sound; the direct
  // call of PressBonus shows the page instead.
  toggleBonus->setOnSilently(true);
  addTab(toggleBonus, {this, [this] { PressBonus(); }});
  addTab(toggleTotal, {this, [this] { PressTotal(); }});
  PressBonus();
  SetButton(0, "OK", {this, [] { Util::Sound::Player::PlayCancel(); }}, true);
}

void BonusView::addTab(const Ref<platform::Toggle>& tab, Callback<> show) {
  tab->setGroup(group);
  tab->onValueChanged().add({this, [show](bool on) {
                               // The tab that is left reports too, with false, and must neither
                               // sound nor show its page.
                               if (!on) return;
                               Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0001);
                               show();
                             }});
}

// ---------------------------------------------------------------- what helps

void BonusView::PressBonus() {
  // The exchange stores the new page and gives back the old one, so pressing the current tab again
  // does nothing. toggleID starts as None, which lets the first call through.
  if (std::exchange(toggleID, Page::Bonus) == Page::Bonus) return;
  RootBonus->setActive(true);
  RootTotal->setActive(false);
  // The mark is set even when there is no boost; the page then stays empty.
  if (std::exchange(isBonusCreate, true) || !boost) return;
  auto addRow = [this] {
    auto row = Manager::Create<BonusInfoView>(bonusInfo, {.root = bonusInfoRoot});
    row->node().setActive(true);
    row->paramOff();
    return row;
  };
  for (int item : boost->item) addRow()->setItemData(item);
  for (auto& skill : boost->card_skill)
    if (skill) addRow()->setPhoto(*skill);
}

// ---------------------------------------------------------------- the totals

void BonusView::PressTotal() {
  if (std::exchange(toggleID, Page::Total) == Page::Total) return;
  RootBonus->setActive(false);
  RootTotal->setActive(true);
  if (std::exchange(isTotalCreate, true)) return;
  // Starts at -1 for OTHER and goes on through cparam: three entries give -1, 0, 1, 2. The size is
  // cast to int because -1 compared with an unsigned size would count as huge and end the loop at
  // once. Without a boost only OTHER is added.
  for (int i = OTHER; i < (boost ? static_cast<int>(boost->cparam.size()) : 0); ++i) addIdol(i);
  if (!charaList.empty()) charaList.front()->getToggle()->setOnSilently(true);
  // selectedID starts at 0, so OTHER counts as a change here and its cells are built.
  onClickCharacterChange(OTHER);
}

void BonusView::addIdol(int index) {
  auto idol = index == OTHER ? nullptr : boost->cparam[static_cast<std::size_t>(index)];
  // A null entry gets no toggle, but the later ones keep their index in cparam. An idol's place
  // can therefore differ from her position in charaList.
  if (index != OTHER && !idol) return;
  auto made = Manager::Create<BonusChara>(bonusChara, {.root = bonusCharaRoot});
  if (!made) return;
  made->node().setActive(true);
  made->getToggle()->setGroup(charaToggleGroup);
  made->setUp(idol ? idol->chara_id : 0, index, {this, [this](int id) { onClickCharacterChange(id); }});
  charaList.push_back(made);
}

void BonusView::onClickCharacterChange(int id) {
  if (std::exchange(selectedID, id) == id) return;
  for (auto& cell : std::exchange(objList, {}))
    if (cell) cell->remove();
  for (auto& page : {chara01Root, chara02Root, otherRoot}) page->setActive(false);
  // The entry is dereferenced unchecked; that holds for ids from the toggles, since addIdol makes
  // none for a null entry.
  id == OTHER ? showOther() : showIdol(*boost->cparam.at(static_cast<std::size_t>(id)));
}

void BonusView::showOther() {
  constexpr int kEventPoints = 4;
  otherRoot->setActive(true);
  txt_value_header_01->setText("OTHER　ボーナス");
  if (!boost) return;
  for (auto& total : boost->total) {
    if (!total || total->k == kEventPoints) continue;
    auto made = Manager::Create<BonusTotalParam>(otherCell, {.root = otherRoot});
    made->node().setActive(true);
    made->setParam(*total);
    objList.push_back(&made->node());
  }
}

void BonusView::showIdol(const ::HttpRequest::Adv::SvAdvBoostCharaInfo& idol) {
  chara01Root->setActive(true);
  auto base = Context::data().basedata()->GetCharaBase(idol.chara_id);
  txt_value_header_01->setText((base ? base->name : std::string()) + "　ボーナス");
  Ref<TotalParamRoot> row;
  // Parameters count from 1, so entry 0 is skipped. Parameters 1 and 2 become cells 0 and 1 of one
  // row, and 3 is cell 2, which is even and starts the next. Seven entries make three rows.
  for (int param = 1; param < static_cast<int>(idol.boost.size()); ++param) {
    int cell = param - 1;
    if ((cell & 1) == 0) {
      row = Manager::Create<TotalParamRoot>(paramRow, {.root = chara01Root});
      row->node().setActive(true);
      objList.push_back(&row->node());
    }
    row->getCell(cell)->setParam(param, idol.boost[static_cast<std::size_t>(param)], *spriteManager);
  }
}

}  // namespace Vexa::Scenes::Drama::Lesson::Top

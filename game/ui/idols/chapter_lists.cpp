/*
 * Fills two lists about a chapter: the goals to reach and the prizes to win. Goals become rows
 * from a template, and the whole node hides when there are none. Prizes become icons made by
 * showPrize, with the chapter's main prizes in one holder and the bonus for the first clear in
 * another. The chapter itself comes from the master data by its id.
 */
#include "game/ui/idols/chapter_lists.h"

#include "framework/ui/manager.h"
#include "game/data/context.h"
#include "game/ui/items/item_icon.h"
#include "game/ui/training/chapter_goal.h"
#include "platform/templates/templates.h"

KNOWN(UI_goal_item)
KNOWN(UI_itemList)

using platform::Node;
using platform::Ref;
using Vexa::Common::UI::Item::ItemIconView;

// ---------------------------------------------------------------- goals

void UI_goal_item::setItemList(const Vexa::Scenes::Training::AdvConditionInfo::List& _missionInfo,
                               float scale) {
  titileText->setText("目標");
  for (auto& goal : _missionInfo) {
    // Entries with chapter -1 get no row, so a list of nothing else adds no children.
    if (goal.chapterID == -1) continue;
    auto row = platform::Templates::create("Prefabs/UI/Adv/ui_cell_chapter_goal", root);
    row->component<Vexa::Scenes::Training::UI_cell_chapter_goal>()->setParam(goal);
    row->setLocalScale({scale, scale, 1});
  }
  node().setActive(!root->children().empty());  // no title over nothing
}

// ---------------------------------------------------------------- prizes

namespace {

// From a template or its path. A long press tells more.
template <class From>
Ref<ItemIconView> showPrize(const From& original, const Ref<Node>& holder,
                            const platform::Shared<HttpRequest::Util::SvPrize>& prize) {
  // Main prizes come from a template path and the bonus from the node `bonusItem`, which is why
  // the source is a template parameter.
  auto icon = QRVFW::uGUI::Manager::Create<ItemIconView>(original, {.root = holder});
  if (!icon) return {};
  icon->SetPrize(std::make_shared<PrizeData>(prize), true, false);
  icon->AddItemDetailed(prize, true);
  return icon;
}

}  // namespace

void UI_itemList::setItemList(int chapterID, bool isAlreadyGet) {
  title_text->setText("取得可能アイテム");
  bonus_text->setText("初クリアボーナス");
  no_info_txt->setText("目玉アイテムなし");

  auto chapter = Vexa::Context::data().basedata()->GetChapterData(chapterID);
  // An unknown chapter makes both false, which shows the panel without prizes and hides the bonus.
  // The code below reads `chapter` only where one of them is true.
  bool hasPrizes = chapter && !chapter->prime_prize.empty(), hasBonus = chapter && chapter->prize1;
  infoObj->setActive(hasPrizes);
  noinfoObj->setActive(!hasPrizes);
  if (hasPrizes)
    for (auto& prize : chapter->prime_prize)
      if (prize) showPrize(ItemIconView::TAPPABLE_PATH, itemHolder, prize);

  bonusItemHolder->setActive(hasBonus);
  if (!hasBonus) return;
  if (auto icon = showPrize(bonusItem, bonusItemHolder, chapter->prize1)) {
    icon->OnSetActiveSelected(false);
    icon->OnSetActiveObtainedTagObj(isAlreadyGet);
  }
}

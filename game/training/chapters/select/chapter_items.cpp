/*
 * Makes and fills the cells of the chapter list. ChapterItemView is the full cell, with a small
 * and a large form, cast icons, goals and animation; ChapterSubItemView shows just a title and a
 * text on a coloured base, and ChapterEndItemView is a plain copy of a given node. For the full
 * cell Setup must come before smallActive or largeActive, because these choose the artwork by the
 * group and the main flag that Setup stores.
 */
#include "game/training/chapters/select/chapter_items.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/training/common/server_values.h"

KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterItem)
KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterMemberIcon)
KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterItemView)
KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterSubItemView)
KNOWN(Vexa::Scenes::Training::ChapterSelect::ChapterEndItemView)

namespace Vexa::Scenes::Training::ChapterSelect {

using QRVFW::uGUI::Manager;

// Switches on the part whose place, counted from 1, equals groupID, in both lists. An id without a
// part turns them all off.
void chapterGroupObj::setActive(int groupID) const {
  for (auto* list : {&baseList, &pictureList})
    for (int id = 1; auto& part : *list) {
      // A null part still uses up its number: in {a, null, c} the last one answers to 3.
      if (part) part->setActive(id == groupID);
      ++id;
    }
}

// ---------------------------------------------------------------- the cast

void ChapterMemberIcon::SetIdolIcon(int baseId) {
  // Undoes the guest look first, so it is gone even if the idol turns out to be unknown.
  isGuest(false);
  auto master = Context::data().basedata();
  auto idol = master->GetCharaBase(baseId);
  if (!idol)
    return platform::Log::warning("a chapter's cast names the unknown idol " + std::to_string(baseId));
  if (auto unit = master->GetCharaUnitBase(idol->unit_id); unit && unit->color)
    bgImage->setColor(SvParam2Obj::GetColor(*unit->color));
  if (!idol->icon_s.empty() && idol->icon_s[0])
    Util::Loader::Manager::LoadTexture(idol->icon_s[0]->file + ".png", GroupName, iconImage);
}

void ChapterItemView::SetProduceMemberIcon(const ::HttpRequest::Array<::HttpRequest::Array<int>>& columns) {
  for (auto& column : columns) {
    if (column.empty()) continue;
    auto icon =
        Manager::Create<ChapterMemberIcon>(memberIconPrefab, {.root = memberListRoot, .group = GroupName});
    icon->node().setActive(true);
    // As in the detail window, a column of several ids is a guest's place, and one id is a fixed
    // idol.
    if (column.size() > 1)
      icon->isGuest(true);
    else
      icon->SetIdolIcon(column[0]);
    memberList.push_back(icon);
  }
  // The pattern goes once the copies are made, so this can fill a cell only once.
  memberIconPrefab->remove();
  memberListRoot->setActive(true);
}

// ---------------------------------------------------------------- an open chapter

platform::Ref<ChapterItemView> ChapterItemView::Create(bool isOpenPrepare, const NodeRef& root) {
  const char* path = isOpenPrepare ? "Prefabs/Scenes/Training/ChapterSelect/UI/cell_chapter_item_anim"
                                   : "Prefabs/Scenes/Training/ChapterSelect/UI/cell_chapter_item";
  auto item = Manager::Create<ChapterItemView>(path, {.root = root, .group = GroupName});
  if (item) item->itemView = item;
  return item;
}

void ChapterItemView::Setup(int groupID, bool isMain, bool isArrow, int id) {
  selectChapterGroup = groupID;
  isMainChapter = isMain;
  index = id;
  // Group, main flag and index are stored above, before a tap can reach OnClickDecide.
  arrow->setActive(isArrow);
  btnDecide->onClick().add({this, [this] { OnClickDecide(); }});
}

void ChapterItemView::smallActive(const Chapter&) { showForm(false); }
void ChapterItemView::largeActive(const Chapter&) { showForm(true); }

void ChapterItemView::showForm(bool isLarge) {
  // Chapters that aren't main share part 4 whatever their group is. A main chapter of group 2
  // shows part 2.
  constexpr int kAside = 4;
  root_small.setActive(!isLarge);
  root_large.setActive(isLarge);
  (isLarge ? groupLargeObj : groupSmallObj).setActive(isMainChapter ? selectChapterGroup : kAside);
}

void ChapterItemView::setText(const Chapter& chapter) {
  chapterID = chapter.chapter_id;
  txt_month->setText(chapter.name());
  title_base_txt->setText(chapter.sub());
  for (auto& price : lp_base_txt_value) price->setText(std::to_string(chapter.ap()));
  // These two texts may be missing in a cell, so they are checked, unlike the ones above.
  if (sub_txt_desc) sub_txt_desc->setText(chapter.open_txt());
  if (sub_txt_title) sub_txt_title->setText(chapter.sub());
  showGoals(chapter);
}

void ChapterItemView::showGoals(const Chapter& chapter) {
  // Starts with all marks hidden, so that places without a goal don't show.
  for (auto& mark : icon_mission) mark->parent()->setActive(false);
  auto* base = chapter.chapBase().get();
  auto place = icon_mission.begin();
  // Goal and state belong together by index, so the shorter list sets the end. Without base data
  // no goal is shown.
  for (std::size_t i = 0; base && i < std::min(chapter.mission_info.size(), base->clear_info.size()); ++i) {
    auto& goal = base->clear_info[i];
    // With three goals of which the second has no text, the third takes the second mark but still
    // reads mission_info[2].
    if (!goal || !goal->text) continue;  // it takes no place
    if (place == icon_mission.end()) break;
    (*place)->parent()->setActive(true);
    // The parent shows that there is a goal, the mark itself that it is reached: 3 of 3 turns it
    // on, 2 of 3 off. Without a state, or with complete at 0, the mark is left as it was.
    if (auto& state = chapter.mission_info[i]; state && state->complete > 0)
      (*place)->setActive(state->progress >= state->complete);
    ++place;
  }
}

// The balloon must not be null; it is read as soon as the view for it is made.
void ChapterItemView::SetBalloon(const platform::Shared<::HttpRequest::Util::SvDecoBaloon>& balloon) {
  if (auto made = ChapterInfoBalloon::Create(balloonRoot, GroupName, false)) made->Set(*balloon);
}

void ChapterItemView::activeBlockItem(bool isActive) {
  // Both forms get the frame, so it stays right when the cell changes between small and large.
  root_small.setActive_Frame(isActive);
  root_large.setActive_Frame(isActive);
}

void ChapterItemView::animSet(AnimParam param) {
  if (!anim) return;
  // A trigger that hasn't been used yet would otherwise still fire after the new one. Of the three
  // cases only _OPEN has a sound, and a cell without an animator stays silent too.
  AnimUtil::ResetTriggers(anim);
  switch (param) {
    case AnimParam::_GRAY: return anim->setTrigger("sub_on");
    case AnimParam::_WAIT: return anim->setTrigger("main_on");
    case AnimParam::_OPEN:
      anim->setTrigger("anim_on");
      Util::Sound::Player::Play(Vexa::Sound::SE::SE_00_0008);
  }
}

// ---------------------------------------------------------------- the others

platform::Ref<ChapterSubItemView> ChapterSubItemView::Create(const NodeRef& root) {
  return Manager::Create<ChapterSubItemView>("Prefabs/Scenes/Training/ChapterSelect/UI/cell_chapter_sub_item",
                                             {.root = root, .group = GroupName});
}

void ChapterSubItemView::Setup(const Chapter& chapter, int id) {
  index = id;
  btnDecide->onClick().add({this, [this] { OnClickDecide(); }});
  // Type 1 gets the blue base, and any other type the orange one.
  bool isMain = chapter.type() == 1;
  base_blue->setActive(isMain);
  base_orange->setActive(!isMain);
  txt_title->setText(chapter.sub());
  txt_desc->setText(chapter.open_txt());
}

platform::Ref<ChapterEndItemView> ChapterEndItemView::Create(const NodeRef& original, const NodeRef& root) {
  // Copies a node that the caller hands in, where the other cells are made from a prefab path.
  return Manager::Create<ChapterEndItemView>(original, {.root = root, .group = GroupName});
}

}  // namespace Vexa::Scenes::Training::ChapterSelect

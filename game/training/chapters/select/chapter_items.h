#pragma once

#include "game/api/play/chapter_list.h"
#include "game/training/chapters/select/info_balloon.h"
#include "platform/animation/animator.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// The tickets of the chapter select: one for each chapter of a month, and one that leads to the next month.
namespace Vexa::Scenes::Training::ChapterSelect {

inline constexpr const char* GroupName = "ChapterSelect";  // of everything that the screen makes

using Chapter = ::HttpRequest::Adv::SvAdvChapterSelement;
using ChapterGroup = ::HttpRequest::Adv::SvAdvChapterGroup;
using NodeRef = platform::Ref<platform::Node>;
using TextRef = platform::Ref<platform::Text>;

class ChapterItemView;

class ChapterItem : public platform::Component {
 public:
  virtual platform::Ref<platform::Button> getButton() { return {}; }
  virtual void Close() { node().remove(); }
  virtual void activeBlockItem([[maybe_unused]] bool isActive) {}  // the frame of the one that was tapped

  void setIndex(int column, int row) { indexVec2 = {column, row}; }
  platform::Vec2 getIndex() const { return indexVec2; }
  platform::Ref<ChapterItemView> itemView;  // itself, when its chapter is open

 private:
  platform::Vec2 indexVec2{0};
};

// One look for each kind of chapter: 1 main, 2 event, 3 strengthening, 4 aside.
struct chapterGroupObj {
  FIELDS(baseList, pictureList)
  void setActive(int groupID) const;
  std::vector<NodeRef> baseList, pictureList;  // the latter may be missing
};

// One form of a ticket.
struct itemType {
  FIELDS(root, base_blue, base_orange, obj_frame)
  NodeRef root, base_blue, base_orange, obj_frame;
  void setActive(bool enable) const { show(root, enable); }
  void setActive_Frame(bool isActive) const { show(obj_frame, isActive); }
  void setBlue(bool isBlue) const { show(base_blue, isBlue), show(base_orange, !isBlue); }

 private:
  static void show(const NodeRef& part, bool isActive) {
    if (part) part->setActive(isActive);
  }
};

// One of the cast. A guest is chosen later.
class ChapterMemberIcon final : public platform::Component {
 public:
  FIELDS(guestIconObj, bgImage, memberIconObj, iconImage)
  void isGuest(bool guest) { guestIconObj->setActive(guest), memberIconObj->setActive(!guest); }
  void SetIdolIcon(int baseId);

 private:
  NodeRef guestIconObj, memberIconObj;
  platform::Ref<platform::Image> bgImage;
  platform::Ref<platform::RawImage> iconImage;
};

// The ticket of a chapter that can be played. It has a small form for what is still to do, and a large one
// with a stamp for what has been cleared.
class ChapterItemView final : public ChapterItem {
 public:
  FIELDS(btnDecide, arrow, txt_month, title_base_txt, lp_base_txt_value, root_null_ui_icon_new, icon_mission,
         root_small, root_large, rankIconImage, objRankIcon, objClearIcon, groupSmallObj, groupLargeObj, anim,
         sub_txt_title, sub_txt_desc, memberListRoot, memberIconPrefab, balloonRoot)
  enum class AnimParam : std::int32_t { _GRAY, _OPEN, _WAIT };  // closed; being opened; open

  // `isOpenPrepare`: closed at first, since it will open before the player's eyes.
  static platform::Ref<ChapterItemView> Create(bool isOpenPrepare, const NodeRef& root);

  void Setup(int groupID, bool isMain, bool isArrow, int id);
  void smallActive(const Chapter& chapter);
  void largeActive(const Chapter& chapter);
  void setRankIconType(bool isRankMark) {
    objRankIcon->setActive(isRankMark), objClearIcon->setActive(!isRankMark);
  }
  void loadIconImage(std::shared_ptr<platform::Sprite> sprite) {
    rankIconImage->setSprite(std::move(sprite));
  }
  void setText(const Chapter& chapter);
  void SetProduceMemberIcon(const ::HttpRequest::Array<::HttpRequest::Array<int>>& columns);
  void SetBalloon(const platform::Shared<::HttpRequest::Util::SvDecoBaloon>& balloon);
  void animSet(AnimParam param);
  void OnClickDecide() { onClickDecide(index); }

  platform::Ref<platform::Button> getButton() override { return btnDecide; }
  void activeBlockItem(bool isActive) override;
  void awake() override { animSet(AnimParam::_GRAY); }

  platform::Callback<int> onClickDecide;
  NodeRef root_null_ui_icon_new;
  int chapterID = -1;

 private:
  void showForm(bool isLarge);
  void showGoals(const Chapter& chapter);

  platform::Ref<platform::Button> btnDecide;
  NodeRef arrow, objRankIcon, objClearIcon, memberListRoot, memberIconPrefab, balloonRoot;
  TextRef txt_month, title_base_txt, sub_txt_title, sub_txt_desc;
  std::vector<TextRef> lp_base_txt_value;  // one in each form
  std::vector<NodeRef> icon_mission;       // the marks of goals that are reached, each in its place
  itemType root_small, root_large;
  chapterGroupObj groupSmallObj, groupLargeObj;
  platform::Ref<platform::Image> rankIconImage;
  platform::Ref<platform::Animator> anim;
  std::vector<platform::Ref<ChapterMemberIcon>> memberList;
  int index = 0, selectChapterGroup = 1;
  bool isMainChapter = true;
};

// The ticket of a chapter that can't be played yet. It tells how it opens.
class ChapterSubItemView final : public ChapterItem {
 public:
  FIELDS(btnDecide, base_blue, base_orange, txt_title, txt_desc)
  static platform::Ref<ChapterSubItemView> Create(const NodeRef& root);
  void Setup(const Chapter& chapter, int id);
  void OnClickDecide() { onClickDecide(index); }
  platform::Ref<platform::Button> getButton() override { return btnDecide; }

  platform::Callback<int> onClickDecide;

 private:
  platform::Ref<platform::Button> btnDecide;
  NodeRef base_blue, base_orange;
  TextRef txt_title, txt_desc;
  int index = 0;
};

// Leads to the next month.
class ChapterEndItemView final : public ChapterItem {
 public:
  FIELDS(groupObj, btn)
  static platform::Ref<ChapterEndItemView> Create(const NodeRef& original, const NodeRef& root);
  void Setup(int groupID) { groupObj.setActive(groupID); }
  void onClick(platform::Callback<> action) { btn->onClick().add(std::move(action)); }

 private:
  chapterGroupObj groupObj;
  platform::Ref<platform::Button> btn;
};

}  // namespace Vexa::Scenes::Training::ChapterSelect

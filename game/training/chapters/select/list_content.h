#pragma once

#include "game/api/play/chapter_list.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::ChapterSelect::UI {

// A panel that looks different, and stands elsewhere, for a special chapter.
class ChapterPanel : public platform::Component {
 public:
  FIELDS(normalPos, specialPos, panelObjcet, titleText, normalColor, specialColor)
  void isSpecial(bool special);

 protected:
  platform::Ref<platform::Node> normalPos, specialPos, panelObjcet;
  platform::Ref<platform::Text> titleText;
  platform::Color normalColor, specialColor;
};

// Chapters as plain lists show them: a line for each.
class ChapterListContent final : public ChapterPanel {
 public:
  FIELDS_AFTER(ChapterPanel, newIcon, titleImg, apText, rankText, items, stars, button)
  void isNew(bool fresh) { newIcon->setActive(fresh); }
  void SetData(const ::HttpRequest::Adv::SvAdvChapterSelement& chapter);
  void start() override;

 private:
  platform::Ref<platform::Node> newIcon;
  platform::Ref<platform::Image> titleImg;
  platform::Ref<platform::Text> apText, rankText;
  std::vector<platform::Ref<platform::Image>> items, stars;
  platform::Ref<platform::Button> button;
};

// The title above the chapters of a group.
class ChapterListContentT final : public ChapterPanel {
 public:
  void SetData(const ::HttpRequest::Adv::SvAdvChapterGroup& group) { titleText->setText(group.name); }
};

}  // namespace Vexa::Scenes::Training::ChapterSelect::UI

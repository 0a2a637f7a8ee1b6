#pragma once

#include "game/data/chara_data.h"
#include "game/ui/screen/tab_list.h"
#include "platform/ui/image.h"

// The first two tabs of an idol's page, who she is and what she can do. A page makes them once, and fills
// them for each idol:
//
//   tabProfileList.Create(content.tab, content.profileList);
//   tabProfileList.Setup(*idol);  // when the server has answered
//   tabProfileList.Clear();       // before the next idol

namespace Vexa::Scenes::IdolInfo::UI {

using Ranking::Table::UI::Tab::TabList;
using Ranking::Table::UI::Tab::TabVertical;

// What both show above their rows.
struct IdolHeading {
  FIELDS(charaName, charaNameRoma, emblem)
  platform::Ref<platform::Text> charaName, charaNameRoma;
  platform::Ref<platform::Image> emblem;  // her school's, or that of her rank

  void show(const CharaData& idol, const std::shared_ptr<platform::Sprite>& sprite) const;
  void clear() const;
};

class ProfileTabList final : public TabList {
 public:
  struct ListContent : Content {
    FIELDS_AFTER(Content, heading, rowTemplate, ProfileItemListRect, schoolIconSpriteList)
    IdolHeading heading;
    platform::Ref<platform::Node> rowTemplate, ProfileItemListRect;
    std::vector<std::shared_ptr<platform::Sprite>> schoolIconSpriteList;  // by school, from 1
  };

  void Create(const TabVertical::Content& tabs, const ListContent& layout);
  void Setup(const CharaData& idol);
  void Clear();

 private:
  void OnChangeToggle() override;
  void layOut() const;

  ListContent listContent;
  std::vector<platform::Ref<platform::Node>> rows;
};

class StatusTabList final : public TabList {
 public:
  struct ListContent : Content {
    FIELDS_AFTER(Content, heading, rowTemplate, statusItemBase, rankIcons)
    IdolHeading heading;
    platform::Ref<platform::Node> rowTemplate, statusItemBase;
    std::vector<std::shared_ptr<platform::Sprite>> rankIcons;  // by rank, from 0; the last one for all above
  };

  void Create(const TabVertical::Content& tabs, const ListContent& layout);
  void Setup(const CharaData& idol);
  void Clear();

 private:
  ListContent listContent;
  std::vector<platform::Ref<platform::Node>> rows;
};

// One of the idol's parameters: its level, and how far it is to the next.
class ParamListItem final : public platform::Component {
 public:
  FIELDS(iconImg, nameText, valueText, maxValueText, nextGaugeImg, nextSuffObj, nextValueText, icons)
  // `index` counts from 0. One that the idol doesn't have leaves the row empty.
  void Setup(const CharaData& idol, int index);

 private:
  platform::Ref<platform::Image> iconImg, nextGaugeImg;
  platform::Ref<platform::Text> nameText, valueText, maxValueText, nextValueText;
  platform::Ref<platform::Node> nextSuffObj;  // the word before what is missing
  std::vector<std::shared_ptr<platform::Sprite>> icons;
};

}  // namespace Vexa::Scenes::IdolInfo::UI

#pragma once

#include "game/training/unit/idol_strip.h"
#include "game/ui/idols/unit_table.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/render/texture.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::IdolInfo::UI {

// An idol on the unit page when her decks are edited.
class Deckedititem final : public platform::Component {
 public:
  using Strip = platform::Ref<Training::MemberProduce::IdolStrip>;
  FIELDS(idolItem)
  const Strip& getIdolStrip() const { return idolItem; }

 private:
  Strip idolItem;
};

// All idols, a page for each unit with its logo. The decks of idols are edited on it: it makes the cells, and
// whoever asked for them does the rest.
class UnitInfoView final : public platform::Component {
 public:
  using Node = platform::Node;
  using Groups = std::vector<GroupCharaList>;
  using Logos = std::vector<std::shared_ptr<platform::Texture>>;  // by unit; one may be missing
  using Items = std::vector<platform::Ref<Deckedititem>>;

  FIELDS(rowTemplate, cellTemplate, ui_character_scroll, ui_unit_logo, ui_unit_line, arrowL, arrowR,
         _page_scroll, scroll)

  // `done` is called once all idols are there: one unit comes each frame.
  void SetupDeckEdit(platform::Callback<> done, const Logos& logos, const Groups& groups);
  const Items& getDeckeditItemList() const { return DeckeditItemList; }
  const std::vector<int>& GetCharaIDList() const { return _chara_id_list; }

  void SetPage(int page);
  // Whether a finger can turn the pages.
  void allowTurning(bool on) { scroll->setEnabled(on); }
  void awake() override;
  void update() override;

 private:
  platform::Routine build(Groups groups);

  platform::Ref<Node> rowTemplate, cellTemplate, ui_character_scroll;
  platform::Ref<platform::RawImage> ui_unit_logo;
  std::vector<platform::Ref<Node>> ui_unit_line;  // one for each unit
  platform::Ref<platform::Button> arrowL, arrowR;
  platform::Ref<SimplePageScrollLoop> _page_scroll;
  platform::Ref<platform::ScrollView> scroll;

  platform::Callback<> onDeckeditSetup;
  Logos logoList;
  Items DeckeditItemList;
  std::vector<int> _chara_id_list;  // one for each item
  int _page = 0;
};

}  // namespace Vexa::Scenes::IdolInfo::UI

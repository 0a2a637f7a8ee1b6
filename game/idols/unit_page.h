#pragma once

#include <deque>
#include <set>

#include "game/idols/idol_strip.h"
#include "game/idols/sub_view.h"
#include "game/ui/parts/page_scroll.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"

namespace Vexa::Scenes::IdolInfo::UI {

// An idol on the unit page, to be tapped.
class CellCharacterItem final : public platform::Component {
 public:
  FIELDS(txt_name, raw_character, line_color, guide_color, lights)
  void setName(const std::string& name) { txt_name->setText(name); }
  const platform::Ref<platform::RawImage>& getImage() const { return raw_character; }
  // By the place of her unit's colours.
  void setColor(int slot);
  // The lamps around her mirror go on, from left to right; `place` is hers in the row.
  void lightUp(int place);

 private:
  platform::Ref<platform::Text> txt_name;
  platform::Ref<platform::CanvasGroup> lights;
  platform::Ref<platform::RawImage> raw_character;
  std::vector<platform::Ref<platform::Node>> line_color, guide_color;
};

// An idol on the unit page when her decks are edited.
class Deckedititem final : public platform::Component {
 public:
  using Strip = platform::Ref<Training::MemberProduce::IdolStrip>;
  FIELDS(idolItem)
  const Strip& getIdolStrip() const { return idolItem; }
  void baseInit(int entryNum) { idolItem->baseInit(entryNum); }
  void setIdol(const Training::MemberProduce::IdolStrip::Idol& idol) { idolItem->setIdol(idol); }
  void setPresetIdolName(bool isDisp, int unitId, const std::string& name) {
    idolItem->setPresetIdolName(isDisp, unitId, name);
  }
  // Of one of her decks, or of photos that were chosen for her.
  template <class Deck>
  void setPhotoNum(const Deck& deck) {
    idolItem->setPhotoNum(deck);
  }

 private:
  Strip idolItem;
};

// All idols, a page for each unit with its logo. A tap on one leads to her own page, buttons to what her unit
// has achieved and to its stories. The decks of idols are edited on it, too: then it makes the cells only,
// and whoever asked for them does the rest.
class UnitInfoView final : public UISubView {
 public:
  using Node = platform::Node;
  using Groups = std::vector<GroupCharaList>;
  using Logos = ViewData::Logos;
  using Items = std::vector<platform::Ref<Deckedititem>>;

  OPERATIONS(OnClickPrevChara, OnClickNextChara)
  FIELDS(rowTemplate, cellTemplate, widerCells, rootObj, ui_character_scroll, ui_unit_logo, ui_unit_line,
         arrowL, arrowR, _page_scroll, scroll, btnBase, titleTextKey, pageMarks, arrowMarks, recordMark,
         storyMark)

  // ---- as the first page of the idols' screen

  void Init(platform::Callback<SubState> onChange) override;
  // Takes the data before the page is shown: the idols follow one another from then on.
  void Use(Data data);
  void Setup(Data data) override;
  void Clear() override;
  void SetOnBack(platform::Callback<> back) { onBack = std::move(back); }
  // Opens an idol's page; they are counted over all units, from 0. The arrows on that page go round.
  void OnClickChara(int index);
  void OnClickPrevChara() { step(-1); }
  void OnClickNextChara() { step(1); }
  int GetSelectPage(int index) const;  // the page on which she stands
  int GetSelectCharaID() const;        // -1: nobody
  void ClearSelectChara();

  // ---- for the decks

  // `done` is called once all idols are there: one unit comes each frame.
  void SetupDeckEdit(platform::Callback<> done, const Logos& logos, const Groups& groups);
  // Makes the cells without asking the server first.
  void SetDeckEditCharaList(const Groups& groups);
  const Items& getDeckeditItemList() const { return DeckeditItemList; }

  // ---- both

  const std::vector<int>& GetCharaIDList() const { return _chara_id_list; }
  void SetPage(int page);
  // Whether a finger can turn the pages.
  void allowTurning(bool on) { scroll->setEnabled(on); }
  void awake() override;
  void update() override;

 private:
  struct TexLoad {
    platform::Ref<platform::RawImage> image;
    std::string name;
  };
  void addButtons();
  void build();
  void addIdol(const platform::Ref<Node>& row, int id, const GroupCharaList& unit);
  void markIdol(int id);
  void showMarks();
  platform::Routine buildDecks();
  platform::Ref<Node> addRow();
  void showPages(int page);
  void fadeFrom(int page);
  void loadPortrait();
  void step(int way);

  platform::Ref<Node> rowTemplate, cellTemplate, rootObj, ui_character_scroll;
  std::vector<platform::Ref<Node>> widerCells;  // for a unit of four, and of fewer
  platform::Ref<platform::RawImage> ui_unit_logo;
  std::vector<platform::Ref<Node>> ui_unit_line;  // for each unit, what its page alone shows
  platform::Ref<platform::Button> arrowL, arrowR;
  platform::Ref<SimplePageScrollLoop> _page_scroll;
  platform::Ref<platform::ScrollView> scroll;
  std::vector<platform::Ref<Node>> btnBase;  // of the buttons: achievements, awards, stories
  TitleTextKey titleTextKey;
  // For news: at each page's dot, at the left and the right arrow, and at the buttons.
  std::vector<platform::Ref<Node>> pageMarks, arrowMarks;
  platform::Ref<Node> recordMark, storyMark;

  Data viewData;
  platform::Callback<> onBack, onDeckeditSetup;
  std::vector<platform::Ref<Node>> charaObjList;  // the rows
  Items DeckeditItemList;
  std::vector<int> _chara_id_list;  // one for each cell
  std::deque<TexLoad> portraits;    // the first is on its way
  int _page = 0;
  std::set<int> newIdols_, newRecords_, newStories_;  // the pages on which something new waits
};

}  // namespace Vexa::Scenes::IdolInfo::UI

/*
 * Describes a page as a tab together with a scroll view and two notes, one for an empty page and
 * one about the list itself. ViewList holds the records and does the filling, and its two final
 * classes decide only what a row adds and when the second note shows. A page is created once and
 * then set up again whenever new data arrives.
 */
#pragma once

#include "game/api/records/player.h"
#include "game/ui/items/item_info.h"
#include "game/ui/parts/page_scroll.h"
#include "game/ui/screen/tab_list.h"

// The two pages of the present box, each with its tab.

namespace Vexa::Scenes::PresentBox::UI {

using Present = platform::Shared<::HttpRequest::Util::SvPresent>;

class ViewList : public Ranking::Table::UI::Tab::TabList {
 public:
  using Content = Ranking::Table::UI::Tab::TabVertical::Content;
  struct TextKey {
    FIELDS(tabBtn, unowned)
    std::string tabBtn, unowned;
  };
  // Create copies this into the list. overViewKey and textKey.unowned are the very strings that
  // Setup puts into the two notes.
  struct Page {
    FIELDS(listRootObj, unownedObj, unownedText, overViewObj, overViewText, overViewKey, textKey, scroll,
           slider)
    platform::Ref<platform::Node> listRootObj, unownedObj, overViewObj;
    platform::Ref<platform::Text> unownedText, overViewText;
    std::string overViewKey;
    TextKey textKey;
    platform::Ref<QRVFW::uGUI::ReuseScroll> scroll;
    platform::Ref<Common::UI::ScrollSlider> slider;
  };
  // The two are used apart: the list gives the rows, the count decides about the notes. With a
  // count of 250 and 200 records there are 200 rows, and the note for more than 200 shows.
  struct Data {
    ::HttpRequest::Records<::HttpRequest::Util::SvPresent> list;
    int count = 0;  // there may be more than the list has
  };

  void Create(const Content& tabs, const Page& page, platform::Callback<> onTabChange);
  void Setup(const Data& data, platform::Callback<const Present&> onClickBtn);
  void Clear() {
    page_.scroll->Clear();
    page_.slider->setUp(0);
  }
  // False as well while there is no tab yet.
  bool IsTabSelect() const { return tab && tab->isOn(); }
  // The number of records held here, not the count that came with them; before the first Setup it
  // is 0.
  int Count() const { return static_cast<int>(dataList.size()); }

 protected:
  // Called for a row that has been initialised and already has its prize and description.
  virtual void UpdateView(const Present& present, Common::UI::ListCell::ItemInfoView& row) = 0;
  virtual bool IsOverView(int count) const = 0;  // whether its note is shown
  void OnChangeToggle() override;

  // The derived page calls this from its row button; it is replaced with each Setup.
  platform::Callback<const Present&> onClickBtn;

 private:
  void OnUpdate(int index, platform::Node& row);

  Page page_;
  platform::Callback<> onTabChange;
  std::vector<Present> dataList;
};

class AllViewList final : public ViewList {
 public:
  // The note shows from 201 presents on; exactly 200 don't bring it up.
  static constexpr int overViewTermsNum = 200;

 private:
  void UpdateView(const Present& present, Common::UI::ListCell::ItemInfoView& row) override;
  bool IsOverView(int count) const override { return count > overViewTermsNum; }
};

class LogViewList final : public ViewList {
  void UpdateView(const Present& present, Common::UI::ListCell::ItemInfoView& row) override;
  // The log has its note whatever the count, so an empty log shows both notes.
  bool IsOverView(int) const override { return true; }
};

}  // namespace Vexa::Scenes::PresentBox::UI

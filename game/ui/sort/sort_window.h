#pragma once

#include <array>
#include <optional>

#include "game/data/card_data.h"
#include "game/data/ends_with_start.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"
#include "platform/ui/controls/toggle.h"

namespace Vexa::Common::UI::Sort {

// Up to four buttons side by side.
class CellSortButtonContent final : public platform::Component {
 public:
  FIELDS(setBtnTransform)
  // Adds a button. Its child "disabled_02" is how it looks when it is chosen.
  platform::Ref<platform::Button> SetCellSortButtonContent(const std::string& label);

 private:
  platform::Ref<platform::Node> setBtnTransform;
};

// The player chooses which photos a list shows and by what it is sorted. "OK" leaves the result here, for the
// closed callback of whoever opened the window; it stays until the next "OK".
class View final : public BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, setBtnLineCell, setBtnConditionCell, rowTemplate, groupTemplate, tabBtnRoot,
               tabBtn)
  using Cards = CardData::List;
  using SvCards = std::vector<platform::Shared<CardData::SvCard>>;

  enum PhotoBtnSort : std::int32_t {
    Rarity,
    Level,
    EpRank,
    GetDate,
    LimitNum,
    ParamSing,
    ParamBody,
    ParamTalk,
    ParamAct,
    ParamAppeal,
    ParamCult,
    IdolID
  };
  static constexpr int NO_SELECT = -1;
  static constexpr int ASCENDING = 1, DESCENDING = -1;
  static constexpr std::size_t kFilters = 37;

  static void CreatePhotoSortWindow(int mode, Cards cards, platform::Callback<> closed);

  // By the key that was chosen last unless another is given. Cards with the same value keep their order, and
  // so do all for `GetDate`, since lists come in that order.
  static Cards& ExecuteSort(Cards& cards, int key = NO_SELECT);
  static Cards ExecuteFilter(const Cards& cards);
  static SvCards ChangeSvData(const Cards& cards);
  static int SortMode() { return sortMode; }
  static void SortMode(int mode) { sortMode = mode; }

  // The result; none before the first "OK". The filtered cards are sorted, their server records are not.
  static const std::optional<Cards>& GetSortedCardData() { return sortedData; }
  static const std::optional<Cards>& GetFilteredCardData() { return sortedData; }
  static const std::optional<SvCards>& GetSortedSvCard() { return sortedSvData; }
  static const std::optional<SvCards>& GetFilteredSvCard() { return filteredSvData; }

 private:
  static void reset();
  static void apply(const Cards& cards);
  void setupTabs();
  void SetPhotoSortButton();
  void SetPhotoFilterButton();
  void ContentClean();
  void addButtons(const platform::Ref<platform::Node>& parent, const std::vector<std::string>& labels,
                  void (View::*tapped)(int));
  void PushSortButtonExec(int key);
  void PushFilterButtonExec(int filter);
  template <class IsChosen>
  void mark(IsChosen isChosen);

  static inline std::array<bool, kFilters> filterState{};
  static inline int selectSortNo = NO_SELECT, sortMode = 0;
  static inline std::optional<Cards> sortedData;
  static inline std::optional<SvCards> sortedSvData, filteredSvData;
  static inline const EndsWithStart kEnds{filterState, selectSortNo, sortMode,
                                          sortedData,  sortedSvData, filteredSvData};

  platform::Ref<platform::ScrollView> setBtnLineCell, setBtnConditionCell;  // of the keys, of the filters
  platform::Ref<platform::Node> rowTemplate, groupTemplate, tabBtnRoot;
  std::array<platform::Ref<platform::Toggle>, 2> tabBtn;
  std::vector<platform::Ref<platform::Button>> PhotoBtn;  // of the tab that is shown, by key or filter
};

}  // namespace Vexa::Common::UI::Sort

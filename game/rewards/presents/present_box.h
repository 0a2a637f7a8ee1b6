#pragma once

#include "framework/core/mode.h"
#include "game/api/player/present.h"
#include "game/data/prize_data.h"
#include "game/rewards/presents/present_list.h"
#include "game/ui/cards/duplicate_bonus.h"
#include "game/ui/idols/limit_break_window.h"
#include "game/ui/window/base_window.h"

namespace Vexa::Scenes::PresentBox::UI {

// What waits for the player to be received, and what was. Opens over any screen:
//
//   PresentBox::UI::View::Create({this, [this](bool received) { if (received) askAgain(); }});
class View final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  STATES(SubState, None, Wait, List, AllRecvWait, AllRecvList)
  FIELDS_AFTER(ContentViewBase, listContent, allPage, logPage)

  // `closeedAct` hears whether something has changed meanwhile.
  static platform::Ref<View> Create(platform::Callback<bool> closeedAct);

  void update() override { mode_.proc(); }
  void Wait_Proc();
  void List_Init();
  void AllRecvWait_Proc();
  void AllRecvList_Init();

 private:
  using Reward = platform::Shared<::HttpRequest::Util::SvRewardPack>;
  void Setup();
  void SetListViewRequest();
  void fillLists();
  void SetActiveAllRecvButton();

  void OnClickRecvButton(const Present& present);
  void OnClickAllRecvButton();
  void receive(const Reward& reward);
  void reload();
  void tellGrowth(platform::Callback<> nextProc);

  ViewList::Content listContent;
  ViewList::Page allPage, logPage;
  AllViewList allViewList;
  LogViewList logViewList;
  ViewList::Data presentData, logData;
  int waiting_ = 0;          // requests that have no answer yet
  bool isSetupList = false;  // the lists show what came last
  bool isReceive = false;

  // What the last collection gave.
  PrizeData::List recvPrizeList;
  Common::UI::IdolLimitBrreak::View::Entries lvUp;
  platform::Ref<LimitBreak::UI::View> limitBreakView;
  platform::Ref<Common::UI::IdolLimitBrreak::View> idolLimitBreakView;

  QRVFW::Common::Mode<SubState> mode_{*this};
};

}  // namespace Vexa::Scenes::PresentBox::UI

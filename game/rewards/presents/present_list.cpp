/*
 * Shows a list of presents in a scroll view that reuses its rows. Create connects the scroll to
 * OnUpdate, Setup stores the records and tells the scroll their number, and OnUpdate then fills
 * whichever row is asked for by its index. What both pages share is set there, and UpdateView adds
 * the rest. Create must come before Setup, which works on the page stored by it.
 */
#include "game/rewards/presents/present_list.h"

#include "framework/core/time.h"
#include "game/common/sound.h"

namespace Vexa::Scenes::PresentBox::UI {

using Common::UI::ListCell::ItemInfoView;
using platform::Callback;
using platform::Node;
using platform::Ref;

void ViewList::Create(const Content& tabs, const Page& page, Callback<> onTabChange) {
  page_ = page;
  this->onTabChange = std::move(onTabChange);
  TabList::Create(tabs, {page.listRootObj, page.textKey.tabBtn});
  // Both notes stay hidden until Setup knows the count, or the page would claim to be empty while
  // it is still loading.
  page_.unownedObj->setActive(false);
  page_.overViewObj->setActive(false);
  auto fill = [this](int index, const Ref<Node>& row) { OnUpdate(index, *row); };
  page_.scroll->onStartItem = {this, fill};
  page_.scroll->onUpdateItem = {this, fill};
}

void ViewList::OnChangeToggle() {
  TabList::OnChangeToggle();
  onTabChange();
}

void ViewList::Setup(const Data& data, Callback<const Present&> onClickBtn) {
  this->onClickBtn = std::move(onClickBtn);
  // The records are replaced before the scroll is set up, since Count() and OnUpdate both read
  // them.
  dataList.assign(data.list.begin(), data.list.end());
  page_.scroll->Clear();
  page_.scroll->Setup(Count());
  page_.slider->setUp(Count());
  page_.unownedText->setText(page_.textKey.unowned);
  page_.unownedObj->setActive(data.count == 0);
  page_.overViewText->setText(page_.overViewKey);
  page_.overViewObj->setActive(IsOverView(data.count));
}

void ViewList::OnUpdate(int index, Node& row) {
  // The scroll may hold more rows than there are presents: with 3 of them, indexes 0 to 2 are
  // shown and -1 or 3 hides the row.
  bool isShown = index >= 0 && index < Count();
  row.setActive(isShown);
  if (!isShown) return;
  auto& present = dataList[index];
  auto view = row.component<ItemInfoView>();
  // The row may have shown another present before, so it is initialised ahead of the new values.
  view->Init();
  view->SetupPrize(std::make_shared<PrizeData>(std::shared_ptr<::HttpRequest::Util::SvPrize>(present)));
  view->SetDescValueLabel(present->present_text);
  UpdateView(present, *view);
}

void AllViewList::UpdateView(const Present& present, ItemInfoView& row) {
  // The handler keeps its own copy of the pointer, so it doesn't depend on the row's index or on
  // dataList, which the next Setup replaces.
  row.SetButton("受け取る", {this, [this, present] {
                               Util::Sound::Player::PlayOk();
                               onClickBtn(present);
                             }});
  row.SetDateLabel(true, "獲得日時", present->get_time);
  // A limit of 0 or below means that there is none, and no remaining time is set.
  if (present->present_limit <= 0) return;
  std::int64_t left = present->present_limit - QRVFW::Common::Time::Manager::clientTime();
  // With a limit of 1000 and a clock at 940 this passes 60; once the limit is past it passes 0,
  // not a negative number.
  row.SetLimitDate(true, true, std::max<std::int64_t>(left, 0));
}

void LogViewList::UpdateView(const Present& present, ItemInfoView& row) {
  row.SetDateLabel(true, "受取日時", present->recv);
}

}  // namespace Vexa::Scenes::PresentBox::UI

/*
 * Keeps one of two pages on show: Setup picks the page for a state and hands it the view data, and
 * Clear hides the one picked last. Init must come first, since it makes the data that the pages
 * and the scene share.
 */
#include "game/idols/idol_info_view.h"

#include "game/data/context.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/header.h"
#include "platform/core/log.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::View)

namespace Vexa::Scenes::IdolInfo::UI {

using Footer = Common::UI::Footer::Manager;
using Header = Common::UI::Header::Manager;

void View::Init(platform::Callback<SubState> onChangeSubScene, platform::Callback<> onBack) {
  nowSubView_ = {};
  Footer::Create(Footer::NowTab::Idol);
  Footer::Start();
  Header::Create(Common::UI::Header::TYPE::SIMPLE);
  Header::Start();
  viewData = std::make_shared<ViewData>();
  unitInfoView->Init(onChangeSubScene);
  unitInfoView->SetOnBack(std::move(onBack));
  unitInfoView->Use(viewData);
  // This page gets no onBack, because the back button in its title changes to the units' page
  // instead.
  idolInfoView->Init(std::move(onChangeSubScene));
}

void View::Setup(SubState nextState) {
  if (nextState != SubState::UnitInfo && nextState != SubState::IdolInfo)
    return platform::Log::error("Error : Next Sub Scene Not found!!");
  bool isIdol = nextState == SubState::IdolInfo;
  nowSubView_ = isIdol ? idolInfoView : platform::Ref<UISubView>(unitInfoView);
  room->node().setActive(isIdol);
  if (isIdol) paintRoom();
  nowSubView_->Setup(viewData);
}

void View::paintRoom() {
  // Units count from 1 and colours from 0, so unit 3 paints with colour 2. An unknown idol leaves
  // the room as it was.
  if (auto idol = Context::data().basedata()->GetCharaBase(viewData->selectChara))
    room->setBaseColor(idol->unit_id - 1);
}

void View::Clear() {
  if (nowSubView_) nowSubView_->Clear();
}

}  // namespace Vexa::Scenes::IdolInfo::UI

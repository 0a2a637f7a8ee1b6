/*
 * Shows one idol in two passes. Setup puts up the title, costume button, portrait and colours
 * without waiting, and the server's reply then fills the profile and status tabs and the news. The
 * contents tab can have the news fetched again through askNews. Either reply may come late, so
 * both check that the same idol is still selected and the page still open.
 */
#include "game/idols/idol_page.h"

#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"

KNOWN(Vexa::Scenes::IdolInfo::UI::IdolInfoView)

namespace Vexa::Scenes::IdolInfo::UI {

using HeadTitle = Common::UI::HeadTitle::Manager;
using Sound = Util::Sound::Player;

void IdolInfoView::Init(platform::Callback<SubState> onChange) {
  UISubView::Init(std::move(onChange));
  tabProfileList.Create(content.tab, content.profileList);
  tabStatusList.Create(content.tab, content.statusList);
  tabContentsList.CreateTab(content.tab, content.contentsList);
  tabProfileList.SetTabSelect();
  content.rootObj->setActive(false);
}

void IdolInfoView::Setup(Data data) {
  viewData = std::move(data);
  content.rootObj->setActive(true);
  createTitle();
  createCostumeButton();
  // The new rows come with the server's answer, and until then those of the idol before would
  // stand here.
  tabProfileList.Clear();
  tabStatusList.Clear();
  tabContentsList.Setup(viewData->selectChara, {this, [this] { askNews(); }});
  content.portrait->SetIdolVisual(viewData->selectChara);
  // Colours count from 0, so an idol of unit 2 gives the panel colour 1.
  if (auto idol = CharaData::getByCharaId(viewData->selectChara))
    content.panel->setBaseColor(idol->base_data->unit_id - 1);
  askServer();
}

void IdolInfoView::Clear() {
  content.portrait->Clear();
  // Setup makes a new button for each visit, so the old one has to go or they would pile up under
  // the same root.
  if (cosutumeChangeBtn) cosutumeChangeBtn->node().remove();
  content.rootObj->setActive(false);
  HeadTitle::Dispose();
}

void IdolInfoView::createTitle() {
  constexpr int kHelp = 16;
  HeadTitle::Create({.title = content.titleTextKey.header,
                     .info = content.titleTextKey.description,
                     .back = {this,
                              [this] {
                                Sound::PlayCancel();
                                ChangeSubScene(SubState::UnitInfo);
                              }},
                     .help_id = kHelp});
  HeadTitle::Start();
}

void IdolInfoView::createCostumeButton() {
  using Common::UI::CommonButton::ButtonManager;
  cosutumeChangeBtn = ButtonManager::CreateButton(ButtonManager::Type::WhiteM, "衣装変更",
                                                  costumeChangeBtnRoot, {this, [this] {
                                                                           Sound::PlayOk();
                                                                           content.portrait->ChangeCostume();
                                                                         }});
  cosutumeChangeBtn->node().rect()->stretch();
}

void IdolInfoView::askServer() {
  // The id is copied when the request goes out. If idol 5 is left for idol 7 before the answer
  // comes, 5 no longer equals 7 and the answer is dropped.
  auto show = [this, id = viewData->selectChara](auto& reply, int, auto&) {
    auto idol = CharaData::getByCharaId(id);
    if (!idol || id != viewData->selectChara || !content.rootObj->active()) return;
    tabProfileList.Setup(*idol);
    tabStatusList.Setup(*idol);
    if (reply) showNews(*reply);  // who she is doesn't depend on it
  };
  Connection::Http::Request(::HttpRequest::Chara::CharaInfoRequest::Create(viewData->selectChara),
                            {this, show});
}

// Some of it has been seen by now.
void IdolInfoView::askNews() {
  auto show = [this, id = viewData->selectChara](auto& reply, int, auto&) {
    if (id != viewData->selectChara || !content.rootObj->active()) return;
    // The reply has to be cast to the type that carries news. An empty one, or one of another
    // type, fails the cast and leaves the news as it was.
    if (auto news = std::dynamic_pointer_cast<HttpRequest::Chara::CharaInfoResponse>(reply)) showNews(*news);
  };
  Connection::Http::SendUnseen(::HttpRequest::Chara::CharaInfoRequest::Create(viewData->selectChara),
                               {this, show});
}

void IdolInfoView::showNews(const HttpRequest::Chara::CharaInfoResponse& news) {
  tabContentsList.ShowNews(news);
  Common::UI::Footer::Manager::SetFootStatus(news.foot);
}

}  // namespace Vexa::Scenes::IdolInfo::UI

/*
 * Leads from a tapped chapter through two windows to its start. tapItem opens the
 * RootSelectWindow; its next button leads to OnClickDecide, which opens the info window with goals
 * and cost, and closing that one with a yes goes on to onClickChapter. SkipDeckScene asks the
 * server to start a chapter, and begin changes the scene once the reply is there. The flags
 * isRootSelectWindowOpen and isStarting and the reference chapterInfoView keep a second tap from
 * starting the same way again.
 */
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/data/tutorial.h"
#include "game/guide/guide_manager.h"
#include "game/training/chapters/select/chapter_select_view.h"
#include "game/ui/screen/header.h"
#include "game/ui/window/dialog_scene.h"
#include "game/ui/window/text_window.h"

// From a tap on a ticket into the chapter: what it is about, what it asks for and costs, and its start.

namespace Vexa::Scenes::Training::ChapterSelect {

using platform::Callback;
using Guide = Tutorial::GuideSystem::Manager;
using InfoWindow = DeckSelect::Menu::CapterInfo::View;
using Sound = Util::Sound::Player;
using Step = QRVFW::Server::TutorialFlagDef;

// Hands over the tuto_up that this view holds; begin() hands over the one from the start reply
// instead.
void View::tellTutorial() { Tutorial::Manager::UpdateFromServer(tuto_up); }

void View::tapItem(int k, bool enabled) {
  // Also covers the time after a successful start, as isStarting then stays true until the scene
  // is left.
  if (isPlayingOpenEffect || isRootSelectWindowOpen || isStarting || chapterInfoView) return;
  blockItem(k);
  RootSelectWindowOpen(k, enabled);
}

// ---------------------------------------------------------------- what it is about

void View::RootSelectWindowOpen(int k, bool enabled) {
  auto chapter = chapter_element.at(k);
  auto base = chapter->chapBase();
  if (!base) return;
  // Set before Create, so that a window that can't be made is undone through RootSelectWindowClose
  // like one that was closed.
  isRootSelectWindowOpen = true;
  onOpenWindow(true);
  auto window = RootSelectWindow::Create(chapter->name() + "　" + chapter->sub(), selectChapterGroup, enabled,
                                         {this, [this, chapter] { OnClickDecide(chapter); }},
                                         {this, [this] { RootSelectWindowClose(); }});
  if (!window) return RootSelectWindowClose();
  window->setDetailButton({this, [this, chapter] { OnClickItemAbout(*chapter); }});
  // The callback holds base itself, so the summary is still there when the button is tapped.
  if (!base->summary.empty())
    window->setSummaryButton(Callback<>::always([base] { OnClickSummary(base->summary); }));
  window->setCharacter(*base);
  window->setItem(base->prime_prize);
  window->setBonus(base->prize1, chapter->get_prize1);
  // The rest concerns the next button, which the window has only if the chapter can be played.
  if (!enabled) return;
  if (Tutorial::Manager::IsTutorial()) startRoutine(bindGuideLater(window));
  tellTutorial();
}

// The window is taken by value, because the routine goes on after its caller has returned. The
// player may close it during the 0.2 seconds, hence the check after the wait.
platform::Routine View::bindGuideLater(platform::Ref<RootSelectWindow> window) {
  constexpr int kNext = 1;
  co_yield platform::Wait{0.2f};
  if (!window) co_return;
  Guide::SetOnClickButton("button2", window->getButton(kNext));
  Guide::SetTargetTransform("arrow2", &window->getButton(kNext)->node());
}

void View::RootSelectWindowClose() {
  // The exchange lets only the first call after an opening through, so onOpenWindow(false) isn't
  // repeated.
  if (!std::exchange(isRootSelectWindowOpen, false)) return;
  onOpenWindow(false);
}

void View::OnClickItemAbout(const Chapter& chapter) {
  if (!itemWindowView) itemWindowView = ItemWindow::View::Create(chapter.chapter_id, chapter.mgm_border, {});
}

void View::OnClickSummary(const std::string& summary) {
  auto window = ::Vexa::Common::UI::TextWindow::SummaryView::Create(
      "ここまでのあらすじ", summary, Callback<int>::always([](int) { Sound::PlayCancel(); }));
  if (!window) return;
  // The button gets no action of its own; the cancel sound comes from the callback given to
  // Create.
  window->SetButton(0, "閉じる", InfoWindow::BUTTON_COLOR::White, {}, true);
}

// ---------------------------------------------------------------- what it asks for, and its start

void View::OnClickDecide(const ChapterRef& chapter) {
  tellTutorial();
  if (chapterInfoView) return;
  int id = chapter->chapter_id;
  bool isTutorial = Tutorial::Manager::IsTutorial();
  // Runs when the info window closes. Without a yes nothing happens; in the tutorial the step is
  // first reported as cleared, and the chapter follows from that request's callback. isTutorial is
  // the value from the tap, even if the state has changed since.
  Callback<> closed{this, [this, id, isTutorial] {
                      if (!InfoWindow::GetBtnResult()) return;
                      if (!isTutorial) return onClickChapter(id);
                      Tutorial::Manager::RequestTutorialClear(Step::STEP_ADV_CHAPTER_SELECT,
                                                              {this, [this, id] { onClickChapter(id); }});
                    }};
  chapterInfoView = InfoWindow::CreateNext(AdvConditionInfo::Convert(chapter->mission_info, id),
                                           chapter->mgm_border, chapter->ap(), id, closed, !isTutorial);
  if (!chapterInfoView || !isTutorial) return;
  // The guide is tied to the start button from the window's open delegate, so no fixed wait is
  // needed as in bindGuideLater.
  chapterInfoView->SetOpenWindowDelegate({this, [this] {
                                            constexpr int kStart = 1;
                                            auto button =
                                                chapterInfoView->BaseWindowView()->GetButton(kStart);
                                            Guide::SetOnClickButton("button3", button);
                                            Guide::SetTargetTransform("arrow3", &button->node());
                                          }});
}

void View::SkipDeckScene(int chapter_id) {
  // Lets one request run at a time; further calls are dropped until it has failed.
  if (std::exchange(isStarting, true)) return;
  Connection::Http::Request(::HttpRequest::Adv::ChapterStartRequest::Create(chapter_id),
                            {this, [this](auto& reply, int, auto& message) {
                               // A reply keeps the flag up, since the scene is about to change.
                               // Without one it falls, so that the player can try again, and a
                               // message is shown if there is one.
                               isStarting = reply != nullptr;
                               if (reply) return begin(*reply);
                               if (!message.empty()) Dialog::Open({.msg = message, .size = Dialog::Size::S});
                             }});
}

void View::begin(const ::HttpRequest::Adv::ChapterStartResponse& reply) {
  ::Vexa::Common::UI::Header::Manager::SetHeadStatus(reply.head);
  auto attribute = QRVFW::Scene::Attribute::NoReturn();
  // Has to be set before the attribute goes into the scene change.
  attribute->clearStack = true;
  QRVFW::Scene::Manager::ChangeSceneAttribute("Training.ChapterLoading", attribute);
  Tutorial::Manager::UpdateFromServer(reply.tuto_up);
}

}  // namespace Vexa::Scenes::Training::ChapterSelect

/*
 * Shows a condition in a window and, where the action names a target, adds a button that leads
 * there. Its tap goes through follow, which changes the scene at once or, for the chapter
 * selection, asks the server first whether a chapter was interrupted. Either way `leaving` runs
 * before the scene changes.
 */
#include "game/idols/release_condition.h"

#include "framework/scene/manager.h"
#include "game/api/play/chapter_list.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/ui/window/text_window.h"

namespace Vexa::Scenes::IdolInfo {

using platform::Callback;
using QRVFW::Scene::Manager;
using Sound = Util::Sound::Player;

namespace {

void follow(const HttpRequest::Util::SvJumpAction& act, const Callback<>& leaving) {
  constexpr int kToScene = 1;
  if (act.type != kToScene) return;
  // Keeps copies of the target and of `leaving`, since the server's answer may come after `act` is
  // gone.
  auto go = Callback<>::always([target = act.target, leaving] {
    leaving();
    Manager::ChangeScene(target);
  });
  // `go` calls `leaving` itself, and the restart gets it directly, so it runs once whichever way
  // the answer falls.
  if (act.target == "Training.ChapterSelect")
    GoEpisodeBeforReStartCheck(go, leaving);
  else
    go();
}

}  // namespace

void OpenReleaseCondition(const std::string& condition,
                          const platform::Shared<const HttpRequest::Util::SvJumpAction>& act,
                          Callback<> leaving) {
  using Window = Common::UI::TextWindow::View;
  using Color = Window::BUTTON_COLOR;
  // `act` may be null, or its target empty; then there is one button, which closes the window.
  bool leads = act && !act->target.empty();
  auto window = Window::Create("開放条件", condition, {},
                               leads ? Window::BUTTON_TYPE::Type2 : Window::BUTTON_TYPE::Type1);
  window->SetButton(0, "閉じる", Color::White, {window.get(), [] { Sound::PlayCancel(); }}, true);
  if (!leads) return;
  window->SetButton(1, "移動する", Color::Blue,
                    {window.get(),
                     [act, leaving = std::move(leaving)] {
                       Sound::PlayOk();
                       follow(*act, leaving);
                     }},
                    true);
}

void GoEpisodeBeforReStartCheck(Callback<> action, Callback<> restarts) {
  Connection::Http::Request(
      ::HttpRequest::Adv::ChapterListRequest::Create(),
      Connection::FinishedWith<::HttpRequest::Adv::ChapterListResponse>::always(
          [action = std::move(action), restarts = std::move(restarts)](auto& reply, int, auto&) {
            // Without a reply neither callback runs, and the player stays where he is.
            if (!reply) return;
            if (!reply->restart) return action();
            restarts();
            Manager::ChangeScene("ChapterSelect.Category");
          }));
}

}  // namespace Vexa::Scenes::IdolInfo

/*
 * Fills the menu behind the player's menu button, entry by entry. An entry with a window gets a
 * function that opens it and is handed `closed` to pass on; the log has no such function and works
 * through its open and close events instead. Story mode decides which entries appear, and its own
 * entry leads through a dialog to ForceEndEngine().
 */
#include "game/data/tutorial.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/ui/animation/sprites.h"
#include "game/ui/training/common_menu_btn.h"
#include "game/ui/window/dialog_scene.h"

// What the round menu button leads to during a story.

namespace Vexa::Scenes::Drama {

using platform::Callback;
using platform::Ref;
using Window = Vexa::Common::UI::BaseWindow::ContentViewBase;

void ScriptEngine::SetMenu() {
  auto player = m_ScriptController;
  if (!player->MenuBtn) return;
  player->EnableMenuBtn(true);  // hidden it wouldn't find its places
  auto menu = player->MenuBtn->add<Training::Common::CommonMenuBtn>();
  // The image is active only when the icon name has a first character, since `*icon` is zero for
  // an empty name.
  auto add = [&](const char* text, const char* icon) {
    auto entry = menu->AddMenuContent(GroupName);
    entry->txt->setText(text);
    entry->img->setSprite(sprManager->GetSprite(icon));
    entry->img->node().setActive(*icon);
    return entry;
  };

  using Tutorial = Tutorial::Manager;
  // Outside story mode these two also need a status other than 0 for the tutorial flag; with 0 the
  // menu holds the log alone.
  if (!isStoryMode() && Tutorial::CheckTutorialStatus(QRVFW::Server::TutorialFlagDef::STEP_HOME_1) != 0) {
    add("チャプター\n情報", "ui_icon_goal")->SetWindow([player](Callback<> closed) {
      return player->openChapterInfo(std::move(closed));
    });
    add("アイドル\n情報", "ui_icon_chara_info")->SetWindow([player](Callback<> closed) {
      return player->openIdolInfo(std::move(closed));
    });
  }
  auto log = player->textLogMenu = add("ログ", "ui_icon_log");
  log->OnOpen.add({this, [player](int) { player->PressOpenTextLogList(); }});
  log->OnClose.add({this, [player](int) { player->PressCloseTextLogList(); }});
  if (isStoryMode())
    add("ドラマ終了", "")->SetWindow([this](Callback<> closed) { return askToEnd(std::move(closed)); });
}

// Button 0 ends the story. `closed` is called from the second callback, which doesn't look at its
// number, so it doesn't depend on the answer.
Ref<Window> ScriptEngine::askToEnd(Callback<> closed) {
  constexpr int kYes = 0;
  return Dialog::UI::View::Create({.title = "ドラマ終了",
                                   .msg = "ドラマを終了します。\nよろしいですか？",
                                   .size = Common::UI::Dialog::Size::S,
                                   .buttons = Common::UI::Dialog::Button::YesNo(),
                                   .layer = QRVFW::uGUI::Layer::System},
                                  {this,
                                   [this](int button) {
                                     if (button == kYes) ForceEndEngine();
                                   }},
                                  {this, [closed](int) { closed(); }});
}

}  // namespace Vexa::Scenes::Drama

/*
 * Adds a panel of its own to the root of the developers' menu: three toggles and two buttons, with
 * the menu instance as the owner of their callbacks. The toggles pass their state on at once, to
 * the random tapper, the touch outlines or the mini-game context. The buttons close the menu as
 * they open the mini-game's data or restart the game to choose a server.
 */
#include "game/debug/menu_util.h"

#include "framework/debug/menu.h"
#include "framework/debug/tapper.h"
#include "framework/ui/manager.h"
#include "game/boot/init_scene.h"
#include "game/debug/minigame/debug_window.h"
#include "game/minigame/common/mg_context.h"

using platform::Node;
using platform::Ref;
using QRVFW::DebugMenu::Manager;
using QRVFW::uGUI::MonkeyTest;
using Init = Vexa::Scenes::Init::Scene;

namespace {

void showTouchAreas(bool on) {
  // Kept between calls, so a second "on" makes no second set; once the node is removed the
  // reference tests false, and the next "on" creates it again.
  static Ref<Node> outlines;
  if (on && !outlines)
    outlines = QRVFW::uGUI::Manager::Create("Prefabs/Debug/TouchOutlines",
                                            {.group = "DebugMenu", .layer = QRVFW::uGUI::Layer::Debug});
  if (!on && outlines) outlines->remove();
}

void showIdols() {
  using namespace Vexa::Scenes::MiniGame;
  // With no mini-game running the menu stays open.
  if (!Common::MGGameMain::sMGGameMain) return;
  MGDebug::MGDebugWindow::Create();
  Manager::Show(false);
}

void selectServer() {
  Manager::Show(false);
  Init::SelectsServer = true;
  Init::ReBoot();
}

}  // namespace

void DebugMenuUtil::Setup() {
  auto root = Manager::RootPanel();
  if (!root) return;
  auto* owner = Manager::Instance().get();
  auto panel = root->addPanel("ツール");
  panel->addToggle("でたらめにタップする", {owner, [](auto&, bool on) { MonkeyTest::Setup(on, 0.2f); }},
                   MonkeyTest::playing());
  panel->addToggle("タッチできる場所を表示する", {owner, [](auto&, bool on) { showTouchAreas(on); }}, false);
  panel->addToggle("アピールをかならず成功させる",
                   {owner, [](auto&, bool on) { Vexa::MGContext::data().IsSpecialAppealSuccess = on; }},
                   Vexa::MGContext::data().IsSpecialAppealSuccess);
  panel->addButton("プレイ中のミニゲームのデータ", {owner, [](auto&) { showIdols(); }});
  panel->addButton("サーバーを選ぶ", {owner, [](auto&) { selectServer(); }});
}

/*
 * Turns the server's menu list into a grid of buttons and decides what a tap on each does. Setup
 * walks the list, asks placeOf for the next free place and has CreateBtn put a button there.
 * GetBtnAct makes the action from the entry's jump: a web page, the browser, a function of the
 * game or another scene.
 */
#include "game/menu/menu_view.h"

#include <map>

#include "framework/scene/manager.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/menu/data_check.h"
#include "game/ui/buttons/button_view.h"
#include "game/ui/options/support_menu.h"
#include "game/ui/window/web_view.h"
#include "platform/services/device.h"

KNOWN(Vexa::Scenes::MainMenu::UI::View)

namespace Vexa::Scenes::MainMenu::UI {

using platform::Callback;
using QRVFW::Scene::Manager;
using Web = Common::UI::WebView::View;

// ---------------------------------------------------------------- where the buttons lead

namespace {

void OpenOption() { Manager::AddScene("UserSettingWindow"); }

void OpenHelp() {
  constexpr int kHelpPages = 2;
  Web::Create("ヘルプ", Context::data().basedata()->GetUrlData(kHelpPages));
}

// What the game does itself, by the names that the server uses.
const std::map<std::string, void (*)()> funcList = {{"OpenOption", OpenOption},
                                                    {"OpenSupport", OpenSupportMenu},
                                                    {"OpenHelp", OpenHelp},
                                                    {"OpenDownload", OpenDownload}};

}  // namespace

// Counts on from 2, so kBrowser is 3 and kLocal 4. The numbers come from the server and must not
// shift.
enum { kPage = 2, kBrowser, kLocal };  // anything else is a scene

Callback<> View::GetBtnAct(const Jump& jump, const std::string& label) {
  if (!jump || jump->target.empty()) return {};
  switch (jump->type) {
    // The lambdas hold copies of the label and the target, so the action still works once the menu
    // list has been replaced.
    case kPage: return Callback<>::always([label, address = jump->target] { Web::Create(label, address); });
    case kBrowser:
      return Callback<>::always(
          [address = jump->target] { platform::DeviceService::get().openAddress(address); });
    case kLocal: {
      auto found = funcList.find(jump->target);
      // A name that isn't in the table gives an empty callback, as a missing jump does.
      return found == funcList.end() ? Callback<>() : Callback<>::always(found->second);
    }
    default: return Callback<>::always([scene = jump->target] { Manager::ChangeScene(scene); });
  }
}

// ---------------------------------------------------------------- the grid

void View::awake() {
  // Lines start hidden; Setup shows those that get a button.
  for (auto& line : content.lineBaseList) line->setActive(false);
}

View::NodeRef View::placeOf(int number) const {
  const std::vector<NodeRef>* lines[] = {&content.btnBaseList_1, &content.btnBaseList_2,
                                         &content.btnBaseList_3, &content.btnBaseList_4};
  auto line = static_cast<std::size_t>(number / content.btnColNum);
  auto column = static_cast<std::size_t>(number % content.btnColNum);
  return line < std::size(lines) && column < lines[line]->size() ? (*lines[line])[column] : NodeRef();
}

void View::Setup() {
  int number = 0;
  for (auto& entry : menuList) {
    // Skipped before number goes up, so that a hidden entry leaves no gap in the grid.
    if (!entry || !entry->is_view) continue;
    NodeRef place = placeOf(number);
    // The grid is full, so the rest of the list is dropped.
    if (!place) return;
    content.lineBaseList[static_cast<std::size_t>(number++ / content.btnColNum)]->setActive(true);
    CreateBtn(*entry, place);
  }
}

void View::CreateBtn(const Entry& entry, const NodeRef& place) {
  using namespace Common::UI::CommonButton;
  auto made = ButtonManager::CreateButton(ButtonManager::Type::SubMenu, entry.text, place,
                                          {this, [act = GetBtnAct(entry.act, entry.text)] {
                                             Util::Sound::Player::PlayOk();
                                             act();
                                           }});
  auto button = made ? made->node().component<MenuButtonView>() : nullptr;
  if (!button) return;
  std::string icon = "menu_icon/" + entry.img;
  // An entry whose picture isn't in the game gets no icon, but still its text.
  button->SetIcon(entry.text, platform::Sprite::exists(icon) ? platform::Sprite::get(icon) : nullptr);
  button->SetBadgeCount(entry.is_badge, entry.num_badge, entry.is_new);
  button->SetLock(entry.is_lock);
}

}  // namespace Vexa::Scenes::MainMenu::UI

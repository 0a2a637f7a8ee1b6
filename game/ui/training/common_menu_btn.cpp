/*
 * Runs a menu button that fans its entries out and folds them up, with a window for each entry. A
 * press on an entry goes through OnOpen and OnClose, where CommonMenuBtn listens to close the
 * other entries and SetWindow to handle the window. The flags isOpen and isOpenedMenu hold the
 * true state; the animators are set from them again after every hiding. While a routine runs,
 * isAnimation makes Open and Close do nothing.
 */
#include "game/ui/training/common_menu_btn.h"

#include "framework/ui/manager.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/ui/parts/touch_parts.h"

KNOWN(Vexa::Scenes::Training::Common::CommonMenuBtn)
KNOWN(Vexa::Scenes::Training::Common::CommonMenu)

namespace Vexa::Scenes::Training::Common {

using platform::Wait;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- an entry

void CommonMenu::awake() {
  animator = component<platform::Animator>();
  img = node().find("btn/icon")->component<platform::Image>();
  txt = node().find("btn/txt")->component<platform::Text>();
  button = node().find("btn")->component<platform::Button>();
}

void CommonMenu::start() {
  button->onClick().add({this, [this] { press(); }});
}

void CommonMenu::press() {
  Sound::PlayOk();
  if (isOpenedMenu) return CloseInvoke();
  // Set before OnOpen runs: a handler whose window can't open calls CloseInvoke at once, and that
  // would do nothing if the entry still counted as closed.
  isOpenedMenu = true;
  pose();
  OnOpen(id);
}

void CommonMenu::CloseInvoke() {
  // The flag falls before OnClose runs, so a call from within a handler ends here and OnClose is
  // told once for each opening.
  if (!std::exchange(isOpenedMenu, false)) return;  // its window may call it again as it closes
  pose();
  OnClose(id);
}

void CommonMenu::SetWindow(std::function<Window(platform::Callback<> closed)> open) {
  // Both handlers share this holder; it is empty while no window is open.
  auto shown = std::make_shared<Window>();
  // When the window closes by itself, the holder is emptied before CloseInvoke, so the OnClose
  // handler finds nothing and doesn't close it a second time.
  OnOpen.add({this, [this, shown, open = std::move(open)](int) {
                *shown = open({this, [this, shown] {
                                 *shown = {};
                                 CloseInvoke();
                               }});
                // No window came, so the entry goes back to closed instead of staying lit.
                if (!*shown) CloseInvoke();
              }});
  OnClose.add({this, [shown](int) {
                 // Emptied before CloseWindow, because that may run the closed callback, which
                 // comes back to this holder.
                 if (auto window = std::exchange(*shown, {})) window->CloseWindow();
               }});
}

// An animator forgets all this while it is hidden.
void CommonMenu::pose() {
  animator->setBool("entry_out", isShown);
  animator->setBool("out_menu", !isShown);
  animator->setBool("entry_out_win", isOpenedMenu);
}

// ---------------------------------------------------------------- the menu

void CommonMenuBtn::awake() {
  root = node().descendant("root_adv_menu_btn");
  animator_ = root->component<platform::Animator>();
  menuBtn_ = root->descendant("btn_menu")->component<platform::Button>();
  constexpr int kPlaces = 10;
  for (int n = 1; n <= kPlaces; ++n) {
    auto place = root->descendant(n < 10 ? "null0" + std::to_string(n) : "null10");
    // A prefab with fewer places ends the list early, and AddMenuContent takes its limit from the
    // list's length.
    if (!place) break;
    childNullPosList.push_back(place);
  }
}

void CommonMenuBtn::start() {
  menuBtn_->onClick().add({this, [this] { isOpen ? Close() : Open(); }});
}

void CommonMenuBtn::update() {
  if (isOpen && UIEscClicker::Takes(menuBtn_->node(), menuBtn_->node())) Close();
}

// Hiding ends the routine that was under way, so what it would have done is made up for.
void CommonMenuBtn::enable() {
  animator_->setBool("entry_to_out", isOpen);
  // Without this reset a routine cut off by hiding would leave isAnimation set, and Open and Close
  // would do nothing from then on. The entries then jump to the state that isOpen names.
  if (!std::exchange(isAnimation, false)) return;
  for (auto& entry : childObjMap) {
    entry->isEnable(isOpen);
    entry->show(isOpen);
  }
}

platform::Ref<CommonMenu> CommonMenuBtn::AddMenuContent(const std::string& groupName) {
  if (childObjMap.size() >= childNullPosList.size()) {
    platform::Log::error("can't add menu content because overflow.");
    return {};
  }
  auto made = QRVFW::uGUI::Manager::Create(
      "Prefabs/UI/Adv/ui_co_btn_menu", {.root = childNullPosList[childObjMap.size()], .group = groupName});
  if (!made) return {};
  auto entry = made->add<CommonMenu>();
  // The id is also the index in childObjMap and the number of the place, so entries must not be
  // removed or reordered.
  entry->id = static_cast<int>(childObjMap.size());
  entry->isEnable(isOpen);
  childObjMap.push_back(entry);
  // Added before the owner can add its own handlers, so the other windows close first. With entry
  // 1 open, a press on entry 2 gives close 1, then open 2.
  entry->OnOpen.add({this, [this](int opened) {
                       for (auto& other : childObjMap)
                         if (other->id != opened) other->CloseInvoke();
                     }});
  return entry;
}

void CommonMenuBtn::Open() {
  if (isAnimation || isOpen) return;
  isOpen = true;
  startRoutine(fanOut());
  Sound::Play(Vexa::Sound::SE::SE_00_0001);
}

void CommonMenuBtn::Close() {
  if (isAnimation || !isOpen) return;
  isOpen = false;
  // The windows go before the entries fold, while their buttons can still be seen.
  for (auto& entry : childObjMap) entry->CloseInvoke();
  startRoutine(fold());
  Sound::Play(Vexa::Sound::SE::SE_00_0001);
}

platform::Routine CommonMenuBtn::fanOut() {
  isAnimation = true;
  animator_->setBool("entry_to_out", true);
  for (auto& entry : childObjMap) entry->isEnable(true);
  for (std::size_t i = 0; i < childObjMap.size(); ++i) {
    // Two waits before each entry make them appear one after another; ten entries take twenty
    // waits.
    co_yield Wait{};
    co_yield Wait{};
    childObjMap[i]->show(true);
  }
  isAnimation = false;
}

platform::Routine CommonMenuBtn::fold() {
  constexpr float kFolded = 0.4f;
  isAnimation = true;
  for (auto& entry : childObjMap) entry->isEnable(false);
  // Folds from the last entry to the first. The index is unsigned, so it is tested before it is
  // lowered: for ten entries it runs from 9 to 0.
  for (std::size_t i = childObjMap.size(); i-- > 0;) {
    childObjMap[i]->show(false);
    co_yield Wait{};
    co_yield Wait{};
  }
  animator_->setBool("entry_to_out", false);
  // isAnimation stays set for this wait too, so the menu can't be opened again while its root
  // still folds.
  co_yield Wait{kFolded};
  isAnimation = false;
}

}  // namespace Vexa::Scenes::Training::Common

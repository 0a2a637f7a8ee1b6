/*
 * Runs the menu page, whose three buttons each lead to another scene. Init stores the callbacks
 * and hides the page; Setup shows it, makes the buttons on the first visit and asks the server for
 * news. The reply updates the footer and the mark on the enhance button. Clear hides the page, and
 * Cleanup also unloads unused assets.
 */
#include "game/styling/menu_view.h"

#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/connection.h"
#include "game/styling/parts/page_title.h"
#include "game/ui/screen/footer.h"
#include "game/ui/screen/head_title.h"

KNOWN(Vexa::Scenes::Styling::Menu::MenuView)

namespace Vexa::Scenes::Styling::Menu {

using Common::UI::CommonButton::MenuButtonView;

void MenuView::Init(platform::Callback<> back, CallChangeScene change) {
  onBack = std::move(back);
  changeScene = std::move(change);
  content.menuRootObj->setActive(false);
}

void MenuView::Setup() {
  content.menuRootObj->setActive(true);
  // isSetup isn't reset by Clear, so a later visit doesn't add three more buttons. They must exist
  // before askForNews, whose reply uses enhance_.
  if (!std::exchange(isSetup, true)) makeButtons();
  ShowTitle(content.titleTextKey, onBack);
  askForNews();
}

void MenuView::makeButtons() {
  makeButton(content.equipTextKey, content.equipIconSpr, SceneState::Equip);
  // Kept because its mark changes later; the other two need no access once made.
  enhance_ = makeButton(content.enhanceTextKey, content.enhanceIconSpr, SceneState::Enhance);
  makeButton(content.listTextKey, content.listIconSpr, SceneState::List);
}

MenuView::Button MenuView::makeButton(const std::string& label, const Icon& icon, SceneState target) {
  auto button =
      QRVFW::uGUI::Manager::Create<MenuButtonView>(content.menuBtn, {.root = content.menuBtnBaseObj});
  button->Setup(label, {this, [this, target] {
                          Util::Sound::Player::PlayOk();
                          changeScene(target);
                        }});
  button->SetIcon(label, icon);
  return button;
}

void MenuView::askForNews() {
  // Asked on every Setup, so the mark is renewed when the player comes back from raising a style.
  Connection::Http::Request(::HttpRequest::Chara::StyleTopRequest::Create(),
                            {this, [this](auto& reply, int, auto&) {
                               // A failed request or a reply without a footer leaves the footer
                               // and the mark as they were.
                               if (!reply || !reply->footer) return;
                               Common::UI::Footer::Manager::SetFootStatus(reply->footer);
                               if (auto& link = reply->footer->equip)
                                 enhance_->SetBadgeUpdate(link->is_badge, false);
                             }});
}

// The buttons stay for the next time.
void MenuView::Clear() {
  // The active root tells whether the page is shown. A Clear while it is hidden leaves the title
  // alone, which may belong to another page.
  if (!content.menuRootObj->active()) return;
  Common::UI::HeadTitle::Manager::Dispose();
  content.menuRootObj->setActive(false);
}

void MenuView::Cleanup() {
  Clear();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Scenes::Styling::Menu

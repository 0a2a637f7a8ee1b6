/*
 * Carries the steps that growth screens share: the start, the bars around the screen, the title
 * with its way back, and the answer to a refused request. A derived scene supplies `begin`,
 * `goBack` and `showCost`, and this code calls them at the right moment. `isGrowing_`, set and
 * cleared by `grow`, shuts the way back while a request is out.
 */
#include "game/photo/growth/growth_scene.h"

#include "framework/http/define.h"
#include "framework/scene/manager.h"
#include "game/common/sound.h"
#include "game/guide/free_guide.h"
#include "game/ui/screen/bars.h"
#include "game/ui/screen/header.h"
#include "game/ui/screen/system_bg.h"
#include "game/ui/window/dialog_scene.h"

namespace Vexa::Scenes::PhotoGrowth {

using HeadTitle = Common::UI::HeadTitle::Manager;
using Sound = Util::Sound::Player;

void GrowthScene::OnStartScene() {
  // `exchange` gives the old value, so a second start returns here and `begin` doesn't run again.
  if (std::exchange(hasBegun_, true)) return;
  Common::UI::SystemBG::View::Create(texts_.group);
  begin();
}

void GrowthScene::OnDestroyScene() { Common::UI::Bars::End(texts_.group); }

// ---------------------------------------------------------------- what stands around it

void GrowthScene::showBars() {
  Common::UI::Bars::Show(Common::UI::Footer::Manager::NowTab::Photo, title(false));
  Common::UI::Header::Manager::HidePlayer();
  Sound::PlayHomeBGM();
}

void GrowthScene::hideBars() {
  HeadTitle::Dispose();
  Common::UI::Footer::Manager::Dispose();
  Common::UI::Header::Manager::Dispose();
}

void GrowthScene::setTitle(bool isChosen) { HeadTitle::Reset(title(isChosen), true); }

Common::UI::HeadTitle::Content GrowthScene::title(bool isChosen) {
  return {.title = texts_.title,
          .info = isChosen ? texts_.cost : texts_.choose,
          .back = {this,
                   [this] {
                     // Looked up when the button is pressed, not when the title is made, so a
                     // title bar that already stands obeys it too. The press is dropped without a
                     // sound.
                     if (isGrowing_) return;
                     Sound::PlayCancel();
                     goBack();
                   }},
          .help_id = texts_.help};
}

void GrowthScene::showGuide() { Training::ShowFreeGuide(texts_.guide, {}); }

void GrowthScene::leave() { QRVFW::Scene::Manager::ChangeSceneNoReturn("CardMenu"); }

// ---------------------------------------------------------------- when it can't grow

// What is missing is told here, anything else has been told before the request came back.
void GrowthScene::refuse(int code, const std::string& message) {
  // Every other code goes straight to the costs, without a second message.
  if (code != QRVFW::Server::ResCode::ERR_LESS_ITEM_COUNT) return showCost();
  // The costs wait for `closed`, so they don't change behind the dialog before the player has read
  // it.
  Dialog::Open({.msg = message + "\n\n<size=22>[code:" + std::to_string(code) + "]</size>",
                .size = Dialog::Size::S,
                .closed = {this, [this](int) { showCost(); }},
                .buttons = Dialog::Button::OK()});
}

}  // namespace Vexa::Scenes::PhotoGrowth

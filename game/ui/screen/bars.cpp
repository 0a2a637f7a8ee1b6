/*
 * Brings in footer, header and title bar together for a screen, and takes them down again along
 * with the screen's group.
 */
#include "game/ui/screen/bars.h"

#include "framework/scene/manager.h"
#include "framework/ui/manager.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/ui/screen/header.h"

namespace Vexa::Common::UI::Bars {

void Show(Footer::Manager::NowTab tab, HeadTitle::Content title) {
  // Filled in before title is moved into its manager. The default plays the cancel sound and goes
  // back without a result.
  if (!title.back)
    title.back = platform::Callback<>::always([] {
      Util::Sound::Player::PlayCancel();
      QRVFW::Scene::Manager::BackSceneResultNothing();
    });
  Footer::Manager::Create(tab);
  Footer::Manager::Start();
  Header::Manager::Create(Header::TYPE::SIMPLE);
  Header::Manager::Start();
  HeadTitle::Manager::Create(std::move(title));
  HeadTitle::Manager::Start();
}

void End(std::string_view group) {
  QRVFW::uGUI::Manager::ClearGroup(group);
  Footer::Manager::Dispose();
  Header::Manager::Dispose();
  HeadTitle::Manager::Dispose();
  Util::Loader::Manager::UnloadUnusedAsset(1);
}

}  // namespace Vexa::Common::UI::Bars

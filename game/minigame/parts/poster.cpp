/*
 * Loads a poster by name and keeps the empty frame up until the picture has arrived; without a
 * name the frame stays.
 */
#include "game/minigame/parts/poster.h"

#include "game/common/loader.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::MGSelectscenePoster_Sub)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

void MGSelectscenePoster_Sub::SetImage(const std::string& name) {
  mNoImage->setActive(true);
  mImage->node().setActive(!name.empty());
  if (name.empty()) return;
  // Hides the picture of an earlier call while the new one loads.
  mImage->setEnabled(false);
  Util::Loader::Manager::LoadTexture(name + ".png", {}, mImage,
                                     {this, [this](const auto&) { mNoImage->setActive(false); }});
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect

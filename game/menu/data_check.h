#pragma once

namespace Vexa::Scenes::MainMenu {

// Asks the player, then looks for files that the device lacks, and offers to download them.
void OpenDownload();

}  // namespace Vexa::Scenes::MainMenu

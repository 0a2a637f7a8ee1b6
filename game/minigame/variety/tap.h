#pragma once

namespace Vexa::Scenes::MiniGame::MG02 {

// A finger came down, and the show may go on. One press does one thing: whoever asks first has it, and a
// press that follows too soon was meant for what stood there before.
bool TakeTap();

}  // namespace Vexa::Scenes::MiniGame::MG02

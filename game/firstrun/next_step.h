#pragma once

namespace Vexa::Scenes::Tutorial {

// Marks a step of the first run as done, and goes on with the next one, or to Home after the last. When the
// server refuses, the player comes to the same step again.
void finishStep(int flag);
void goToNextStep();

}  // namespace Vexa::Scenes::Tutorial

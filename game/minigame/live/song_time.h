#pragma once

namespace Vexa::Scenes::MiniGame::MG00 {

// What moves in time with the song adds this to its own clock, once a frame, instead of the frame's length.
// `now` is the second of the song at which it stands. The clock follows the music that is heard, also when
// the game has hung for a moment; after the game was sped up, the music jumps to the clock.
float songStep(double now);

}  // namespace Vexa::Scenes::MiniGame::MG00

#pragma once

#include <cstdint>

namespace Vexa::RestDownload {

// Fetches what the tag "init_load" names while the player reads: pack by pack, unseen, and only while nobody
// waits for something else. What hasn't come when it is needed is fetched there. Ends with the game's start.
void Begin();
// In bytes, of what it would fetch.
std::int64_t Size();

}  // namespace Vexa::RestDownload

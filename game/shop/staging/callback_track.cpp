/*
 * Fetches the GachaArtManager when the clip is built and has it show card `index` when the clip
 * begins.
 */
#include "game/shop/staging/callback_track.h"

#include "game/shop/staging/gacha_art_manager.h"

KNOWN(VexaGachaCallbackTrack)
KNOWN(VexaGachaCallbackClip)
KNOWN(PageScrollGacha)

void VexaGachaCallbackClip::built(platform::Director& director) {
  m_mng = director.component<GachaArtManager>();
}

void VexaGachaCallbackClip::begin() {
  if (m_mng) m_mng->ShowCard(index);
}

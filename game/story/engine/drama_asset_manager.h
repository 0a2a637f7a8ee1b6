#pragma once

#include <string>
#include <vector>

#include "framework/assets/catalogue.h"
#include "game/story/script/script_parser.h"

namespace Vexa::Scenes::Drama {

// What stories are made of, as the server offers it.
class DramaAssetManager {
 public:
  // The groups in which the loader holds it.
  static constexpr const char *BG_PREFAB_KEY = "bg_model", *LIVE2D_MODEL_KEY = "live2d_model",
                              *EFFECT_KEY = "adv_effect", *ADV_ITEM_KEY = "adv_img",
                              *ADV_VOICE_KEY = "adv_voice", *ADV_MOVIE_KEY = "adv_movie",
                              *PHOTO_KEY = "adv_photo";

  // All that a script needs, but for voices: what a loading screen has to fetch before it.
  static QRVFW::Ab::Entries DownloadDramaAsset(const std::string& script,
                                               SCRIPTDATATYPE type = SCRIPTDATATYPE::_TSV);
  // The sheets of its voices.
  static std::vector<std::string> GetVoiceCueSheetList(const std::vector<ScriptBlock>& blocks);
  // Asks whether these, of "ストーリー" or "チャプター", are to be fetched.
  static void AskForVoices(const std::string& of, const QRVFW::Ab::Entries& voices,
                           platform::Callback<bool> answered);
  static void UnloadAllAsset();
};

}  // namespace Vexa::Scenes::Drama

#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "platform/audio/score/score.h"

namespace platform {

// Renders a score and writes its cue sheet, NAME.acb, and its wave bank, NAME.awb, when it wants one of its
// own. The same score always gives the same bytes. Throws std::runtime_error.
void writeSheet(std::string_view scoreText, const std::string& name, const std::filesystem::path& folder);

// Whether the sheet there was made from this very score by this very renderer.
bool isUpToDate(std::string_view scoreText, const std::string& name, const std::filesystem::path& folder);

// The same for sounds that were made elsewhere. `digest` tells them from others.
struct RenderedCue {
  int id;
  std::string name;
  Rendered sound;
};
void writeSheet(const std::vector<RenderedCue>& cues, std::string_view category, std::uint64_t digest,
                const std::string& name, const std::filesystem::path& folder);
bool isUpToDate(std::uint64_t digest, const std::string& name, const std::filesystem::path& folder);

// Ogg Vorbis; `quality` from 0 to 1.
std::string encode(const Rendered& rendered, double quality = 0.5);

}  // namespace platform

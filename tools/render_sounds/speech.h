#pragma once

#include <span>
#include <string>
#include <string_view>

#include "platform/audio/score/sheet_writer.h"
#include "reading.h"

namespace music {

// Japanese text as these speakers say it, all at once. Throws std::runtime_error for what nobody can say.
platform::Rendered speak(std::span<const Speaker> speakers, std::string_view text, const Reader& reader);

// What is said in a sheet, from lines like this one; by a1+a2: both.
//   say 0 hello by a1: おはようございます。
std::vector<platform::RenderedCue> speakAll(std::string_view text, const Cast& cast, const Reader& reader);

}  // namespace music

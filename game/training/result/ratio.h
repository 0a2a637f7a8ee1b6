#pragma once

namespace Vexa::Scenes::Training::ChapterResult {

// How full a gauge is. The server may send a gauge without length.
inline float Ratio(float part, float whole) { return whole == 0 ? 0 : part / whole; }
inline float Ratio(int part, int whole) { return Ratio(static_cast<float>(part), static_cast<float>(whole)); }

}  // namespace Vexa::Scenes::Training::ChapterResult

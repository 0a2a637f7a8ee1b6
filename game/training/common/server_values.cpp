/*
 * Turns server records into the types the screens work with.
 */
#include "game/training/common/server_values.h"

platform::Color SvParam2Obj::GetColor(const ::HttpRequest::Util::SvColor& color) {
  // From 0..255 to 0..1; the cast keeps the division from being done in whole numbers.
  auto part = [](int value) { return static_cast<float>(value) / 255; };
  return {part(color.r), part(color.g), part(color.b), part(color.a)};
}

std::map<int, std::string> SvParam2Obj::GetDict(
    const ::HttpRequest::Records<::HttpRequest::Util::SvKV_IntStr>& pairs) {
  std::map<int, std::string> texts;
  // Null records are skipped, and of two pairs with the same key the first stays, as emplace()
  // doesn't overwrite.
  for (auto& pair : pairs)
    if (pair) texts.emplace(pair->k, pair->v);
  return texts;
}

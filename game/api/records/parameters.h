#pragma once

#include <array>

#include "game/api/records/chara_master.h"

// What idols can do, by number from 1: singing, fitness, talk, acting, appeal, education.

namespace HttpRequest::Chara {

inline constexpr int kParameters = 6;

// How much further each of them can grow with that level of a style.
inline std::array<int, kParameters> raisesOf(const SvCharaStyleBase& style) {
  return {style.para1_max_up, style.para2_max_up, style.para3_max_up,
          style.para4_max_up, style.para5_max_up, style.para6_max_up};
}

}  // namespace HttpRequest::Chara

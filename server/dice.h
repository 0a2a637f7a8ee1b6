#pragma once

#include <random>

namespace server {

// The server's dice; answers come one after the other.
inline std::mt19937 dice{std::random_device{}()};

// From 0 up to, but without, `end`.
inline int roll(int end) { return std::uniform_int_distribution(0, std::max(end, 1) - 1)(dice); }

}  // namespace server

/*
 * Draws everything from one Mersenne Twister, made on first use with a random seed, so that
 * seeding it again makes all later draws repeatable.
 */
#include "platform/values/random.h"

#include <random>

namespace platform {
namespace {
std::mt19937& generator() {
  static std::mt19937 generator(std::random_device{}());
  return generator;
}
}  // namespace

void Random::seed(std::uint32_t seed) { generator().seed(seed); }

int Random::range(int from, int end) {
  // The distribution includes both its ends, hence end - 1.
  return end > from ? std::uniform_int_distribution(from, end - 1)(generator()) : from;
}

float Random::value() {
  constexpr float kMost = (1 << 24) - 1;  // a float holds no more digits
  return static_cast<float>(generator()() >> 8) / kMost;
}

}  // namespace platform

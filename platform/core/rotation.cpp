/*
 * Converts between a quaternion and angles about x, y and z.
 */
#include "platform/core/rotation.h"

namespace platform {

Quat fromDegrees(Vec3 degrees) {
  Vec3 angle = glm::radians(degrees);
  return glm::angleAxis(angle.y, Vec3(0, 1, 0)) * glm::angleAxis(angle.x, Vec3(1, 0, 0)) *
         glm::angleAxis(angle.z, Vec3(0, 0, 1));
}

Vec3 toDegrees(Quat rotation) {
  glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
  float sinX = glm::clamp(-m[2][1], -1.f, 1.f);
  Vec3 angle{std::asin(sinX), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
  // Near 90 degrees of x, y and z turn about the same axis, so y takes the whole turn and z reads
  // 0.
  if (std::abs(sinX) > 0.9999f) angle.y = std::atan2(-m[0][2], m[0][0]), angle.z = 0;
  return glm::degrees(angle);
}

}  // namespace platform

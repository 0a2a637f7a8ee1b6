#include "platform/models/beams.h"

#include "platform/core/clock.h"
#include "platform/render/camera.h"

KNOWN(platform::Beams)

namespace platform {
namespace {

// What the shader reads from the colour: how far along the beam, whether it is round, and whose light it is:
// 0 that from behind, 0.5 that of the dancers, 1 white.
std::uint32_t code(float along, float round, float whose) { return packColor({along, round, whose, 1}); }

}  // namespace

Beams::Beams() { setTouchable(false); }

void Beams::turn(std::vector<Aim> aims, double seconds) { aims_ = std::move(aims), seconds_ = seconds; }

Vec3 Beams::way(float side) const {
  const std::vector<Aim> own{{aim_, after_}};
  double now = aims_.empty() ? Clock::time() : seconds_;
  float across = 0, ahead = 0;
  for (const Aim& one : aims_.empty() ? own : aims_) {
    auto swing = static_cast<float>(
        std::sin((now / std::max(one.aim.z, 0.1f) - side * one.after) * 2 * glm::pi<double>()));
    across += (one.aim.x * side + one.aim.y * swing) * one.weight;
    ahead += one.aim.w * one.weight;
  }
  across = glm::radians(across), ahead = glm::radians(ahead);
  return glm::normalize(Vec3(std::sin(across), -std::cos(across) * std::cos(ahead), std::sin(ahead)));
}

void Beams::populate(Mesh& mesh) {
  constexpr float kLens = 0.05f, kHalo = 0.34f;
  Vec3 eye = node().toLocal(Camera::viewerOf(node().layer()));
  Quat back = glm::inverse(node().rotation());
  Vec3 down = back * Vec3(0, -1, 0), level = back * Vec3(1, 0, 0), forth = back * Vec3(0, 0, 1);
  float height = node().position().y;
  auto quad = [&mesh](Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Vec2(&uv)[4], std::uint32_t near,
                      std::uint32_t far) {
    const Vertex corners[] = {{a, uv[0], near}, {b, uv[1], near}, {c, uv[2], far}, {d, uv[3], far}};
    for (int i : {0, 1, 2, 2, 3, 0}) mesh.vertices.push_back(corners[i]);
  };
  const Vec2 kRound[4] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
  for (int i = 0; i < lamps_; ++i) {
    float side = lamps_ > 1 ? 2.f * static_cast<float>(i) / static_cast<float>(lamps_ - 1) - 1 : 0;
    float whose = white_ ? 1 : static_cast<float>(i % 2) / 2;
    Vec3 lamp(side * width_ / 2, 0, 0), ray = way(side);
    float falls = glm::dot(ray, down),
          reach = falls > 0.05f && height > 0 ? std::min(length_, height / falls) : length_;
    float end = kLens + reach * std::tan(glm::radians(opening_));
    Vec3 across = glm::normalize(glm::cross(ray, eye - lamp) + Vec3(1e-5f, 0, 0)), far = lamp + ray * reach;
    // uv: how far to the side, and how wide it is there; their quotient is straight in spite of the slanting
    // sides.
    quad(lamp - across * kLens, lamp + across * kLens, far + across * end, far - across * end,
         {{-kLens, kLens}, {kLens, kLens}, {end, end}, {-end, end}}, code(0, 0, whose),
         code(reach / length_, 0, whose));
    // The lens, brighter the more it looks at the viewer.
    float faces = std::max(glm::dot(ray, glm::normalize(eye - lamp)), 0.f);
    float halo = kHalo * (0.5f + 1.6f * faces * faces * faces);
    Vec3 right = glm::normalize(glm::cross(down, eye - lamp)), up = -down;
    quad(lamp - (right + up) * halo, lamp + (right - up) * halo, lamp + (right + up) * halo,
         lamp + (up - right) * halo, kRound, code(0, 1, whose), code(0, 1, whose));
    if (reach >= length_) continue;
    Vec3 wide = level * end * 1.5f, deep = forth * end * 1.5f / std::max(falls, 0.4f);
    far -= down * 0.006f;
    quad(far - wide - deep, far + wide - deep, far + wide + deep, far - wide + deep, kRound,
         code(1, 1, whose), code(1, 1, whose));
  }
}

}  // namespace platform

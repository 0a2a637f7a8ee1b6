#pragma once

#include <array>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/math.h"
#include "platform/render/shape.h"

namespace platform {
struct TexturePixels;
}

namespace QRVFW::Living {

// A drawn character as the content build describes it: layers of points that lie on one picture. Figures are
// in units of their own: 0 0 lies between the eyes, y goes down, and the chin is at about 90.
struct Figure {
  enum class Bend {
    None,
    Ear,
    Head,
    Extra,
    Fore,
    White,
    Iris,
    LidShade,
    LashLow,
    Crease,
    Lash,
    LashSingle,
    Brow,
    Mouth,
    Tongue,
    Teeth,
    LipLow,
    Lip,
    Tear,
    Blush
  };
  enum class Shown { Always, Posed, Raised };  // Raised: only while it waves; Posed: only while it doesn't

  // A point at rest, and what moves it how much.
  struct Point {
    float x, y;
    float headDepth, bodyDepth;
    float ball;                      // 1: as far from the middle of the head however that turns, as hair is
    float body;                      // 1: moves with the body, 0: with the head
    float chest, shoulders, weight;  // shares of breath, of the tilt of the shoulders, of the weight's shift
    float hang, spring;              // how far it swings, and on which of the springs side by side
    float elbow, wrist;              // how much it turns around them
  };
  struct Layer {
    Bend bend = Bend::None;
    int side = 1;              // -1 for what is mirrored
    platform::Vec2 at{0};      // the middle of a feature of the face
    int swing = -1;            // short, long, cloth
    int first = 0, count = 0;  // points
    Shown shown = Shown::Always;
    float opacity = 1;
    std::array<platform::Vec2, 3> joints{};  // shoulder, elbow, wrist
  };
  // Lids are curves; their heights from the inner to the outer corner.
  static constexpr int kSamples = 33;
  using Lid = std::array<float, kSamples>;
  struct Lids {
    float half = 27;
    Lid open{}, low{}, shut{}, smile{};
  };

  // A piece of the everyday picture and its place in that of other clothes, from the upper left: pixels, all
  // of them multiples of four.
  struct Borrowed {
    int x, y, width, height, toX, toY;
  };

  std::vector<Layer> layers;
  std::vector<Point> points;
  Lids lids;
  std::vector<Borrowed> borrowed;

  // What never changes about the points, and the triangles between them.
  std::vector<std::uint8_t> fixed;
  std::vector<std::uint16_t> corners;

  // `idol` is an alias like "a1"; poses: 1 at rest, 2 hand on the heart, 3 at the chin, 4 raised; costumes: 1
  // everyday clothes, then as tools/living/costumes.py counts them. None, with a log line, when there is no
  // such character. On any thread.
  static std::shared_ptr<const Figure> read(const std::string& idol, int pose, int costume = 1);
  static std::filesystem::path picture(const std::string& idol, int costume = 1);
  // The picture on which its layers lie; head and hair are kept once for all clothes. On any thread.
  std::optional<platform::TexturePixels> pixels(const std::string& idol, int costume = 1) const;
  std::unique_ptr<platform::Shape> shape() const;
};

}  // namespace QRVFW::Living

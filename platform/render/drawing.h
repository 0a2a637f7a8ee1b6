#pragma once

#include <string>

#include "platform/render/renderer.h"

namespace platform {

// What the drawing's own files share while a camera draws.

// A part of a frame buffer, in pixels.
class DrawnArea {
 public:
  static DrawnArea of(const Texture& target);
  DrawnArea part(const Box& part) const;  // 0 to 1
  // The buffer with a single sample for each pixel. It has a depth only from the first `plainDepth` on.
  unsigned plain() const;
  unsigned plainDepth() const;
  // What has been drawn so far can be copied from there.
  unsigned readable() const;
  void bind() const;
  void cut() const;  // nothing is drawn outside of it
  // Makes the lower left part of a target, drawn with several samples, a picture.
  void resolve(int width, int height) const;

  unsigned frameBuffer = 0;
  int x = 0, y = 0, width = 0, height = 0;
  const Texture* target = nullptr;  // none for the screen
};

struct Drawing {
  DrawnArea screen, area;  // the whole screen, and what the present camera fills
  Mat4 toScreen{1};
  Vec4 eye{0, 0, -1, 0};  // the camera's place; where w is 0, the way to it
  Vec3 toLight{0, 0, -1}, lightColor{1};
  Vec4 backLight{0};
  float far = 1, matte = 0;
  std::string replacement;  // the folder of the shaders that stand in for those of the materials
  Box part{0, 0, 1, 1};     // of the area: nothing else is needed
  bool hidden = false;      // by solid shapes
  Renderer::Counts counts;
};
Drawing& drawing();

// The program to draw with: that of the material's shader or what replaces it. 0: nothing is to be drawn.
template <class Find>
unsigned programFor(const std::string& shader, bool exists(const std::string&), Find find) {
  const std::string& folder = drawing().replacement;
  if (folder.empty()) return find(shader);
  std::string name = folder + "/" + shader;
  return exists(name) ? find(name) : 0;
}

// Gives the program in use the values of a material and the global ones. Textures take the units from `unit`
// on.
void setValues(unsigned program, const Material& material, int unit);
const Texture* whiteTexture();

}  // namespace platform

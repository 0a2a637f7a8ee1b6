#pragma once

#include <string>

namespace platform {

// What the drawing's own files share. All need the window's graphics context.

// In one draw call.
constexpr int kMaxTextures = 8, kMaxClips = 16;

// A shader of content/shaders for batches of up to that many textures, with or without shaped clips; 0, after
// one log line, when it can't be used.
unsigned shaderProgram(const std::string& name, int textures, bool shaped);

// One for shapes.
unsigned shapeProgram(const std::string& name);

bool hasShader(const std::string& name);

// Of those that lie between shapes and the screen.
void dropUnusedPictures();
void deleteDroppedTextures();
void deleteDroppedShapes();

// Draws what all cameras show into the frame buffer, `width` by `height` pixels.
void drawCameras(unsigned frameBuffer, int width, int height);

}  // namespace platform

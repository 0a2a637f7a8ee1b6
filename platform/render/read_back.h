#pragma once

#include "platform/render/bitmap.h"

namespace platform {

class Texture;

// What has been drawn, as a picture in memory. The graphics card has to finish first: not for every frame.
Bitmap readBack(unsigned frameBuffer, int width, int height);
Bitmap readBack(const Texture& target);  // one that cameras draw into

}  // namespace platform

/*
 * Asks the driver for its renderer's name, which needs the window's context; null becomes empty.
 */
#include "platform/render/graphics_card.h"

#include <epoxy/gl.h>

#include "platform/render/window.h"

namespace platform {

std::string graphicsCard() {
  if (!Window::isOpen()) return {};
  auto name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return name ? name : "";
}

}  // namespace platform

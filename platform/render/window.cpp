/*
 * Opens the window with its OpenGL ES context, hands SDL's events to InputFeed and Loop, and
 * brings the cameras' picture to the display. Two loop steps rest while there is no window:
 * kEvents empties SDL's queue, kDraw draws into the target screen and copies that into the window.
 * Positions and picture both go through placeIn, so a touch lands on what is seen under it.
 * drawnFrame records which frame the target holds, and picture() draws only when that isn't the
 * current one.
 */
#include "platform/render/window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include "platform/core/clock.h"
#include "platform/core/loop.h"
#include "platform/input/input_feed.h"
#include "platform/render/graphics.h"
#include "platform/render/read_back.h"
#include "platform/render/screen.h"

namespace platform {
namespace {

constexpr int kWidth = static_cast<int>(kScreenSize.x), kHeight = static_cast<int>(kScreenSize.y);
constexpr std::int64_t kMouse = -1;

// A picture that can be drawn into.
struct Target {
  int width = 0, height = 0;
  GLuint frameBuffer = 0, color = 0, depth = 0;

  // The GL objects are made once, so a context has to be current by then. Later changes of size
  // keep them and replace only the storage, which loses the picture. With an unchanged size
  // nothing is bound, so callers bind the frame buffer themselves.
  void resize(int newWidth, int newHeight) {
    if (width == newWidth && height == newHeight) return;
    width = newWidth, height = newHeight;
    if (!frameBuffer) {
      glGenFramebuffers(1, &frameBuffer);
      glGenRenderbuffers(1, &color);
      glGenRenderbuffers(1, &depth);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, frameBuffer);
    auto attach = [&](GLuint buffer, GLenum format, GLenum place) {
      glBindRenderbuffer(GL_RENDERBUFFER, buffer);
      glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
      glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
  }
};

SDL_Window* window = nullptr;
bool headless = false, drawing = true, minimised = false;
std::int64_t drawnFrame = -1;
// The comma expression registers the callback while the globals are set up. Without it a frame
// number could equal an old drawnFrame, and picture() would hand out a stale picture.
const bool kReset = (Loop::atReset([] { drawnFrame = -1; }), true);  // frames are counted anew
Target screen, copy;
// Zero means that no size has been chosen and the window decides.
Vec2 chosenSize{0};
int verticalSyncCount = 1;

// Where the screen stands in the window, in pixels from the upper left corner.
struct Place {
  int x, y, width, height;
};
// The smaller of the two ratios decides, so the whole screen fits and the rest is split between
// two bars. A window of 1024 x 768 gives min(0.768, 1.024), hence 1024 x 576 at 0, 96. At least
// one pixel is kept each way, since toScreen divides by the width and height.
Place placeIn(int width, int height) {
  float scale = std::min(static_cast<float>(width) / kWidth, static_cast<float>(height) / kHeight);
  int w = std::max(1, static_cast<int>(std::lround(kWidth * scale)));
  int h = std::max(1, static_cast<int>(std::lround(kHeight * scale)));
  return {(width - w) / 2, (height - h) / 2, w, h};
}

// A display without room for the whole window gets a smaller one, with all its edges in reach.
void fitDisplay() {
  constexpr int kTitleBar = 40;  // the window manager may not have told it yet
  SDL_Rect area;
  int top = 0, left = 0, bottom = 0, right = 0;
  if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &area)) return;
  SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
  int width = area.w - left - right, height = area.h - std::max(top, kTitleBar) - bottom;
  if (width >= kWidth && height >= kHeight) return;
  Place place = placeIn(width, height);
  SDL_SetWindowSize(window, place.width, place.height);
  // A border that isn't known yet is added by the window manager.
  SDL_SetWindowPosition(window, area.x + left + place.x, area.y + top + place.y);
}

bool openWith(const std::string& title, Uint32 flags) {
  // With both translations off, one press can't arrive twice, as a finger and as the mouse.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  // Without SDL's handlers an interrupt ends a headless run directly instead of becoming SDL_QUIT.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, headless ? "1" : "0");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return false;
  // Where there is no display SDL goes on unseen, unless it was told how to draw.
  std::string_view driver = SDL_GetCurrentVideoDriver();
  // SDL_GetHint also sees the environment variable SDL_VIDEODRIVER, so a driver named there or by
  // openHeadless passes. SDL_SetError leaves the reason for the caller's log line.
  if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy"))
    return SDL_SetError("there is no display"), false;
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, kWidth, kHeight,
                            SDL_WINDOW_OPENGL | flags);
  if (window && SDL_GL_CreateContext(window)) return true;
  // The pointer goes back to null because isOpen and both loop steps take a set one for a usable
  // window.
  if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
  return false;
}

// ---------------------------------------------------------------- events

Vec2 toScreen(float x, float y) {  // 0 to 1 across the window, from its upper left corner
  int width, height;
  SDL_GetWindowSize(window, &width, &height);
  Place place = placeIn(width, height);
  // The screen's y runs upward, so it is taken from kHeight. Points on the bars land outside the
  // screen: at the top edge of a 1024 x 768 window, y is 750 + 96 * 750 / 576 = 875.
  return {(x * width - place.x) * kWidth / place.width,
          kHeight - (y * height - place.y) * kHeight / place.height};
}
Vec2 mouseOnScreen(int x, int y) {
  int width, height;
  SDL_GetWindowSize(window, &width, &height);
  // Half a pixel is added to hit the pixel's middle: column 1333 of 1334 becomes 1333.5.
  return toScreen((x + 0.5f) / width, (y + 0.5f) / height);
}

void pauseWhile(bool hidden) {
  // Only a change gets through, so a window event and an app event that tell of the same thing
  // pause the loop once.
  if (std::exchange(minimised, hidden) == hidden) return;
  if (hidden) InputFeed::cancelTouches();
  Loop::pause(hidden);
}

void takeKey(const SDL_KeyboardEvent& event) {
  bool down = event.type == SDL_KEYDOWN;
  if (event.keysym.sym == SDLK_ESCAPE || event.keysym.sym == SDLK_AC_BACK) {
    if (!event.repeat) InputFeed::escape(down);
    return;
  }
  if (event.keysym.sym == SDLK_F11) {
    if (down && !event.repeat) Window::setFullScreen(!Window::isFullScreen());
    return;
  }
  using Key = EditKey::Key;
  struct Entry {
    SDL_Keycode code;
    // Set for shortcuts that need Ctrl or the Command or Windows key; the other entries match with
    // or without it.
    bool control;
    Key key;
  };
  static constexpr Entry kKeys[] = {
      {SDLK_LEFT, false, Key::Left},
      {SDLK_RIGHT, false, Key::Right},
      {SDLK_UP, false, Key::Up},
      {SDLK_DOWN, false, Key::Down},
      {SDLK_HOME, false, Key::Home},
      {SDLK_END, false, Key::End},
      {SDLK_BACKSPACE, false, Key::Backspace},
      {SDLK_DELETE, false, Key::Delete},
      {SDLK_RETURN, false, Key::Enter},
      {SDLK_KP_ENTER, false, Key::Enter},
      {SDLK_TAB, false, Key::Tab},
      {SDLK_a, true, Key::SelectAll},
      {SDLK_c, true, Key::Copy},
      {SDLK_x, true, Key::Cut},
      {SDLK_v, true, Key::Paste},
  };
  bool control = event.keysym.mod & (KMOD_CTRL | KMOD_GUI);
  // Repeats count here, so a held arrow key is sent again and again. A plain letter matches no
  // entry and arrives as SDL_TEXTINPUT instead.
  for (const Entry& entry : kKeys)
    if (down && entry.code == event.keysym.sym && (!entry.control || control))
      InputFeed::key({entry.key, (event.keysym.mod & KMOD_SHIFT) != 0});
}

void take(const SDL_Event& event) {
  using Phase = Touch::Phase;
  switch (event.type) {
    case SDL_QUIT: Loop::quit(); break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) pauseWhile(true);
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) pauseWhile(false);
      break;
    case SDL_APP_WILLENTERBACKGROUND: pauseWhile(true); break;
    case SDL_APP_DIDENTERFOREGROUND: pauseWhile(false); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_MIDDLE && event.button.state == SDL_PRESSED)
        InputFeed::middleButton();
      if (event.button.button == SDL_BUTTON_LEFT)
        InputFeed::touch(kMouse, event.button.state == SDL_PRESSED ? Phase::Began : Phase::Ended,
                         mouseOnScreen(event.button.x, event.button.y));
      break;
    case SDL_MOUSEMOTION: {
      Vec2 position = mouseOnScreen(event.motion.x, event.motion.y);
      if (event.motion.state & SDL_BUTTON_LMASK)
        InputFeed::touch(kMouse, Phase::Moved, position);
      else
        InputFeed::hover(position);
      break;
    }
    case SDL_MOUSEWHEEL:  // a finger may have been elsewhere since the mouse moved
      InputFeed::hover(mouseOnScreen(event.wheel.mouseX, event.wheel.mouseY));
      // Turning the wheel up gives a positive y and so a negative step.
      InputFeed::wheel(event.wheel.x - event.wheel.y);
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      InputFeed::touch(event.tfinger.fingerId,
                       event.type == SDL_FINGERDOWN     ? Phase::Began
                       : event.type == SDL_FINGERMOTION ? Phase::Moved
                                                        : Phase::Ended,
                       toScreen(event.tfinger.x, event.tfinger.y));
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: takeKey(event.key); break;
    case SDL_TEXTINPUT:
      InputFeed::composition({});
      InputFeed::text(event.text.text);
      break;
    case SDL_TEXTEDITING: InputFeed::composition(event.edit.text); break;
    case SDL_TEXTEDITING_EXT:
      InputFeed::composition(event.editExt.text ? event.editExt.text : "");
      // SDL leaves freeing this text to the receiver, so it comes after the last use.
      SDL_free(event.editExt.text);
      break;
    default: break;
  }
}

// What an input method lists stands below the line that is typed.
void showTextPlace() {
  constexpr float kLine = 40;
  static SDL_Rect shown{};
  if (!Input::takesText()) return;
  Vec2 at = Input::textPlace();
  int width, height;
  SDL_GetWindowSize(window, &width, &height);
  Place place = placeIn(width, height);
  float scale = static_cast<float>(place.width) / kWidth;
  SDL_Rect line{place.x + static_cast<int>(at.x * scale),
                place.y + static_cast<int>((kHeight - at.y - kLine / 2) * scale), 1,
                static_cast<int>(kLine * scale)};
  if (!SDL_RectEquals(&line, &shown)) SDL_SetTextInputRect(&(shown = line));
}

const LoopStep kEvents(Phase::Outside, -100, [] {
  if (!window) return;
  SDL_Event event;
  while (SDL_PollEvent(&event)) take(event);
  showTextPlace();
  if (Input::takesText() == static_cast<bool>(SDL_IsTextInputActive())) return;
  if (Input::takesText()) return SDL_StartTextInput();
  SDL_StopTextInput();
  InputFeed::composition({});  // its end isn't told any more
});

// ---------------------------------------------------------------- drawing

void drawScreen() {
  Vec2 size = Window::drawnSize();
  screen.resize(static_cast<int>(size.x), static_cast<int>(size.y));
  drawCameras(screen.frameBuffer, screen.width, screen.height);
  drawnFrame = Clock::frame();
#ifndef NDEBUG
  if (GLenum error = glGetError())
    Log::error("Drawing failed with the graphics error " + std::to_string(error));
#endif
}

void present() {
  int width, height;
  // These are real pixels, which on a dense display are more than the units of SDL_GetWindowSize
  // and the mouse.
  SDL_GL_GetDrawableSize(window, &width, &height);
  Place place = placeIn(width, height);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.frameBuffer);
  bool fits = screen.width == place.width && screen.height == place.height;
  glBlitFramebuffer(0, 0, screen.width, screen.height, place.x, place.y, place.x + place.width,
                    place.y + place.height, GL_COLOR_BUFFER_BIT, fits ? GL_NEAREST : GL_LINEAR);
  SDL_GL_SwapWindow(window);
}

const LoopStep kDraw(Phase::Draw, 0, [] {
  if (!window || !drawing || minimised) return;
  drawScreen();
  if (!headless) present();
});

Bitmap readPixels(const Target& target) { return readBack(target.frameBuffer, target.width, target.height); }

}  // namespace

bool Window::open(const std::string& title) {
  if (window) return true;
  if (openWith(title, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI)) {
    // This needs a current context, so it follows openWith, and it applies a count that was set
    // before the window existed.
    SDL_GL_SetSwapInterval(verticalSyncCount);
    fitDisplay();
    return true;
  }
  Log::error(std::string("No window can be opened: ") + SDL_GetError());
  return false;
}

bool Window::openHeadless() {
  if (window) return true;
  // openWith reads this for its signal hint, so it is set first and put back on failure.
  headless = true;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  if (openWith("", 0)) return true;
  headless = false;
  Log::error(std::string("Nothing can be drawn without a display: ") + SDL_GetError());
  return false;
}

bool Window::isOpen() { return window; }

Vec2 Window::drawnSize() {
  if (chosenSize != Vec2(0)) return chosenSize;
  // The full size serves while there is no window or a headless one. A drawable of 1920 x 1080
  // gives 1920 x 1079, as 750 * 1920 / 1334 is 1079.46.
  int width = kWidth, height = kHeight;
  if (window && !headless) SDL_GL_GetDrawableSize(window, &width, &height);
  Place place = placeIn(width, height);
  return Vec2(place.width, place.height);
}
// At least 1 x 1, so a chosen size can't be mistaken for the zero that means none.
void Window::setDrawnSize(Vec2 size) { chosenSize = glm::max(size, Vec2(1)); }
void Window::setFullScreen(bool full) {
  if (window && !headless) SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}
bool Window::isFullScreen() { return window && (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN); }
int Window::verticalSync() { return verticalSyncCount; }
void Window::setVerticalSync(int count) {
  verticalSyncCount = std::max(count, 0);
  if (window && !headless) SDL_GL_SetSwapInterval(verticalSyncCount);
}

void Window::setDrawing(bool on) { drawing = on; }
bool Window::isDrawing() { return drawing; }

std::optional<Bitmap> Window::picture() {
  if (!window) return {};
  if (drawnFrame != Clock::frame()) drawScreen();
  if (screen.width == kWidth && screen.height == kHeight) return readPixels(screen);
  // The call may bind copy for both reading and drawing, so the read side is set to the screen
  // only after it.
  copy.resize(kWidth, kHeight);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.frameBuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy.frameBuffer);
  glBlitFramebuffer(0, 0, screen.width, screen.height, 0, 0, kWidth, kHeight, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  return readPixels(copy);
}

}  // namespace platform

/*
 * Turns shader files into linked programs, once for each variant, and remembers them. Batch
 * shaders supply only paint(), which is wrapped between a fixed vertex shader, texture helpers and
 * a main() that applies the clip. Shape shaders bring both stages in one text, compiled twice with
 * VERTEX set to 1 or 0. A failure is logged and travels up as program 0, which is remembered as
 * well. Building needs a current graphics context.
 */
#include <epoxy/gl.h>

#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/render/graphics.h"

namespace platform {
namespace {

// Each clip takes six rows of clipAxes, so clip 2 starts at row 12. The first four give distances
// that reach 1 or -1 at an edge; the last two give the place in the texture of the clip's shape.
constexpr const char* kVertexShader = R"(
layout(location = 0) in vec3 inPlace;
layout(location = 1) in vec2 inUv;
layout(location = 2) in vec4 inColor;
layout(location = 3) in uvec4 inSlots;  // texture, clip, the clip's shape
uniform mat4 toScreen;
uniform vec4 clipAxes[CLIPS * 6];
out vec2 uv;
out vec4 color, clip;
flat out uint slot;
#if SHAPED
out vec2 shapeUv;
flat out uint shapeSlot;
#endif
void main() {
  vec4 place = vec4(inPlace, 1.0);
  gl_Position = toScreen * place;
  uv = inUv;
  color = vec4(inColor.rgb * inColor.a, inColor.a);
  slot = inSlots.x;
  int axis = int(inSlots.y) * 6;
  clip = vec4(dot(clipAxes[axis], place), dot(clipAxes[axis + 1], place),
              dot(clipAxes[axis + 2], place), dot(clipAxes[axis + 3], place));
#if SHAPED
  shapeUv = vec2(dot(clipAxes[axis + 4], place), dot(clipAxes[axis + 5], place));
  shapeSlot = inSlots.z;
#endif
}
)";

// Before the shader's own text, which defines paint(). Colours are multiplied by their opacity.
constexpr const char* kFragmentStart = R"(
precision highp float;
uniform sampler2D textures[TEXTURES];
in vec2 uv;
in vec4 color, clip;
flat in uint slot;
#if SHAPED
in vec2 shapeUv;
flat in uint shapeSlot;
#endif
out vec4 result;
)";

// Edges fade over one pixel: on the edge the share is 0.5, half a pixel inside it is 1, half a
// pixel outside 0. The lower bound avoids dividing by zero where a distance doesn't change. A
// shapeSlot of TEXTURES or more means that the clip has no shape.
constexpr const char* kFragmentEnd = R"(
void main() {
  vec4 inside = clamp((1.0 - abs(clip)) / max(fwidth(clip), 1e-6) + 0.5, 0.0, 1.0);
  result = paint() * (inside.x * inside.y * inside.z * inside.w);
#if SHAPED
  if (shapeSlot < uint(TEXTURES)) result *= pictureOf(shapeSlot, shapeUv).a;
#endif
}
)";

// Mesa's own drawing, for machines without a graphics card. It takes the pixels of one triangle at a time.
bool drawsOnProcessor() {
  // Asked once and kept, so the first call already needs a current context. Version 32 means 3.2,
  // which the "320 es" header in build() requires.
  static const bool does =
      std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe") &&
      epoxy_gl_version() >= 32;
  return does;
}

// Graphics cards can't choose a sampler by a number that differs from pixel to pixel. The processor can, and
// would be slowed down by the choice, since it looks at all textures before it makes it.
std::string pictures(int textures) {
  // The derivatives are taken before any branch, because inside one that differs between pixels
  // they are undefined; textureGrad then gets them by hand. For three textures the text tests
  // slots 0 and 1 and returns the last without a test.
  std::string text = "vec4 pictureOf(uint slot, vec2 at) {\n  vec2 right = dFdx(at), up = dFdy(at);\n";
  if (drawsOnProcessor())
    text += "  return textureGrad(textures[slot], at, right, up);\n";
  else
    for (int i = 0; i < textures; ++i)
      text += (i < textures - 1 ? "  if (slot == " + std::to_string(i) + "u)" : " ") +
              " return textureGrad(textures[" + std::to_string(i) + "], at, right, up);\n";
  return text + "}\nvec4 picture(vec2 at) { return pictureOf(slot, at); }\n#line 1\n";
}

GLuint compile(GLenum kind, const std::string& text, const std::string& name) {
  GLuint shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (compiled) return shader;
  char message[1024] = "";
  glGetShaderInfoLog(shader, sizeof message, nullptr, message);
  Log::error("The shader " + name + " can't be used: " + message);
  glDeleteShader(shader);
  return 0;
}

std::filesystem::path fileOf(const std::string& name) {
  return Folders::content() / "shaders" / (name + ".glsl");
}

std::string textOf(const std::string& name) {
  // A missing file and an empty one count as the same failure.
  std::string text = Files::read(fileOf(name)).value_or("");
  if (text.empty()) Log::error("There is no shader " + name);
  return text;
}

GLuint link(std::initializer_list<GLuint> shaders, const std::string& name) {
  if (std::ranges::count(shaders, 0u)) return 0;
  GLuint program = glCreateProgram();
  for (GLuint shader : shaders) {
    glAttachShader(program, shader);
    // A shader that is attached is only marked here; it goes when the program lets go of it.
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  GLint linked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  if (linked) return program;
  Log::error("The shader " + name + " can't be linked");
  return 0;
}

// `#include "NAME"` at the beginning brings in what several shaders share.
std::string withIncluded(std::string text) {
  constexpr std::string_view kBegin = "#include \"";
  // If nothing is found, begin + 10 wraps around to 9. That second search is harmless, since the
  // check below looks at `begin` first.
  std::size_t begin = text.find(kBegin), end = text.find('"', begin + kBegin.size());
  if (begin == std::string::npos || end == std::string::npos) return text;
  std::string name = text.substr(begin + kBegin.size(), end - begin - kBegin.size());
  // Only the first include of a text is replaced, but the text brought in is searched the same
  // way, so includes can form a chain. The chain has to end: a file must not lead back to itself.
  return text.replace(begin, end + 1 - begin, withIncluded(textOf(name)));
}

GLuint build(const std::string& name, int textures, bool shaped) {
  std::string text = textOf(name);
  if (text.empty()) return 0;
  text = withIncluded(std::move(text));
  // The version has to be the very first line of a shader, so the defines follow it.
  std::string head = drawsOnProcessor() ? "#version 320 es\n" : "#version 300 es\n";
  for (auto [word, value] : {std::pair("TEXTURES", textures), {"CLIPS", kMaxClips}, {"SHAPED", shaped}})
    head += std::string("#define ") + word + " " + std::to_string(value) + "\n";
  GLuint vertex = compile(GL_VERTEX_SHADER, head + kVertexShader, name);
  // The order matters: paint() may call picture(), and main() calls paint(), so each must be
  // declared before its use.
  GLuint fragment =
      compile(GL_FRAGMENT_SHADER, head + kFragmentStart + pictures(textures) + text + kFragmentEnd, name);
  GLuint program = link({vertex, fragment}, name);
  if (!program) return 0;
  glUseProgram(program);
  // Ties textures[i] to unit i for good, as uniforms stay with their program. It must be the
  // current one for that.
  for (int i = 0; i < textures; ++i)
    glUniform1i(glGetUniformLocation(program, ("textures[" + std::to_string(i) + "]").c_str()), i);
  return program;
}

GLuint buildForShapes(const std::string& name) {
  std::string text = textOf(name);
  if (text.empty()) return 0;
  text = withIncluded(std::move(text));
  constexpr const char* kHead = "#version 300 es\nprecision highp float;\n#define VERTEX ";
  return link({compile(GL_VERTEX_SHADER, kHead + ("1\n#line 1\n" + text), name),
               compile(GL_FRAGMENT_SHADER, kHead + ("0\n#line 1\n" + text), name)},
              name);
}

}  // namespace

unsigned shapeProgram(const std::string& name) {
  // Never destroyed, so nothing here depends on the order of teardown at exit.
  static auto& programs = *new std::map<std::string, GLuint>;
  auto [found, added] = programs.try_emplace(name);
  if (added) found->second = buildForShapes(name);
  return found->second;
}

unsigned shaderProgram(const std::string& name, int textures, bool shaped) {
  static auto& programs = *new std::map<std::tuple<std::string, int, bool>, GLuint>;
  // The number of textures and the clip's shape are compiled into the text, so each combination is
  // a program of its own. A failed one stays 0 and isn't tried or logged again.
  auto [found, added] = programs.try_emplace({name, textures, shaped});
  if (added) found->second = build(name, textures, shaped);
  return found->second;
}

bool hasShader(const std::string& name) {
  static auto& known = *new std::map<std::string, bool>;
  auto [found, added] = known.try_emplace(name);
  // The first answer is kept: a file that appears later isn't noticed.
  if (added) found->second = Files::exists(fileOf(name));
  return found->second;
}

}  // namespace platform

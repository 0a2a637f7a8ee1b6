// A soft spot on the ground.
precision highp float;
#if VERTEX
layout(location = 0) in vec2 inPlace;
uniform mat4 toScreen;
uniform vec4 bones[3];
uniform float size;
out vec2 at;
void main() {
  vec4 own = vec4(inPlace.x * size, 0.0, inPlace.y * size, 1.0);
  at = inPlace;
  gl_Position = toScreen * vec4(dot(bones[0], own), dot(bones[1], own), dot(bones[2], own), 1.0);
}
#else
uniform vec4 tint;
in vec2 at;
out vec4 result;
void main() { result = vec4(tint.rgb, 1.0) * tint.a * smoothstep(1.0, 0.15, length(at)); }
#endif

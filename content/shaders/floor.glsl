#include "model"
// A polished floor: the colours of its picture, darker, and what stands on it upside down, the softer the farther it is.
#if !VERTEX
uniform mat4 toScreen;
uniform sampler2D mirror;
uniform vec4 tint;
uniform float still;  // 1: no boards but water without a wave
void main() {
  vec3 own = texture(picture, vec2(at.x, at.y * 0.5 + 0.5)).rgb;
  own = mix(own, dot(own, vec3(0.4, 0.7, 0.5)) * tint.rgb, tint.a);
  vec4 screen = toScreen * vec4(place, 1.0);
  vec2 seen = vec2(0.5 + 0.5 * screen.x / screen.w, 0.5 - 0.5 * screen.y / screen.w);
  seen.x += 0.0015 * sin(place.x * 9.0 + place.z * 23.0) / screen.w;  // boards are never quite even
  vec2 near = vec2(0.009, 0.016) / screen.w * (1.0 - 0.9 * still), far = vec2(0.018, 0.040) / screen.w * (1.0 - 0.9 * still);
  vec3 soft = texture(mirror, seen).rgb * 2.0;
  for (int i = 0; i < 4; ++i) {
    vec2 side = vec2(i < 2 ? 1.0 : -1.0, i % 2 == 0 ? 1.0 : -1.0);
    soft += texture(mirror, seen + near * side).rgb * 1.5 + texture(mirror, seen + far * vec2(side.y, side.x) * vec2(0.4, 1.0)).rgb;
  }
  float given = mix(0.30, 0.85, pow(1.0 - max(normalize(eye.xyz - place).y, 0.0), 3.0));
  given = mix(given, 0.95, still);
  result = vec4(own * (lightColor + passing()) * 0.50 * (1.0 - 0.8 * still) + soft / 12.0 * given, 1.0);
}
#endif

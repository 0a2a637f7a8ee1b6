// A strip of the town, bent around the middle of its wheel, on which it turns. Four of them go around. (0, 0) is the middle and 1
// the strip's outer edge; how high it is follows from its shape, so nothing is squeezed.
#ifndef TURNS
#define TURNS 0.045  // strips a second
#endif
uniform float _LocalTime;
vec4 paint() {
  vec2 size = vec2(textureSize(textures[0], 0));  // the only one, since each part has a material of its own
  float high = 1.5708 / (size.x / size.y + 0.7854);
  vec2 at = vec2(atan(uv.x, uv.y) * 0.63662 + _LocalTime * TURNS, (length(uv) - 1.0) / high + 1.0);
  vec2 right = dFdx(at), up = dFdy(at);  // from here on the strips' ends would spoil them
  float edge = max(fwidth(at.y), 1e-5);
  float inside = clamp(at.y / edge + 0.5, 0.0, 1.0) * clamp((1.0 - at.y) / edge + 0.5, 0.0, 1.0);
  return textureGrad(textures[0], vec2(fract(at.x), at.y), right, up) * color * inside;
}

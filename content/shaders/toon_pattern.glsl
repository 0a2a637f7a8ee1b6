#include "model"
// One of 6 x 6 patterns, counted from the upper left. Where u is above 1 stands the second kind: a brow, a cheek.
uniform float _Pattern, _EyebrowPattern, _CheekPattern, _MouthScale, _EyeOffset, _EyeYOffset, _PupilOffset, _Guruguru;
uniform float cheeks;  // 1 where the second kind are those, not brows
#if !VERTEX
void main() {
  bool first = at.x < 1.0;
  vec2 own = vec2(fract(at.x), at.y) - 0.5;
  float cell = first ? _Pattern : cheeks > 0.5 ? 29.0 + _CheekPattern : 28.0 + _EyebrowPattern;
  if (first) {
    own.y /= max(_MouthScale, 0.1);
    own.x *= _Guruguru < 0.0 ? -1.0 : 1.0;
    // The middle moves, the lids stay.
    float inner = 1.0 - smoothstep(0.17, 0.46, length(own * vec2(1.0, 1.3)));
    own -= vec2(_EyeOffset + 0.25 + _PupilOffset, -_EyeYOffset) * 0.6 * inner;
  }
  own = clamp(own + 0.5, 0.01, 0.99);
  vec2 corner = vec2(mod(cell, 6.0), 5.0 - floor(cell / 6.0));
  vec4 color = texture(picture, (corner + own) / 6.0);
  result = vec4(lit(color.rgb), color.a);
}
#endif

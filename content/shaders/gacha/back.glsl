// A photo's paper. It hangs from its upper edge and sways while _Fuwafuwa is 1; _Weight turns its picture into _NextTex.
uniform sampler2D _NextTex;
uniform float _Weight, _Fuwafuwa, _Seed, _GachaTime;
vec4 sheet(bool isFront) {
  if (gl_FrontFacing != isFront) return vec4(0.0);
  float down = 1.0 - uv.y, time = _GachaTime * 2.1 + _Seed;
  float bend = sin(time - down * 2.4) * _Fuwafuwa;
  vec2 at = vec2(uv.x + bend * down * down * 0.055, uv.y + abs(bend) * down * 0.012);
  vec4 seen = mix(picture(at), texture(_NextTex, at), _Weight);
  float light = 1.0 + 0.09 * cos(time - down * 2.4) * _Fuwafuwa * down;
  return vec4(min(seen.rgb * light, vec3(seen.a)), seen.a) * color;
}
#ifndef SIDE
vec4 paint() { return sheet(false); }
#endif

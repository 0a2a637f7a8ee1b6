// Colour that spreads over the picture where a mask is dark first.
uniform sampler2D _MaskTex;
uniform float _Range;
vec4 paint() {
  const float kSoft = 0.12;
  float mask = texture(_MaskTex, uv).r;
  return color * smoothstep(mask * (1.0 - kSoft), mask * (1.0 - kSoft) + kSoft, _Range);
}

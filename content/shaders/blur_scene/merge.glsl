// The soft picture with the glow in it.
uniform sampler2D _Bloom;
vec4 paint() {
  vec4 soft = picture(uv);
  return vec4(1.0 - (1.0 - soft.rgb) * (1.0 - texture(_Bloom, uv).rgb), soft.a);
}

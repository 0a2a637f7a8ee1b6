// The picture with its soft copy over it, paler as it fades to white.
uniform sampler2D _BlurTexD;
uniform float _Weight, _White;
vec4 paint() {
  vec3 seen = mix(picture(uv).rgb, texture(_BlurTexD, uv).rgb, clamp(_Weight, 0.0, 1.0));
  return vec4(mix(seen, vec3(1.0), _White), 1.0);
}

// The picture as it is, in sepia or in grey, and paler as it fades to white.
uniform float _White, _Mode;
vec4 paint() {
  vec3 seen = picture(uv).rgb;
  vec3 grey = vec3(dot(seen, vec3(0.3, 0.59, 0.11)));
  if (_Mode > 0.5) seen = _Mode > 1.5 ? grey : grey * vec3(1.07, 0.91, 0.7);
  return vec4(mix(seen, vec3(1.0), _White), 1.0);
}

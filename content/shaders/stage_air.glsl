// Mist and glitter in the light from behind.
uniform vec4 _BackLight;
vec4 paint() {
  vec4 own = picture(uv) * color;
  return vec4(own.rgb * _BackLight.rgb, 0.0);
}

// What a stage is built of, in the light of the show: it turns dark when the lamps do.
uniform vec4 _SDChara_Light_Color;
vec4 paint() {
  vec3 light = _SDChara_Light_Color.rgb;
  float bright = max(light.r, max(light.g, light.b));
  vec4 own = picture(uv) * color;
  return vec4(own.rgb * mix(vec3(bright), light, 0.4), own.a);
}

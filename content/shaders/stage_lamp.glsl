// A lamp's beam: light in the colour that the show has just now.
uniform vec4 _SDChara_Light_Color;
vec4 paint() {
  vec3 tint = clamp((_SDChara_Light_Color.rgb - 0.7) / 0.3, 0.0, 1.0);  // the idols get it mixed with white
  return vec4((picture(uv) * color).rgb * mix(vec3(1.0), tint, 0.75), 0.0);
}

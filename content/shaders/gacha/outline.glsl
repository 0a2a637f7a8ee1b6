// Who stands against the light: only the outline of a picture, with a thin edge of light.
vec4 paint() {
  float inside = picture(uv).a, edge = inside * (1.0 - picture(uv + vec2(0.007, 0.009)).a);
  return vec4(mix(color.rgb, vec3(1.0, 0.72, 0.86) * color.a, edge * 0.9), color.a) * inside;
}

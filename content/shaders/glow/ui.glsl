// Only what is very bright shines; the rest covers what lies behind.
vec4 paint() {
  vec4 seen = picture(uv) * color;
  float brightness = dot(seen.rgb, vec3(0.3, 0.59, 0.11));
  return vec4(seen.rgb * smoothstep(0.9, 1.0, brightness) * 0.25, seen.a);
}

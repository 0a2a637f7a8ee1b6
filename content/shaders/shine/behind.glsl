// A smaller, soft copy of what stands behind the solid bodies: their own colours don't run into it.
uniform vec2 reach;
vec4 sum = vec4(0.0);
void add(vec2 at) {
  vec4 seen = picture(at);
  float weight = 0.002 + smoothstep(0.5, 1.0, seen.a);
  sum += vec4(seen.rgb, 1.0) * weight;
}
vec4 paint() {
  for (int x = -1; x <= 1; ++x)
    for (int y = -1; y <= 1; ++y) add(uv + reach * vec2(x, y));
  return vec4(sum.rgb / sum.a, clamp(sum.a / 4.0, 0.0, 1.0));
}

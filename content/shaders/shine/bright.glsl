// A smaller copy of what is brighter than the cutoff, colourful light first. Opacity tells what shines less.
uniform vec2 reach;
uniform float cutoff;
vec3 shining(vec2 at) {
  vec4 seen = picture(at);
  float bright = max(seen.r, max(seen.g, seen.b));
  return seen.rgb * seen.a * seen.a * smoothstep(cutoff, 1.0, bright);
}
vec4 paint() {
  vec2 other = vec2(reach.x, -reach.y);
  return vec4((shining(uv + reach) + shining(uv - reach) + shining(uv + other) + shining(uv - other)) / 4.0, 1.0);
}

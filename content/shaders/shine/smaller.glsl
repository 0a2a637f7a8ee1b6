// A smaller copy that takes in the neighbours of each pixel.
uniform vec2 reach;
vec4 paint() {
  vec2 other = vec2(reach.x, -reach.y);
  return picture(uv) * 0.5 + (picture(uv + reach) + picture(uv - reach) + picture(uv + other) + picture(uv - other)) / 8.0;
}

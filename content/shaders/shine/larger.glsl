// The wider light, softly enlarged, with that of this size.
uniform vec2 reach;
uniform sampler2D own;
vec4 paint() {
  vec2 other = vec2(reach.x, -reach.y), side = vec2(reach.x, 0.0), up = vec2(0.0, reach.y);
  vec4 wide = (picture(uv + reach) + picture(uv - reach) + picture(uv + other) + picture(uv - other)) +
              (picture(uv + side) + picture(uv - side) + picture(uv + up) + picture(uv - up)) * 2.0 + picture(uv) * 4.0;
  return texture(own, uv) + wide / 16.0 * 0.85;
}

// A larger copy in which each pixel runs into those around it.
uniform vec4 offsets;
vec4 paint() {
  vec4 corners = picture(uv + offsets.xy) + picture(uv + offsets.zw) + picture(uv + offsets.xw) + picture(uv + offsets.zy);
  vec2 right = vec2(offsets.x * 2.0, 0.0), up = vec2(0.0, offsets.y * 2.0);
  return (corners * 2.0 + picture(uv + right) + picture(uv - right) + picture(uv + up) + picture(uv - up)) / 12.0;
}

// A smaller copy that takes in the corners around each pixel.
uniform vec4 offsets;
vec4 paint() {
  return (picture(uv) * 4.0 + picture(uv + offsets.xy) + picture(uv + offsets.zw) + picture(uv + offsets.xw) +
          picture(uv + offsets.zy)) / 8.0;
}

// A window that goes on, with somebody who listens there and sways. The picture's opacity says how many of them are on; red
// is this one's turn, green how far she is ahead of the beat.
uniform vec4 _Beat;
vec4 paint() {
  vec3 part = color.rgb / max(color.a, 0.001);
  float sway = 2.6 * sin((_Beat.x / 4.0 + part.g) * 6.2832) / float(textureSize(textures[0], 0).x);
  vec4 own = picture(uv), moved = picture(uv + vec2(sway, 0.0));
  vec3 seen = moved.a > 0.99 ? moved.rgb : own.rgb;
  return vec4(seen * own.a, own.a) * smoothstep(part.r, part.r + 0.05, color.a);
}

// Lanterns, lit from within; they breathe with the beat.
uniform vec4 _Beat;
vec4 paint() {
  vec4 own = picture(uv) * color;
  return vec4(own.rgb * (0.80 + 0.30 * exp(-2.5 * fract(_Beat.x))), own.a);
}

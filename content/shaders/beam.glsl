// Light in the air, with dust in it; see Beams. The lamps have the colours of the back light and of the idols' light in turn.
uniform vec4 _SDChara_Light_Color, _BackLight, _Beat;
vec4 paint() {
  vec3 part = color.rgb / max(color.a, 0.001);
  vec3 front = clamp((_SDChara_Light_Color.rgb - 0.62) / 0.38, 0.0, 1.0);  // the idols get it mixed with white
  vec3 tint = part.b > 0.75 ? vec3(1.0, 0.95, 0.82) : mix(_BackLight.rgb, front, part.b * 1.3);
  float bright;
  if (part.g > 0.5) {
    float round = max(1.0 - dot(uv, uv), 0.0);
    bright = part.r > 0.5 ? 0.42 * round * round : 0.55 * pow(round, 6.0) + 0.25 * pow(round, 2.0) * round;
    if (part.r < 0.5) tint = mix(tint, vec3(1.0), 0.8 * pow(round, 8.0));
  } else {
    float side = uv.x / uv.y, inside = max(1.0 - side * side, 0.0);
    float dust = 0.8 + 0.2 * sin(uv.x * 26.0 + part.r * 17.0 + _Beat.x * 0.9) * sin(part.r * 31.0 - _Beat.x * 1.7 + side * 3.0);
    bright = inside * inside * (0.35 + 0.65 * inside) * mix(0.62, 0.10, sqrt(part.r)) * dust;
  }
  return vec4(tint * bright * color.a, 0.0);
}

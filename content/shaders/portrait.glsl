// A face on a round screen: two tones, in fine lines.
vec4 paint() {
  vec4 own = picture(uv);
  float bright = dot(own.rgb, vec3(0.3, 0.59, 0.11)) / max(own.a, 0.01);
  vec2 away = (uv - vec2(0.5, 0.545)) * vec2(1.0, 1.07);
  float inside = smoothstep(0.47, 0.42, length(away)) * own.a * color.a;
  float line = 0.88 + 0.12 * sin(uv.y * 420.0);
  vec3 tone = mix(color.rgb / max(color.a, 0.01), vec3(1.0), smoothstep(0.2, 0.95, bright)) * line;
  return vec4(tone * inside, inside);
}

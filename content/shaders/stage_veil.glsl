// A curtain of thin cloth with a lamp behind it. Its opacity says how far it has come down. What is white is the cloth
// behind the dancers, on which they are shadows, else that before them, through which one sees them.
vec4 paint() {
  vec3 part = color.rgb / max(color.a, 0.001);
  float hem = 1.0 - color.a - 0.018 * abs(sin(uv.x * 44.0));
  if (uv.y < hem) return vec4(0.0);
  float folds = 0.86 + 0.10 * sin(uv.x * 130.0 + 1.5 * sin(uv.y * 3.0 + uv.x * 9.0)) + 0.05 * sin(uv.x * 57.0 + 2.0);
  vec2 away = (uv - vec2(0.5, 0.16)) * vec2(1.5, 1.0);
  float lamp = exp(-dot(away, away) * 3.4);
  vec3 cloth = mix(vec3(0.35, 0.06, 0.20), mix(vec3(0.98, 0.42, 0.26), vec3(1.0, 0.84, 0.52), lamp), 0.18 + 0.82 * lamp) * folds;
  float trim = smoothstep(0.012, 0.004, abs(uv.y - hem - 0.03));
  cloth = mix(cloth, vec3(1.0, 0.80, 0.42), 0.8 * trim);
  return part.b > 0.5 ? vec4(cloth, 1.0) : vec4(cloth * 0.32, 0.42);
}

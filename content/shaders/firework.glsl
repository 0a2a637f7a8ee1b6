// Three fireworks in turn, each anew every two bars. The picture is twice as wide as high.
uniform vec4 _BackLight, _Beat;
float random(float seed) { return fract(sin(seed * 91.345) * 47453.5453); }

// A place in the firework, -1 to 1; how much of its time is over; its number.
vec3 bloom(vec2 at, float time, float seed) {
  at.y += 0.22 * time * time;  // it sinks
  float way = length(at), angle = atan(at.y, at.x) / 6.2832 + 0.5;
  vec3 light = exp(-way * way * 30.0 - 9.0 * time) * vec3(1.0, 0.9, 0.7);
  for (int ring = 0; ring < 3; ++ring) {
    float count = 26.0 + 14.0 * float(ring), ray = floor(angle * count), one = ray + 100.0 * float(ring) + 7.0 * seed;
    float reach = (0.42 + 0.26 * float(ring) + 0.10 * random(one)) * (1.0 - exp(-4.5 * time));
    float side = (angle * count - ray - 0.5 - 0.3 * (random(one + 0.5) - 0.5)) / count * 6.2832 * way;
    float behind = reach - way, trail = 0.10 + 0.34 * exp(-2.6 * time);
    float line = exp(-side * side * 16000.0 / (1.0 + 6.0 * time)) * smoothstep(trail, 0.0, behind) * smoothstep(-0.012, 0.0, behind);
    float spark = exp(-(side * side + behind * behind) * 5200.0);
    vec3 tint = mix(vec3(1.0, 0.72, 0.30), _BackLight.rgb, float(ring) * 0.5);
    light += tint * (line * 1.5 + spark * 2.2) * (0.65 + 0.35 * sin(_Beat.x * 19.0 + one)) * smoothstep(1.0, 0.5, time);
  }
  return light;
}

vec4 paint() {
  vec2 at = (uv * 2.0 - 1.0) * vec2(2.0, 1.0);
  vec3 light = vec3(0.0);
  for (int i = 0; i < 3; ++i) {
    vec3 place = i == 0 ? vec3(0.0, 0.0, 1.0) : i == 1 ? vec3(-1.0, -0.20, 0.5) : vec3(1.02, -0.28, 0.45);  // and its size
    vec2 own = (at - place.xy) / place.z;
    float bars = _Beat.x / 8.0 + 0.34 * float(i);
    if (dot(own, own) < 1.1) light += bloom(own, fract(bars), floor(bars) + 0.3 * float(i));
  }
  return vec4(light * color.a, 0.0);
}

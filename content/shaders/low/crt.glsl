// An old television: lines that tremble, colours that drift apart, and a bright line that runs down.
uniform float _NoiseX, _RGBNoise, _SinNoiseScale, _SinNoiseWidth, _SinNoiseOffset, _ScanLineSpeed, _ScanLineTail, _Time;
uniform vec4 _Offset;
float random(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }
vec4 paint() {
  vec2 at = uv + _Offset.xy;
  at.x += sin(at.y * _SinNoiseWidth + _SinNoiseOffset) * _SinNoiseScale;
  at.x += (random(vec2(floor(at.y * 500.0), _Time)) - 0.5) * _NoiseX;
  float drift = 0.002 + _RGBNoise * 0.02 * random(vec2(_Time, 1.0));
  vec3 seen = vec3(picture(at + vec2(drift, 0.0)).r, picture(at).g, picture(at - vec2(drift, 0.0)).b);
  float line = fract(uv.y + _Time * _ScanLineSpeed * 0.02);
  seen *= 0.88 + 0.12 * sin(uv.y * 900.0);
  seen += 0.08 * pow(line, max(_ScanLineTail, 0.1) * 8.0);
  return vec4(seen, 1.0);
}

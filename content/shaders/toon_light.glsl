#include "model"
// Two tones: the picture's upper half shows the colours in the light, its lower half those in the shade. A shader
// that includes this defines SOFT (how much its surface is lit like a ball) and SHINE (a ring of light, for hair).
#if !VERTEX
void main() {
  vec3 light = texture(picture, vec2(at.x, at.y * 0.5 + 0.5)).rgb, shade = texture(picture, vec2(at.x, at.y * 0.5)).rgb;
  shade = mix(shade, shade * _ShadowColor.rgb, _ShadowColor.a);
  if (outline > 0.0) {
    result = vec4(lit(shade * shade * 0.55), 1.0);
    return;
  }
  vec3 own = normalize(normal), view = eye.w > 0.0 ? normalize(eye.xyz - place) : eye.xyz;
  float facing = dot(normalize(mix(own, ball, SOFT)), toLight) + 0.12 + 0.2 * SOFT;
  float bright = gl_FrontFacing ? smoothstep(-0.03, 0.05, facing) : 0.0;
  vec3 color = mix(shade, light, bright);
#ifdef SHINE
  // It lies on the head and breaks from lock to lock.
  float ring = dot(normalize(mix(ball, own, 0.3)), normalize(vec3(0.0, 1.0, 0.0) - 0.18 * vec3(view.x, 0.0, view.z)));
  color += SHINE * smoothstep(0.50, 0.52, ring) * (1.0 - smoothstep(0.61, 0.63, ring)) * bright * 0.3 * (light + 0.2);
#endif
  float edge = smoothstep(0.62, 0.72, 1.0 - max(dot(own, view), 0.0)) *
               smoothstep(-0.1, 0.5, dot(own, toLight * vec3(-1.0, 1.0, -1.0)));
  result = vec4(lit(color) + vec3(0.16, 0.16, 0.20) * _RimScale * edge * lightColor, 1.0);
}
#endif

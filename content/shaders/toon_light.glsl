#include "model"
// Two tones: the picture's upper half shows the colours in the light, its lower half those in the shade. A shader
// that includes this defines SOFT (how much its surface is lit like a ball), SHINE (a ring of light, for hair) and GLITTER.
#if !VERTEX
uniform vec4 backLight;  // from behind, on all edges
uniform float matte;      // how little it shines

// 1 for cloth, 0 for skin, told by its colour in the light.
float isCloth(vec3 light) {
  return 1.0 - step(0.03, light.r - light.g) * step(0.02, light.g - light.b) * step(light.r - light.b, 0.45) * step(0.55, light.r);
}

const vec3 kBrightness = vec3(0.3, 0.59, 0.11);

void main() {
  vec3 light = texture(picture, vec2(at.x, at.y * 0.5 + 0.5)).rgb, shade = texture(picture, vec2(at.x, at.y * 0.5)).rgb;
  float cloth = isCloth(light);
#ifdef DOLL
  shade = mix(vec3(0.66, 0.69, 0.78), shade, cloth);
  light = mix(vec3(0.83, 0.85, 0.90), light, cloth);
#endif
  // What is pale is drawn a little in its own shade: lamps, edges and shine have something left to brighten.
  light = mix(light, shade, 0.45 * smoothstep(0.72, 0.95, dot(light, kBrightness)));
  shade = mix(shade, shade * _ShadowColor.rgb, _ShadowColor.a);
  if (outline > 0.0) {
    result = vec4(lit(shade * shade * 0.55), 1.0 - matte);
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
  float grazing = 1.0 - max(dot(own, view), 0.0);
  float edge = smoothstep(0.62, 0.72, grazing) * smoothstep(-0.1, 0.5, dot(own, toLight * vec3(-1.0, 1.0, -1.0)));
  float behind = smoothstep(0.45, 0.75, grazing) * smoothstep(-0.35, 0.35, own.y + 0.6 * abs(own.x));
  float glitter = 0.0;
#ifdef GLITTER
  // On a stage cloth is sewn with sequins, which flash as it turns. Skin isn't.
  vec2 sewn = at * 130.0, wide = fwidth(sewn), on = (fract(sewn) - 0.5) * max(wide.x, wide.y) / max(wide, vec2(1e-4));
  float one = fract(sin(dot(floor(sewn), vec2(12.9898, 78.233))) * 43758.5453);
  glitter = cloth * backLight.a * smoothstep(0.45, 0.1, length(on)) * smoothstep(0.9, 0.3, wide.x + wide.y) *
            smoothstep(0.90, 1.0, sin(one * 90.0 + 30.0 * dot(own, view) + 50.0 * view.x)) * step(0.55, fract(one * 7.0));
#endif
  vec3 seen = lit(color);
#ifndef SHINE
  // Skin stays warm under a coloured lamp.
  seen = mix(color * (dot(seen, kBrightness) / max(dot(color, kBrightness), 0.05)), seen, 0.3 + 0.7 * cloth);
#endif
  seen += vec3(0.16, 0.16, 0.20) * _RimScale * edge * lightColor;
  seen += 0.85 * behind * backLight.rgb * clamp(1.15 - seen, 0.0, 1.0);  // colours a pale edge, and doesn't bleach it
#ifndef SHINE
  // The more light there is, the less each bit adds, to all colours alike: neither faces nor dresses turn white.
  const float kFree = 0.8, kLeft = 0.17;
  float most = max(seen.r, max(seen.g, seen.b)), over = max(most - kFree, 0.0);
  seen *= (most - over + kLeft * (1.0 - exp(-over / kLeft))) / max(most, 0.01);
#endif
  result = vec4(seen + glitter * (0.4 + backLight.rgb), 1.0 - matte * (1.0 - glitter));
}
#endif

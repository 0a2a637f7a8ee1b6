// The side that shows who is on the photo: it gets lighter as it comes nearer, until all is light.
#define SIDE
#include "gacha/back"
vec4 paint() {
  vec4 seen = sheet(true);
  float near = 1.0 - _Fuwafuwa;
  return vec4(mix(seen.rgb, vec3(seen.a), near * near * 0.85), seen.a);
}

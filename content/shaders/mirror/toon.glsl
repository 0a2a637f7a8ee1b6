#include "model"
// In the light, without lines and patterns. What is below the floor isn't mirrored.
#if !VERTEX
void main() {
  if (place.y < -0.003) discard;
  result = vec4(lit(texture(picture, vec2(at.x, at.y * 0.5 + 0.5)).rgb), 1.0);
}
#endif

#include "model"
// A ribbon of wind: its picture runs along it and adds light.
#if !VERTEX
uniform vec2 _MainTexOffset;
void main() {
  vec4 seen = texture(picture, at + _MainTexOffset);
  result = vec4(lit(seen.rgb), 0.0);
}
#endif

#include "model"
// One colour.
uniform vec4 tint;
#if !VERTEX
void main() { result = vec4(lit(tint.rgb), 1.0) * tint.a; }
#endif

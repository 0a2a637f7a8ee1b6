#include "model"
uniform float far;
#if !VERTEX
void main() { result = vec4(vec3(1.0 / gl_FragCoord.w / far), 1.0); }
#endif

// How far away it is: 0 at the camera, 1 at the end of its sight. Only what is nearly opaque counts.
uniform float far;
// Without perspective, cameras see as far behind as ahead.
float away() { return gl_FragCoord.w == 1.0 ? max(2.0 * gl_FragCoord.z - 1.0, 0.0) : 1.0 / gl_FragCoord.w / far; }
vec4 paint() {
  if (picture(uv).a * color.a < 0.5) discard;
  return vec4(vec3(away()), 1.0);
}

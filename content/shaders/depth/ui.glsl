// How far away it is: 0 at the camera, 1 at the end of its sight. Only what is nearly opaque counts.
uniform float far;
vec4 paint() {
  if (picture(uv).a * color.a < 0.5) discard;
  return vec4(vec3(1.0 / gl_FragCoord.w / far), 1.0);
}

// How far away a drawn character is. As in "living", but for lids and lips.
#if VERTEX
layout(location = 0) in vec2 inUv;
layout(location = 2) in vec2 inPlace;
uniform mat4 toScreen;
uniform vec4 bones[96];
out vec2 uv;
void main() {
  vec4 place = vec4(inPlace, 0.0, 1.0);
  gl_Position = toScreen * vec4(dot(bones[0], place), dot(bones[1], place), dot(bones[2], place), 1.0);
  uv = inUv;
}
#else
uniform sampler2D picture;
in vec2 uv;
out vec4 result;
void main() {
  if (texture(picture, uv).a < 0.5) discard;
  result = vec4(vec3(max(2.0 * gl_FragCoord.z - 1.0, 0.0)), 1.0);
}
#endif

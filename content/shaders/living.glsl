// A drawn character. Lids and lips cut off what lies behind them; its place lends it colours and a bright edge.
#if VERTEX
layout(location = 0) in vec2 inUv;
layout(location = 1) in vec2 inLight;  // how bright its edge shines; where it is on the figure from side to side
layout(location = 2) in vec2 inPlace;
layout(location = 3) in vec2 inRoom;  // what lids and lips leave above and below
layout(location = 4) in float inOpacity;
uniform mat4 toScreen;
uniform vec4 bones[96];
out vec2 uv, room;
out vec3 how;
void main() {
  vec4 place = vec4(inPlace, 0.0, 1.0);
  gl_Position = toScreen * vec4(dot(bones[0], place), dot(bones[1], place), dot(bones[2], place), 1.0);
  uv = inUv, room = inRoom, how = vec3(inOpacity, inLight);
}
#else
uniform sampler2D picture;
uniform vec4 _Ambient, _Ambient2, _Ambient3;  // in the shade, on the lit side, added all around
uniform vec4 _Specular;                       // of the bright edge
uniform vec4 _Filter;                         // tones all, as strongly as it is opaque
uniform vec2 _Light;                          // the way to the light, in pixels of the picture, y upwards
uniform float _ColorScale, _GradScale;        // of all; of the bright edge
in vec2 uv, room;
in vec3 how;
out vec4 result;
void main() {
  vec4 color = texture(picture, uv);
  vec2 soft = max(fwidth(room), vec2(1e-4));
  vec2 inside = clamp(room / soft + 0.5, 0.0, 1.0);
  float side = smoothstep(-1.0, 1.0, how.z * sign(_Light.x));
  vec3 tone = (mix(_Ambient.rgb, _Ambient2.rgb, side) + 0.3 * _Ambient3.rgb) * _ColorScale;
  float edge = 0.0;
  if (how.y > 0.0) {
    vec2 step = _Light / vec2(textureSize(picture, 0));
    edge = clamp(how.y * (color.a - 0.5 * (texture(picture, uv + step).a + texture(picture, uv + step * 0.5).a)), 0.0, 0.8);
  }
  color.rgb = color.rgb * tone + _Specular.rgb * _GradScale * edge * color.a;
  color.rgb = mix(color.rgb, color.rgb * _Filter.rgb, _Filter.a);
  result = color * (inside.x * inside.y * how.x);
}
#endif

// A drawn character. Lids and lips cut off what lies behind them; its place lends it colours, a bright edge, and what
// passes over it: the shadow of leaves, light from the water. A picture that isn't given is white and changes nothing.
#if VERTEX
layout(location = 0) in vec2 inUv;
layout(location = 1) in vec2 inLight;  // how bright its edge shines; where it is on the figure from side to side
layout(location = 2) in vec2 inPlace;
layout(location = 3) in vec2 inRoom;  // what lids and lips leave above and below
layout(location = 4) in float inOpacity;
uniform mat4 toScreen;
uniform vec4 bones[96];
out vec2 uv, room, on;  // on: the figure from head to knee, 1 to 0
out vec3 how;
void main() {
  vec4 place = vec4(inPlace, 0.0, 1.0);
  gl_Position = toScreen * vec4(dot(bones[0], place), dot(bones[1], place), dot(bones[2], place), 1.0);
  uv = inUv, room = inRoom, how = vec3(inOpacity, inLight);
  on = (inPlace + vec2(430.0, 680.0)) / 860.0;
}
#else
uniform sampler2D picture;
uniform vec4 _Ambient, _Ambient2, _Ambient3;  // in the shade, on the lit side, added all around
uniform vec4 _Specular;                       // of the bright edge
uniform vec4 _Filter;                         // tones all, as strongly as it is opaque
uniform vec2 _Light;                          // the way to the light, in pixels of the picture, y upwards
uniform float _ColorScale, _ClampScale;       // of all; the brightest that is left
uniform sampler2D _Tex2;                      // on the picture: where light comes to
uniform sampler2D _Tex3;                      // what passes over the figure, in this colour, as strongly as it is opaque
uniform vec4 _GlobalTexColor;
uniform float _AnimationScale, _Speed, _Time;  // how far and how fast it sways
uniform sampler2D _Tex4, _Tex5;               // from head to knee: the bright edge, and the shade
uniform float _GradScale, _GradScale2;        // how strong they are
in vec2 uv, room, on;
in vec3 how;
out vec4 result;
void main() {
  vec4 color = texture(picture, uv);
  vec2 soft = max(fwidth(room), vec2(1e-4));
  vec2 inside = clamp(room / soft + 0.5, 0.0, 1.0);
  float side = smoothstep(-1.0, 1.0, how.z * sign(_Light.x)) * texture(_Tex2, uv).r;
  vec3 shade = _Ambient.rgb * mix(vec3(1.0), texture(_Tex5, vec2(0.5, on.y)).rgb, _GradScale2);
  vec3 tone = (mix(shade, _Ambient2.rgb, side) + 0.55 * _Ambient3.rgb) * _ColorScale;
  float edge = 0.0;
  if (how.y > 0.0) {
    vec2 step = _Light / vec2(textureSize(picture, 0));
    edge = clamp(how.y * (color.a - 0.5 * (texture(picture, uv + step).a + texture(picture, uv + step * 0.5).a)), 0.0, 0.8);
  }
  vec3 shine = _Specular.rgb * texture(_Tex4, vec2(0.5, on.y)).rgb * _GradScale;
  color.rgb = color.rgb * tone + shine * edge * color.a;
  vec2 swayed = on + _AnimationScale * vec2(sin(_Time * _Speed), 0.4 * cos(_Time * _Speed * 0.7));
  color.rgb += color.rgb * texture(_Tex3, swayed).rgb * _GlobalTexColor.rgb * _GlobalTexColor.a;
  color.rgb = min(mix(color.rgb, color.rgb * _Filter.rgb, _Filter.a), vec3(_ClampScale * color.a));
  result = color * (inside.x * inside.y * how.x);
}
#endif

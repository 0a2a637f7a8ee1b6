// What the shaders of models share; each includes it and defines paint().
// bones: three rows for each. eye: the camera's place, or the way to it where w is 0.
precision highp float;
uniform vec4 eye;
uniform float outline;
#if VERTEX
layout(location = 0) in vec3 inPlace;
layout(location = 1) in vec3 inNormal;
layout(location = 2) in vec2 inUv;
layout(location = 3) in uvec4 inBones;
layout(location = 4) in vec4 inWeights;
uniform mat4 toScreen;
uniform vec4 bones[96];
uniform vec2 pixel, nearer;
uniform vec3 head;  // the middle of the head in the resting figure
out vec3 place, normal, ball;
out vec2 at;

void main() {
  vec4 x = vec4(0.0), y = vec4(0.0), z = vec4(0.0);
  for (int i = 0; i < 4; ++i) {
    int row = int(inBones[i]) * 3;
    x += bones[row] * inWeights[i];
    y += bones[row + 1] * inWeights[i];
    z += bones[row + 2] * inWeights[i];
  }
  vec4 own = vec4(inPlace, 1.0);
  place = vec3(dot(x, own), dot(y, own), dot(z, own));
  normal = normalize(vec3(dot(x.xyz, inNormal), dot(y.xyz, inNormal), dot(z.xyz, inNormal)));
  vec3 away = inPlace - head;
  ball = normalize(vec3(dot(x.xyz, away), dot(y.xyz, away), dot(z.xyz, away)) + 1e-6);
  at = inUv;
  gl_Position = toScreen * vec4(place, 1.0);

  vec3 view = eye.w > 0.0 ? normalize(eye.xyz - place) : eye.xyz;
  // Patterns are drawn a little nearer than the skin they lie on, brows even nearer than the fringe; an outline
  // stays behind what it surrounds.
  float shift = outline > 0.0 ? -0.005 : inUv.x < 1.0 ? nearer.x : nearer.y;
  vec4 shifted = toScreen * vec4(place + view * shift * length(y.xyz), 1.0);
  if (outline > 0.0) {
    // As wide near as far, and thin where the surface looks at the viewer.
    vec2 side = (toScreen * vec4(normal, 0.0)).xy / pixel;
    float facing = dot(normal, view);
    float strength = min(sqrt(max(1.0 - facing * facing, 0.0)) * 3.0, 1.0);
    gl_Position.xy += normalize(side + 1e-6) * pixel * outline * strength * gl_Position.w;
  }
  gl_Position.z = shifted.z / shifted.w * gl_Position.w;
}
#else
uniform sampler2D picture;
uniform vec4 _Color, _ShadowColor, _AmbientColor;
uniform float _AmbientScale, _RimScale;
uniform vec3 toLight, lightColor;
uniform vec4 _Passing, _PassingColor;  // a lamp that goes by: where it is, and how wide its light
in vec3 place, normal, ball;
in vec2 at;
out vec4 result;

vec3 passing() {
  float away = (place.x - _Passing.x) / max(_Passing.y, 0.01);
  return _PassingColor.rgb * _PassingColor.a * exp(-away * away);
}

// The stage's light on a colour. The less opaque _Color is, the more the figure has a spotlight of its own, which
// stays bright when the stage goes dark.
vec3 lit(vec3 color) {
  return color * _Color.rgb * mix(vec3(1.0), lightColor + passing(), _Color.a) * (1.0 + _AmbientColor.rgb * _AmbientScale);
}
#endif

// Many light sticks, far away, in the colours of the audience and of the show.
uniform vec4 _Tex2Color, _BackLight;
uniform float _Weight;
vec4 paint() {
  vec3 tint = _Tex2Color.rgb * mix(_BackLight.rgb, vec3(1.0), 0.25);
  return vec4((picture(uv) * color).rgb * tint * mix(0.7, 1.2, _Weight), 0.0);
}

// People in the dark: what is white in their picture has the colour of the light behind the stage, as they hold sticks of it.
uniform vec4 _BackLight, _SDChara_Light_Color;
vec4 paint() {
  vec4 own = picture(uv);
  float lit = smoothstep(0.35, 1.0, own.r / max(own.a, 0.01));
  vec3 tint = mix(_BackLight.rgb, vec3(1.0), 0.05 + 0.45 * pow(lit, 6.0)) * color.rgb;
  return vec4(mix(own.rgb * 0.16, tint * own.a, lit), own.a);
}

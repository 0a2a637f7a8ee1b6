// The finished picture: soft towards the edges, with a glow around what is bright.
uniform sampler2D _BlurTex, _Bloom;
vec4 paint() {
  vec4 seen = mix(picture(uv), texture(_BlurTex, uv), smoothstep(0.35, 0.62, distance(uv, vec2(0.5))));
  vec3 glow = texture(_Bloom, uv).rgb;
  return vec4(1.0 - (1.0 - seen.rgb) * (1.0 - glow), seen.a);  // adds light without burning white
}

// The finished picture: with the light around what is bright, deeper shadows, and darker corners.
uniform sampler2D glow, soft;
uniform float strength, corners, blur;
vec4 paint() {
  vec4 own = picture(uv);
  if (blur > 0.0) {
    vec2 reach = 0.75 / vec2(textureSize(soft, 0)), other = vec2(reach.x, -reach.y);
    vec4 behind = (texture(soft, uv + reach) + texture(soft, uv - reach) + texture(soft, uv + other) + texture(soft, uv - other)) / 4.0;
    // What flies before a face stays sharp, too.
    own.rgb = mix(own.rgb, behind.rgb, blur * smoothstep(0.3, 0.9, own.a) * smoothstep(0.2, 0.7, behind.a));
  }
  vec3 light = min(texture(glow, uv).rgb * strength * mix(0.14, 0.30, own.a), 1.0);  // faces stay clear
  vec3 seen = mix(own.rgb, own.rgb * own.rgb * (3.0 - 2.0 * own.rgb), 0.35);
  seen = 1.0 - (1.0 - seen) * (1.0 - light);  // burns nothing white
  vec2 away = (uv - 0.5) * vec2(1.15, 1.0);
  return vec4(seen * (1.0 - corners * smoothstep(0.10, 0.62, dot(away, away) * 1.3)), 1.0);
}

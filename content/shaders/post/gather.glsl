// Puts copies of different softness together, so that no edge of the smaller one shows.
uniform vec2 reach;
uniform sampler2D _BlurTexA;
vec4 paint() {
  vec2 other = vec2(reach.x, -reach.y);
  vec4 soft = picture(uv + reach) + picture(uv - reach) + picture(uv + other) + picture(uv - other);
  return mix(texture(_BlurTexA, uv), soft / 4.0, 0.6);
}

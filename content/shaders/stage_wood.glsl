// What a stage is built of, in the light of the show: it turns dark when the lamps do, and fades into the coloured air. What is
// white or the colour of the sun are bulbs, which stay bright and breathe with the beat.
uniform vec4 _SDChara_Light_Color, _BackLight, _Beat;
vec4 paint() {
  vec3 light = _SDChara_Light_Color.rgb;
  float bright = max(light.r, max(light.g, light.b));
  vec4 own = picture(uv) * color;
  float air = 1.0 - exp(-0.05 * max(1.0 / gl_FragCoord.w - 6.0, 0.0));
  vec3 lit = own.rgb * mix(vec3(bright), light, 0.4) * mix(0.56, 0.45, air) + own.a * air * 0.16 * _BackLight.rgb;
  float bulb = smoothstep(0.76, 1.0, min(own.r, own.g) / max(own.a, 0.01));
  return vec4(mix(lit, own.rgb * (0.78 + 0.22 * exp(-2.5 * fract(_Beat.x))), bulb), own.a);
}

// The finished picture: soft where it is out of focus, with a glow around what is bright, toned by a filter.
uniform sampler2D _BlurTexD, _CameraDepthTexture2;  // the soft copy; distances, 1 as far as the camera sees
uniform float _DOFApature, _DepthFar, _BloomStrength, _BloomCutoff, _Weight;
uniform vec4 _Filter;
const vec3 kBrightness = vec3(0.3, 0.59, 0.11);
vec4 paint() {
  vec3 soft = texture(_BlurTexD, uv).rgb;
  float away = abs(texture(_CameraDepthTexture2, uv).r - _DepthFar);
  vec3 seen = mix(picture(uv).rgb, soft, clamp(away * _DOFApature, 0.0, 1.0));
  vec3 glow = soft * max(dot(soft, kBrightness) - _BloomCutoff, 0.0) * _BloomStrength;
  seen = 1.0 - (1.0 - seen) * (1.0 - min(glow, 1.0));  // adds light without burning white
  vec3 toned = dot(seen, kBrightness) * _Filter.rgb;
  return vec4(mix(seen, toned, _Weight / (_Weight + 1.0)), 1.0);
}

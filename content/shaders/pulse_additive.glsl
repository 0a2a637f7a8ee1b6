// The same for an effect that adds light.
uniform float _ModelOpacity, _VexaEffectScale;
vec4 paint() { return vec4((picture(uv) * color).rgb * _ModelOpacity * _VexaEffectScale, 0.0); }

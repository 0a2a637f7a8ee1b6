// An effect that fades as a whole, as bright as its VexaEffectScaler wants it.
uniform float _ModelOpacity, _VexaEffectScale;
vec4 paint() { return picture(uv) * color * _ModelOpacity * _VexaEffectScale; }

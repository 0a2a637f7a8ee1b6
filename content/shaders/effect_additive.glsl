// Adds light, and fades as a part of something larger.
uniform float _ModelOpacity;
vec4 paint() { return vec4((picture(uv) * color).rgb * _ModelOpacity, 0.0); }

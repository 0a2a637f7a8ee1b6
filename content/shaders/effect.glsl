// A picture that fades as a part of something larger.
uniform float _ModelOpacity;
vec4 paint() { return picture(uv) * color * _ModelOpacity; }

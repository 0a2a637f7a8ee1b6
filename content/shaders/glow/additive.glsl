// All light shines.
vec4 paint() { return vec4((picture(uv) * color).rgb, 0.0); }

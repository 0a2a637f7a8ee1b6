// A soft spot on the ground.
vec4 paint() { return color * smoothstep(1.0, 0.15, length(uv)); }

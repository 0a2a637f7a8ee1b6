// What is brighter than a threshold, made stronger.
uniform vec4 parameter;  // threshold, strength
vec4 paint() { return vec4(max(picture(uv).rgb - parameter.x, 0.0) * parameter.y, 1.0); }

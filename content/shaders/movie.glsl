// What a movie shows, as bright as the place where it is shown.
uniform vec4 _MovieColor;
vec4 paint() { return picture(uv) * color * vec4(_MovieColor.rgb, 1.0); }

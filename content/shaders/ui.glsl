// The picture in the graphic's own colour.
vec4 paint() { return picture(uv) * color; }

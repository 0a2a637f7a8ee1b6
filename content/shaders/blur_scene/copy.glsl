vec4 paint() { return picture(uv); }

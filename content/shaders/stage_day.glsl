// What stands in daylight, whatever the lamps do. It is seen in floors, too.
vec4 paint() { return picture(uv) * color; }

// A part of a picture: its lower left corner and its size, 0 to 1.
uniform vec4 _Part;
vec4 paint() { return picture(_Part.xy + uv * _Part.zw); }

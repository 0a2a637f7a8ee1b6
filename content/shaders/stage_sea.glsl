// Many light sticks, far away, in the colour of the audience.
uniform vec4 _Tex2Color;
uniform float _Weight;
vec4 paint() { return vec4((picture(uv) * color).rgb * _Tex2Color.rgb * mix(0.55, 1.0, _Weight), 0.0); }

// Takes in the neighbours on both sides, with weights that fall off like a bell.
uniform vec2 reach;
vec4 paint() {
  return picture(uv) * 0.227 + (picture(uv + reach * 1.385) + picture(uv - reach * 1.385)) * 0.3162 +
         (picture(uv + reach * 3.231) + picture(uv - reach * 3.231)) * 0.0703;
}

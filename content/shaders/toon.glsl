// Clothes, skin of the body, ornaments.
#define SOFT 0.0
#include "toon_light"

// Clothes, skin of the body, ornaments.
#define SOFT 0.0
#define GLITTER
#include "toon_light"

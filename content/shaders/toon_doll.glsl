// Clothes by themselves: whoever wears them is a doll.
#define SOFT 0.0
#define DOLL
#include "toon_light"

#define SOFT 0.5
#define SHINE 1.0
#include "toon_light"

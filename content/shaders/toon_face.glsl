// Lit as if the head were a ball: no ugly shadow of a nose.
#define SOFT 0.75
#include "toon_light"

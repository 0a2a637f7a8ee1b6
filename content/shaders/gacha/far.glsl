// What is far away turns more slowly.
#define TURNS 0.02
#include "gacha/ring"

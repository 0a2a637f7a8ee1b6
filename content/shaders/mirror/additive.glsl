#include "additive"

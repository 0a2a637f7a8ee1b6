#include "firework"

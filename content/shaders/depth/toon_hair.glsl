#include "depth/toon"

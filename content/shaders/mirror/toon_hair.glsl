#include "mirror/toon"

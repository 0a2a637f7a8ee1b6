#include "stage_air"

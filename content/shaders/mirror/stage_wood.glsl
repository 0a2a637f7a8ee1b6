#include "stage_wood"

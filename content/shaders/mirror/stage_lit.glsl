#include "stage_lit"

#include "stage_day"

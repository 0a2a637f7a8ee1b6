#include "beam"

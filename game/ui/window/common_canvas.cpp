/*
 * Holds only the KNOWN entry of the canvas component.
 */
#include "game/ui/window/common_canvas.h"

KNOWN(Vexa::Common::UI::CommonCanvas)

/*
 * Holds only the COMPONENT line; the class is a bare index.
 */
#include "ui/widgets/SlotPlacement.h"

COMPONENT(SlotPlacement)

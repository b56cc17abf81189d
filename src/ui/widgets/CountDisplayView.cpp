/*
 * Holds only the COMPONENT line, as the one method is inline.
 */
#include "ui/widgets/CountDisplayView.h"

COMPONENT(CountDisplayView)

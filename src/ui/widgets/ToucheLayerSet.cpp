/*
 * Puts its node on the touch layer for characters at the start.
 */
#include "ui/widgets/ToucheLayerSet.h"

#include "engine/scene/Node.h"

COMPONENT(ToucheLayerSet)

void ToucheLayerSet::OnStart() {
    node->layer = "TouchCharaObject";
}

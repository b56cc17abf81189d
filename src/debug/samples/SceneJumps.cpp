#include "debug/samples/SceneJumps.h"

COMPONENT(SceneControl)
COMPONENT(JumpSceneControl)

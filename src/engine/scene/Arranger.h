#pragma once

#include "engine/scene/Component.h"

namespace engine {

// A component that computes rectangles at the moment somebody reads them. Both calls come often: they return
// at once when nothing changed.
class Arranger : public Component {
public:
    virtual void ArrangeOwn() {}       // before the node's own rectangle is read
    virtual void ArrangeChildren() {}  // before the rectangle of a child is read
};

}  // namespace engine

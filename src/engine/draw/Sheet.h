#pragma once

#include "engine/scene/Component.h"

namespace engine {

// What its node and those below it show is first drawn on a sheet of its own, which then lies on the screen
// as one picture: parts that overlap fade without shining through one another. It costs nothing while it is
// opaque and sharp. What lies between its graphics in the order of drawing parts it in two sheets.
class Sheet : public Component {
public:
    float alpha = 1;
    bool blurred = false;
    MEMBERS(Sheet, Component, alpha, blurred)
};

// What is below its node shows only where the node's own graphic does, as far as that is opaque: a gauge in
// the shape of a heart, a wipe in that of a blossom. Touches don't mind it.
//
//     <node name="Face" size="96 96"><Image sprite="ui/disc"/><PictureMask/> ...children... </node>
class PictureMask : public Sheet {
public:
    Ref<Node> shape;          // the node whose graphics give the shape, if it is one below instead
    bool showsShape = false;  // the shape is drawn as well, as any graphic
    bool inverted = false;    // the shape is a hole
    MEMBERS(PictureMask, Sheet, shape, showsShape, inverted)
};

}  // namespace engine

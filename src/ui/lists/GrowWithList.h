#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/scene/Component.h"

// Makes a dialog as high as what its list holds, and never higher than its layout says.
class GrowWithList : public engine::Component {
public:
    engine::Ref<engine::ScrollView> list;
    MEMBERS(GrowWithList, Component, required(list))

    void OnLateUpdate() override;

private:
    float most = 0;
};

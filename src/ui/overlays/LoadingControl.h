#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Layout.h"

// A small sign of waiting that goes away by itself when nobody closes it. On no screen yet.
class LoadingControl : public engine::Component {
public:
    engine::Template loadingResource;
    MEMBERS(LoadingControl, Component, loadingResource)

    void ShowSimpleLoading(engine::Node* parent);
    void CloseSimpleLoading();

    void OnUpdate() override;

private:
    engine::Ref<engine::Node> loadingInstance;
    int time = 0;  // frames since it was shown
};

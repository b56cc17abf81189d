#pragma once

#include <vector>

#include "engine/draw/Text.h"
#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

namespace N7::Utils {

// Covers one element of the screen (a list, a panel, a button) while it waits for its content; a short wait
// shows nothing. Showing it twice and hiding it once hides it.
class UILoading : public engine::Component {
public:
    std::vector<engine::Ref<engine::Node>> controllingItem;  // hidden while it loads
    engine::Ref<engine::Text> loadingText;
    MEMBERS(UILoading, Component, controllingItem, loadingText)
    ACTIONS(SetLoading)

    // Over all of a canvas, which gets dark.
    static UILoading& CoverScreen(engine::Node& canvas);
    void SetLoading(bool show);
    bool IsActive() const;
    engine::Stream<bool> OnActiveChanged() const { return activeChanged; }

private:
    void CreateItem();

    engine::Color shade{0, 0, 0, 0};
    engine::Ref<engine::Node> loadingItem;
    engine::Subject<bool> activeChanged;
};

}  // namespace N7::Utils

#pragma once

#include <functional>
#include <vector>

#include "engine/draw/Image.h"

namespace pemmit::Scenario::UI {

// The panel of the message window.
class MessageView : public engine::Component {
public:
    engine::Ref<engine::Image> bgImage, nameBgImage;
    engine::Ref<engine::Node> nameLabel;
    std::vector<engine::Sprite> bgList;  // the panels that a story can choose from
    MEMBERS(MessageView, Component, bgImage, nameBgImage, nameLabel, bgList)

    // Tints panel and name plate; `a` is the opacity of the whole window.
    void ChangePanelColor(float r, float g, float b, float a, float duration, std::function<void()> onFinish);
    // An unknown index takes the first.
    void ChangePanel(int index);
    void ShowNameLabel(bool flg);
    // A hidden window stays active, so that its lines go on.
    void Show(bool flg);
    void ShowToggle() { Show(!isShow); }
    bool IsShow() const { return isShow; }

private:
    bool isShow = true;
};

}  // namespace pemmit::Scenario::UI

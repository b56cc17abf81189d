#pragma once

#include <vector>

#include "data/master/MasterEnumerations.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Utils {

// A ring of colour around the letters of its node's text, while it is switched on.
class CircleOutline : public engine::Component {
public:
    engine::Color m_EffectColor{0.086f, 0.086f, 0.054f, 1};
    float m_EffectDistance = 4;
    int m_nEffectNumber = 6;        // below 1 there is no ring; else it is round whatever the number
    bool m_UseGraphicAlpha = true;  // it fades with the letters
    MEMBERS(CircleOutline, Component, m_EffectColor, m_EffectDistance, m_nEffectNumber, m_UseGraphicAlpha)

    void SetEffectColor(engine::Color color);

    void OnEnable() override { Show(m_EffectDistance); }
    void OnDisable() override { Show(0); }
    void OnLateUpdate() override;

private:
    void Show(float width);
};

}  // namespace N7::Utils

// A tab of a tab bar. Its title stands out while it is on.
class N7Toggle : public engine::Component {
public:
    int PageNo = -1;                          // what it opens
    engine::Ref<engine::Node> ConnectedView;  // what belongs to it
    engine::Action Callback;                  // gets "true" or "false"
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Node> badge;  // news behind it; the tab bar switches it
    std::vector<engine::Ref<engine::Image>> attributeColor;
    MEMBERS(N7Toggle, Component, PageNo, ConnectedView, Callback, title, badge, attributeColor)

    bool IsOn() const { return Toggle->IsOn(); }
    void SetOn(bool on) { Toggle->SetOn(on); }
    std::string TitleText() const { return title ? title->text : ""; }
    void SetLabelText(const std::string& text);  // an empty one changes nothing
    // Each takes the other's place in the tab bar.
    void Swap(N7Toggle& other);
    void SetColor(size_t index, N7::Data::Element element);

    void OnCreate() override;

    engine::Ref<engine::Toggle> Toggle;  // the node's own

private:
    void ShowTitle(bool on);

    engine::Ref<N7::Utils::CircleOutline> circle;
};

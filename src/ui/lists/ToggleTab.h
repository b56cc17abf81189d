#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/Layout.h"
#include "engine/scene/Streams.h"

namespace engine {
class ScrollView;
}
class N7Toggle;

// A bar of tabs, one for each page, of which one is on. It may be built while the game runs: from one
// template, or from three for the first, the middle and the last tab.
class ToggleTab : public engine::Component {
public:
    engine::Ref<engine::ToggleGroup> toggleGroup;   // none: the node's own
    engine::Ref<engine::Toggle> firstActiveToggle;  // none: the one that is on in the layout
    engine::Template toggleTemplateObject;
    std::vector<engine::Template> toggleTemplateObject3Type;
    MEMBERS(ToggleTab, Component, toggleGroup, firstActiveToggle, toggleTemplateObject,
            toggleTemplateObject3Type)

    engine::Ref<N7Toggle> ActiveToggle;

    // Each tab that changed: first the one that went off, then the one that came on.
    engine::Stream<engine::Ref<N7Toggle>> OnPageChangedAsObservable() const { return subject; }
    // Does nothing for pages without a tab.
    void SetChangePage(int pageno);
    // A new tab for page `idx`; null without templates. Make them in the order of the pages.
    engine::Toggle* CreateToggle(int idx, bool isOn, const std::string& labelText, bool justOne);
    void ClearChild();
    // Colours the marks of a tab like the members of the deck at that place.
    void SetToggleAttribute(int index);
    // For a bar that scrolls in `strip`. On the way left, the tab before the page's comes into sight as well.
    void KeepInSight(engine::ScrollView& strip, int page, int pages) const;

    void OnStart() override;
    void OnDestroy() override { subject.Complete(); }

private:
    void RegisterToggle(N7Toggle& t, int pageno, bool isOn, bool isInsert);
    void Tell(const engine::Ref<N7Toggle>& tab);
    void ColorMarks(N7Toggle& t, int deckPosition);
    void ChangeEnable(bool enable);
    engine::ToggleGroup& Group();

    std::map<int, engine::Ref<N7Toggle>> toggleList;  // by page
    std::vector<engine::Ref<engine::Toggle>> list;    // there at the start: only these rest after a change
    engine::Subject<engine::Ref<N7Toggle>> subject;
    engine::Subscription rest;
    int pageCounter = 0;
};

// A button of a tab bar whose picture shows only while it stands for the present tab. On no screen yet.
class TabButton : public engine::Button {
public:
    MEMBERS(TabButton, Button)

    void IsCurrent(bool boo);
};

namespace N7::Utils {

// What the buttons and toggles of menus have in common; T is the class itself.
template <class T>
class BaseButton : public engine::Component {
public:
    engine::Ref<engine::Button> buttonComponent;  // none: the node's own
    MEMBERS(BaseButton, Component, buttonComponent)

    engine::Button* ButtonComponent() {
        if (!buttonComponent)
            buttonComponent = node->Get<engine::Button>();
        return buttonComponent.get();
    }
    virtual void SetData(const T&) {}
    virtual void SetType(const T&) {}
    virtual void IsInteractive(bool boolean) {
        if (auto* button = ButtonComponent())
            button->interactable = boolean;
    }
};

}  // namespace N7::Utils

#pragma once

#include <vector>

#include "engine/controls/Toggle.h"
#include "engine/draw/Image.h"
#include "engine/scene/Layout.h"
#include "engine/scene/Streams.h"

namespace N7::Utils {

// Shows one picture after the other, with a row of toggles that tell which one it is and lead to the others.
class BaseImageChanger : public engine::Component {
public:
    using Sprites = std::vector<engine::Sprite>;

    engine::Ref<engine::Image> targetImage;
    engine::Ref<engine::ToggleGroup> toggleContainer;
    engine::Template toggle;
    float interval = 10;  // seconds
    MEMBERS(BaseImageChanger, Component, targetImage, toggleContainer, toggle, interval)

    virtual void SetData(Sprites list) { SetImageList(std::move(list)); }
    // A single picture gets no toggle and is shown by ChangeTargetImage only.
    void SetImageList(Sprites list);
    // The template of the toggles, where the layout names none.
    void SetTemplateName(const std::string& path);
    virtual void ValueChange(int index);
    virtual void ChangeTargetImage(const engine::Sprite& sprite);
    void StartAutoChangeImage();
    void StopAutoChangeImage() { autoRoutine.End(); }

protected:
    Sprites sprites;
    std::vector<engine::Ref<engine::Toggle>> toggles;
    int currentIndex = 0;

private:
    engine::Subscription autoRoutine;
};

// A picture that shows one of a fixed set.
class ImageSwapper : public engine::Component {
public:
    std::vector<engine::Sprite> spriteContainer;
    engine::Ref<engine::Image> target;  // none: the node's own
    bool interactable = true;
    MEMBERS(ImageSwapper, Component, spriteContainer, target, interactable)
    ACTIONS(SetIndex, Flip)

    engine::Stream<int> AsObservable() const { return currentIndex; }
    int GetIndex() const { return currentIndex; }
    void SetIndex(int idx);  // ignores what is not in the set
    void Flip();             // to the next one
    void SetColor(engine::Color color) { Target().color = color; }

private:
    engine::Image& Target();

    engine::Value<int> currentIndex = 0;
};

}  // namespace N7::Utils

// The arrows beside the values of a card: green where a value rises.
class ArrowImageHelper : public engine::Component {
public:
    engine::Ref<engine::Image> arrowHp, arrowAtk, arrowLV, arrowSkill, arrowAsit, arrowActiveSkill;
    engine::Sprite arrowGray, arrowGreen;
    MEMBERS(ArrowImageHelper, Component, arrowHp, arrowAtk, arrowLV, arrowSkill, arrowAsit, arrowActiveSkill,
            arrowGray, arrowGreen)

    void SetArrowImage(engine::Image& target, bool isGreen) const {
        target.sprite = isGreen ? arrowGreen : arrowGray;
    }
};

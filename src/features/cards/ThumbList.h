#pragma once

#include <functional>
#include <vector>

#include "data/player/AccessoryData.h"
#include "data/player/CardData.h"
#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"

// What the player owns as a grid of buttons with words, for trying things out: the template Card/ThumbList.

namespace N7::Card {

class Thumb : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> text, desc;
    MEMBERS(Thumb, Component, required(button, text, desc))

    int64_t id = 0;

    bool Selected() const { return selected; }
    void SetSelected(bool chosen);
    void SetData(const Data::CardData& card);
    void SetData(const Data::AccessoryData& accessory);
    void SetData(const Data::BaseItemData& item);  // by its id
    void SetData(const Data::BaseItemData& item, const Data::MasterItemData& master);
    void CopyParam(const Thumb& other) { Write(other.id, other.text->text, other.desc->text); }

private:
    void Write(int64_t ownId, const std::string& name, const std::string& description);

    bool selected = false;
};

class ThumbList : public engine::Component {
public:
    using Callback = std::function<void(Thumb&)>;  // gets the button that was tapped

    engine::Ref<Thumb> thumb;  // the original, hidden in the layout
    engine::Ref<engine::Node> grid;
    MEMBERS(ThumbList, Component, required(thumb, grid))

    void CreateThumb(const Callback& callback, int count);  // numbered from 0
    void CreateCardThumb(const Callback& callback);
    void CreateAccessoryThumb(const Callback& callback);
    void CreateEnhancementItemThumb(const Callback& callback);
    void UpdateEnhancementItemThumb();  // what is used up goes
    void Clear();
    int ThumbCount() const { return static_cast<int>(grid->GetAllInChildren<Thumb>().size()); }

private:
    Thumb& Add(const Callback& callback);
};

}  // namespace N7::Card

/*
 * Declares a panel for one accessory and a subclass that adds text to it. SetData is virtual, so a
 * caller that holds the base type still fills the extra labels; the count is set apart from it, in
 * either order.
 */
#pragma once

#include "engine/draw/Text.h"
#include "engine/scene/Node.h"

namespace N7::Data {
struct MasterAccessoryData;
}

namespace N7::Card::Evolution {

// The charm that an evolution brings, and how many.
class AccessoryInfoDisplay : public engine::Component {
public:
    engine::Ref<engine::Node> thumbContainer;
    engine::Ref<engine::Text> countLabel;
    MEMBERS(AccessoryInfoDisplay, Component, required(thumbContainer, countLabel))

    virtual void SetData(const Data::MasterAccessoryData& accessoryMaster);
    void SetCount(int count);
    void SetActive(bool shown) { node->SetActive(shown); }
};

// Inherits the count label and the thumbnail container, so both must be set here too.
class ResultAccessoryInfoDisplay : public AccessoryInfoDisplay {
public:
    engine::Ref<engine::Text> nameLabel;
    engine::Ref<engine::Text> rarityLabel, skillLabel;  // for developers; may be missing
    MEMBERS(ResultAccessoryInfoDisplay, AccessoryInfoDisplay, required(nameLabel), rarityLabel, skillLabel)

    void SetData(const Data::MasterAccessoryData& accessoryMaster) override;
};

}  // namespace N7::Card::Evolution

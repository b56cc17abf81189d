#pragma once

#include "data/api/Presents.h"
#include "engine/controls/Button.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::Present {

// Whether a present of this kind has a picture, which then fills the place.
bool ShowPicture(const PresentData& present, engine::Node& place);

// A row of the present box: a present that waits, or one that was received.
class PresentBoxNodeView : public UI::RecycleScrollView::BaseItem<PresentData> {
public:
    engine::Ref<engine::Node> thumb;
    engine::Ref<engine::Text> presentName, description, leftText, rightText;
    engine::Ref<engine::Node> changeEnableContainer;  // what only a waiting present has
    engine::Ref<engine::Node> noLimitLabel;           // says what there is none of
    engine::Ref<engine::Button> receiveBtn;
    MEMBERS(PresentBoxNodeView, BaseItem,
            required(thumb, presentName, description, leftText, rightText, changeEnableContainer,
                     noLimitLabel, receiveBtn))

    void SetData(const PresentData& m) override;

private:
    void SetItemCategory(const PresentData& data);
};

}  // namespace N7::Present

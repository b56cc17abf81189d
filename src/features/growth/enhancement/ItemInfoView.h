/*
 * Declares the lookup of a dish and the component that shows a finished meal's dish and cook.
 * SetData is the single entry and takes all it shows from one result; ResultPage also reaches for
 * the assist members directly to handle taps.
 */
#pragma once

#include "engine/draw/Text.h"
#include "features/growth/enhancement/EnhancementModels.h"
#include "ui/widgets/BaseProgressBar.h"

namespace N7::Data {
struct MasterNoodleData;
}

namespace N7::Card::Enhancement {

// Null for one that the tables don't know yet.
Data::Row<Data::MasterNoodleData> FindDish(int64_t id);

// The dish, who cooked it, and how much closer the two have become.
class ItemInfoView : public engine::Component {
public:
    engine::Ref<engine::Text> familiarityRank, upFamiliarity;
    engine::Ref<engine::Image> familiarityFill;
    engine::Ref<engine::Text> itemName, itemCount;
    engine::Ref<engine::Node> thumbTarget;
    engine::Ref<engine::Image> charaImg;
    // Active only when the assist level has risen, which tells ResultPage that assistFill is
    // running.
    engine::Ref<engine::Node> assistContainer;
    engine::Ref<engine::Text> assistLevel, upAssistLevel;
    // ResultPage waits for the end of this bar when the card's own bar stands still.
    engine::Ref<View::FillProgressBar> assistFill;
    MEMBERS(ItemInfoView, Component,
            required(familiarityRank, upFamiliarity, familiarityFill, itemName, itemCount, thumbTarget,
                     charaImg, assistContainer, assistLevel, upAssistLevel, assistFill))

    void SetData(const ResultModel& data);

private:
    void SetThumbnail(int64_t imageId, bool big_hit);
    void SetFamiliarity(const EnhancementResultFamiliarity& known);
    void SetAssist(const EnhancementResultFamiliarity& known);
};

}  // namespace N7::Card::Enhancement

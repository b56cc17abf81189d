#pragma once

#include "features/common/FamiliarityCharaItemView.h"
#include "features/growth/enhancement/BaseCardInfoView.h"

namespace N7::Data {
struct EnhancementItemData;
struct MasterCardLevelData;
}  // namespace N7::Data

namespace N7::Card::Enhancement {

// What a meal would do to a card, by the tables alone: the dish may turn out better.
class CardInfoView : public BaseCardInfoView {
public:
    engine::Ref<engine::Text> skillUpPercent, activeUpPercent;
    engine::Ref<engine::Node> assistContainer;
    engine::Ref<Familiarity::FamiliarityCharaItemView> leftChara, rightChara;
    engine::Ref<engine::Text> beforeAsitLv, afterAsitLv;
    MEMBERS(CardInfoView, BaseCardInfoView,
            required(skillUpPercent, activeUpPercent, assistContainer, leftChara, rightChara, beforeAsitLv,
                     afterAsitLv))

    // The card as it is.
    void SetData(const Data::CardData& card);
    // After that: with `usingNum` of the item, which lead to the level `reached`.
    void SetData(const Data::CardData& card, const Data::EnhancementItemData& item,
                 const Data::MasterCardLevelData& reached, int usingNum);
    std::string ToString() const;

private:
    void SetChance(const Data::CardData& card, const Data::EnhancementItemData& item, int usingNum);
    void SetPairItemData(const Data::EnhancementItemData& item, int usingNum);
    void CountUp(const engine::Ref<engine::Text>& label, int from, int to);
};

}  // namespace N7::Card::Enhancement

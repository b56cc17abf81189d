#pragma once

#include "data/api/Gacha.h"
#include "engine/controls/Button.h"
#include "features/cards/CardThumbListController.h"

namespace N7::Gacha {

// The grid in which the player picks as many cards as a select draw asks for.
class SelectCardPage : public engine::Component {
public:
    engine::Ref<SelectCardThumbListController> cardThumb;
    engine::Ref<engine::Text> countText;
    engine::Ref<engine::Button> OKButton;
    MEMBERS(SelectCardPage, Component, required(cardThumb, countText, OKButton))
    ACTIONS(Decide)

    void InitSelectCardPage(const SelectGachaCardsEntity::content& content);
    void Decide();
    // The select ids, in the order of picking.
    engine::Stream<std::vector<int64_t>> Confirmed() const { return confirmed; }

private:
    using Grid = SelectCardThumbListController;

    void InitThumbnail(Grid::Cards cards);
    void OnTap(const Grid::TapObject& tap);
    void RefreshCardThumbnail(const Grid::Thumbs& thumbs);
    void Mark(CardThumbnail& thumbnail) const;
    void SetCharaFilter(View::Thumb::SettingView& settingView) const;
    void ShowCount();
    int64_t SelectIdOf(int64_t masterId) const;
    engine::Routine AskToKeep();

    SelectGachaCardsEntity::content offer;
    std::vector<int64_t> selectCards;
    engine::Subject<std::vector<int64_t>> confirmed;
};

}  // namespace N7::Gacha

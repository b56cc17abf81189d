#pragma once

#include "ui/lists/BaseThumbnailListController.h"
#include "ui/lists/Pagenation.h"
#include "ui/lists/SettingView.h"

// What the sheet's lists are made of.
struct SampleCard {
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;

    int number = 0, level = 1;
    PlayerCharaType character{};
    N7::Data::Element element{};
    N7::Data::CardRarity rarity{};
};

class SampleThumb : public N7::View::Thumb::BaseThumb<SampleCard> {
public:
    engine::Ref<engine::Image> frame, face, element;
    engine::Ref<engine::Text> label;
    MEMBERS(SampleThumb, BaseThumb, frame, face, element, label)

    void SetData(const SampleCard& card) override;
};

class SampleRow : public N7::UI::RecycleScrollView::BaseItem<SampleCard> {
public:
    engine::Ref<engine::Image> face;
    engine::Ref<engine::Text> title;
    MEMBERS(SampleRow, BaseItem, face, title)

    void SetData(const SampleCard& card) override;
};

// Fills the lists of its scene, to look at and as an example: a grid that can be sorted and filtered, a long
// list, and dots for pages.
class ListSheet : public N7::View::Thumb::BaseThumbnailListController<SampleCard> {
public:
    enum class SortType { Number, Level, Rarity };

    engine::Ref<SampleThumb> thumbnail;
    engine::Ref<N7::UI::RecycleScrollView> rows;
    engine::Ref<SampleRow> row;
    engine::Ref<N7::UI::Pagenation> dots;
    engine::Ref<engine::Text> told;
    MEMBERS(ListSheet, BaseThumbnailListController, thumbnail, rows, row, dots, told)

    void OnStart() override;

private:
    // What the player chose; the dialog works on it, and a cancel brings the old one back.
    struct Choice {
        SortType sort = SortType::Number;
        std::vector<N7::Data::Element> elements{N7::Data::Element::All};
        std::vector<N7::Data::CardRarity> rarities{N7::Data::CardRarity::All};
        std::vector<SampleCard::PlayerCharaType> characters{SampleCard::PlayerCharaType::All};
    };

    void Fill();
    Modal MakeSettingView();
    void Build(N7::View::Thumb::SettingView& panel);
    template <class T>
    void Filter(N7::View::Thumb::SettingView& panel, const std::string& title, std::vector<T> Choice::*list,
                const N7::View::Thumb::SettingView::Labels<T>& labels = {});

    Choice choice, before;
};

ENUM_NAMES(ListSheet::SortType, Number, Level, Rarity)

#pragma once

#include <vector>

#include "data/rules/BattleTypes.h"
#include "data/rules/BonusType.h"
#include "features/cards/SortedListController.h"
#include "features/common/CardThumbnail.h"

enum class CardSortType {
    Level,
    Exp,
    Rarity,
    Potential,
    SP,
    Cost,
    Hp,
    Attack,
    Weight,
    Speed,
    Critical,
    DateRecieved
};
ENUM_NAMES(CardSortType, Level, Exp, Rarity, Potential, SP, Cost, Hp, Attack, Weight, Speed, Critical,
           DateRecieved)

// Those that mean something for cards that nobody owns.
enum class OfferedCardSortType { Rarity, SP, Cost, Hp, Attack, Weight, Speed, Critical };
ENUM_NAMES(OfferedCardSortType, Rarity, SP, Cost, Hp, Attack, Weight, Speed, Critical)

extern template class SortedListController<N7::Data::CardData>;

// What all grids of cards share: their cells, and the filters by element, range, rarity and character.
class CardGridController : public SortedListController<N7::Data::CardData> {
public:
    using CardData = N7::Data::CardData;
    using Card = Entry;
    using Cards = Entries;
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;
    using ParameterType = CardThumbnail::ParameterType;

    engine::Ref<CardThumbnail> thumbnail;
    MEMBERS(CardGridController, SortedListController, thumbnail)

    CardGridController();
    // The best rarity first. The first card may be none: an empty cell. Cells are compared with `main`.
    // Filters stay as the player left them.
    virtual void SetData(Cards models, Card main);

protected:
    SortKey KeyBy(CardSortType type, const CardData& card) const;
    virtual void Dress(CardThumbnail& cell, const Card& card) const;

    std::vector<ListFilter*> Filters() override;
    bool Passes(const CardData& card) const override;

    FilterBy<PlayerCharaType> charaType;

private:
    std::span<const SettingView::IDs> ParameterLabels() const override;
    Card Current(const CardData& card) const override;
    Thumb& Original() const override { return *thumbnail; }
    void Adopt(Thumb& cell, const Card& shown) override;

    FilterBy<N7::Data::Element> attributeType;
    FilterBy<N7::Data::Range> rangeType;
    FilterBy<N7::Data::CardRarity> rarityType;
    Card mainCard;
};

// The grid of the player's cards: the template Card/CardGrid. The screen hands over the cards and hears of
// taps:
//
//     cards->AsTapThumbnailObservable().Subscribe(this, [this](const auto& tap) { Choose(tap.data); });
//     cards->SetData(CardThumbListController::OwnedCards(), nullptr);
class CardThumbListController : public CardGridController {
public:
    using SortType = CardSortType;

    CardThumbnail::DisplayMode DisplayMode = CardThumbnail::DisplayMode::List;
    int64_t TutorialSelectId = 0;  // the only card that is not greyed in the tutorial, by its row
    MEMBERS(CardThumbListController, CardGridController, DisplayMode, TutorialSelectId)

    CardThumbListController();
    static Cards OwnedCards();
    void SetData(Cards models, Card main) override;
    // Characters to begin with; none: all. Call it before SetData.
    void SetCharaType(const std::vector<int32_t>& charaIds);
    // Those who are not offered leave the filter: their buttons can't be pressed. Call it before SetData.
    void DropCharaType(const std::vector<PlayerCharaType>& characters);
    void OnTap(const Card& model, Thumb& thumb) override;

private:
    ListSort& Sort() override { return sortType; }
    std::vector<ListFilter*> Filters() override;
    SortKey KeyOf(const CardData& card) const override { return KeyBy(sortType.chosen, card); }
    bool Passes(const CardData& card) const override;
    bool PassesBonus(const CardData& card) const;
    bool IsLeftOut(const CardData& card) const override;
    void Dress(CardThumbnail& cell, const Card& card) const override;

    SortBy<SortType> sortType;
    FilterBy<N7::Data::BonusType> bonusCardType;
};

// The cards among which a draw lets the player choose: the template Card/SelectCardGrid. They are made from
// rows, and show neither level nor bonus.
class SelectCardThumbListController : public CardGridController {
public:
    using SortType = OfferedCardSortType;

    MEMBERS(SelectCardThumbListController, CardGridController)

    SelectCardThumbListController();
    void SetData(Cards models, Card main) override;

private:
    ListSort& Sort() override { return sortType; }
    SortKey KeyOf(const CardData& card) const override;
    void Dress(CardThumbnail& cell, const Card& card) const override;

    SortBy<SortType> sortType;
};

#pragma once

#include <vector>

#include "data/rules/BattleTypes.h"
#include "data/rules/BonusType.h"
#include "features/common/CardThumbnail.h"
#include "ui/lists/BaseThumbnailListController.h"
#include "ui/lists/SettingView.h"

// The grid of the player's cards, which he sorts and filters. The screen hands over the cards and hears of
// taps:
//
//     cards->AsTapThumbnailObservable().Subscribe(this, [this](const auto& tap) { Choose(tap.data); });
//     cards->SetData(owned, nullptr);
class CardThumbListController
    : public N7::View::Thumb::BaseThumbnailListController<engine::Shared<N7::Data::CardData>> {
public:
    using CardData = N7::Data::CardData;
    using Card = engine::Shared<CardData>;
    using Cards = std::vector<Card>;
    using SettingView = N7::View::Thumb::SettingView;
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;
    using ParameterType = CardThumbnail::ParameterType;

    enum class SortType {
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

    CardThumbnail::DisplayMode DisplayMode = CardThumbnail::DisplayMode::List;
    int64_t TutorialSelectId = 0;  // the only card that is not greyed in the tutorial, by its row
    engine::Ref<CardThumbnail> thumbnail;
    bool ignoreHardcoding = false;  // the view's own cells count
    engine::Ref<engine::Text> narrowText;
    engine::Ref<engine::Image> narrowImage;
    engine::Sprite narrowOn, narrowOff;  // whether filters narrow the list
    MEMBERS(CardThumbListController, BaseThumbnailListController, DisplayMode, TutorialSelectId, thumbnail,
            ignoreHardcoding, narrowText, narrowImage, narrowOn, narrowOff)

    // The first card may be none: an empty cell that always comes first. Cells are compared with `main`.
    // Filters stay as the player left them.
    virtual void SetData(Cards models, Card main);
    // The player's cards as they are now.
    void Refresh();
    // Characters to begin with. Call it before SetData.
    void SetCharaType(const std::vector<int32_t>& charaIds);
    void ShowChangeParameter();
    bool CheckInit() const;  // nothing is filtered out

    const Models& Data() const { return data; }
    const Cards& SortedData() const { return sortedData; }
    // Each time the panel has been filled, for the screen to add its own.
    engine::Stream<engine::Ref<SettingView>> AsSetupSettingViewObserver() const { return onSetupSettingView; }

    void OnTap(const Card& model, Thumb& thumb) override;
    Thumbs SetThumbnail(const Models& models, Thumb& original) override;

private:
    struct Filters {
        std::vector<N7::Data::Element> attributeType;
        std::vector<N7::Data::Range> rangeType;
        std::vector<N7::Data::CardRarity> rarityType;
        std::vector<N7::Data::BonusType> bonusCardType;
        std::vector<PlayerCharaType> charaType;

        void FillEmpty();
        bool Pass(const CardData& card) const;
        bool AreAll() const;
    };
    void SortData(Cards& cards) const;
    void Dress(CardThumbnail& cell, const Card& card) const;
    Modal MakeSettingView();
    void Build(SettingView& panel);
    template <class T>
    void AddFilter(SettingView& panel, N7::Utils::TextData::IDs title, std::vector<T> Filters::*list,
                   const SettingView::Labels<T>& labels = {}, const std::string& headLine = "");
    void ShowNarrowed();

    Cards sortedData;
    Filters filters, filtersBefore;  // as they were when the panel opened
    SortType sortType = SortType::Rarity, sortBefore = SortType::Rarity;
    ParameterType parameterType = ParameterType::Level;
    Card mainCard;
    engine::Subject<engine::Ref<SettingView>> onSetupSettingView;
};

ENUM_NAMES(CardThumbListController::SortType, Level, Exp, Rarity, Potential, SP, Cost, Hp, Attack, Weight,
           Speed, Critical, DateRecieved)

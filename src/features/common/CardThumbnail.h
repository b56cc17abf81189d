#pragma once

#include <any>
#include <vector>

#include "data/player/CardData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "ui/lists/ThumbnailListView.h"

namespace N7::Data {
struct MasterCardData;
}

// A card as a small picture: in lists, decks, results. It only draws; what is in use, greyed or can be chosen
// is for its owner to say, after each fill.
class CardThumbnail : public N7::View::Thumb::BaseThumb<engine::Shared<N7::Data::CardData>> {
public:
    using CardData = N7::Data::CardData;
    using Card = engine::Shared<CardData>;

    enum class DisplayMode {
        List,
        Enhancement,
        Evolution,
        Shop,
        Gacha,
        DeckSupporter,
        ClubWorking,
        Tutorial = 100
    };
    // What stands below the picture.
    enum class ParameterType { Level, SP, Cost, Hp, Attack, Weight, Speed, Critical };

    engine::Ref<engine::Image> mainImage;
    engine::Ref<engine::Text> potential;
    engine::Ref<engine::Image> bg;
    engine::Ref<engine::Text> lv, lvMax;
    engine::Ref<engine::Image> parameterUp, parameterDown;  // than the card it is compared with
    engine::Ref<engine::Image> currentlyInUseIcon;          // with a text below it
    std::vector<engine::Ref<engine::Image>> evoltionIcons, limitBreakIcons, evoltionBgs;
    std::vector<engine::Sprite> elementIcons;  // by MasterCardData::IndexElement
    engine::Ref<engine::Image> elementIcon;
    std::vector<engine::Sprite> frameImgs;  // by MasterCardData::IndexRarity
    engine::Ref<engine::Image> frameImg;
    engine::Ref<engine::Text> distanceTxt;
    engine::Ref<engine::Node> upIcon;
    engine::Ref<engine::Image> removeIcon, unitNotSetIcon;
    engine::Ref<engine::Node> basePSD, grayOutImage;
    engine::Ref<engine::Image> exchangePointBonusBadge, grow, highLight;
    engine::Ref<engine::Image> eventEffectBadge;  // may be missing
    engine::Ref<engine::Button> selectable;       // none: the node's own
    MEMBERS(CardThumbnail, BaseThumb, mainImage, potential, bg, lv, lvMax, parameterUp, parameterDown,
            currentlyInUseIcon, evoltionIcons, limitBreakIcons, evoltionBgs, elementIcons, elementIcon,
            frameImgs, frameImg, distanceTxt, upIcon, removeIcon, unitNotSetIcon, basePSD, grayOutImage,
            exchangePointBonusBadge, grow, highLight, eventEffectBadge, selectable)

    int64_t CardId = 0;  // -1: an empty place
    int64_t CharacterId = 0, MasterCardId = 0;
    std::any Slot;                             // for the owner
    engine::Subscription OnSetDataDisposable;  // for the owner

    static CardThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::MasterCardData& m);  // no card of the player's
    void SetData(const Card& card) override;          // none: an empty place
    // Each card of the player's that is drawn.
    engine::Stream<Card> OnSetData() const { return onSetData; }
    void Reset() override;

    void SetEvolutionIcons(int lv);  // how often it has evolved
    void SetEvolutionBgs(bool active);
    void SetDisplayMode(DisplayMode mode);
    // Always false.
    bool SetCurrentyInUsed(bool selected, DisplayMode mode = DisplayMode::List);
    bool GetCurrentlyInUsed() const { return grayOutImage->IsActive(); }
    bool GetCurrentlyInParty() const { return currentlyInUseIcon->node->IsActive(); }
    void SetGrayOut(bool active) { grayOutImage->SetActive(active); }
    void SetAvailable(bool available);
    void SetEvolutionState(N7::Data::EvolutionState state);
    // Shows another value, and whether it beats that of `main`, which may be missing.
    void UpdateBottomText(ParameterType type, const CardData* main);
    void SetExchangePointBonusBadge(bool active) { exchangePointBonusBadge->node->SetActive(active); }
    void SetDummyEffectBadge(bool active);
    void SetUnknown();

private:
    void CommonProcess(const N7::Data::MasterCardData& m);
    engine::Button& Selectable();

    engine::Subject<Card> onSetData;
};

ENUM_NAMES(CardThumbnail::DisplayMode, List, Enhancement, Evolution, Shop, Gacha, DeckSupporter, ClubWorking,
           Tutorial)
ENUM_NAMES(CardThumbnail::ParameterType, Level, SP, Cost, Hp, Attack, Weight, Speed, Critical)

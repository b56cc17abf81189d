/*
 * Fills a card's picture from either a master row or a player's card. Both SetData overloads begin
 * with Reset, which switches the optional parts back to a known state, and then use CommonProcess
 * for what depends on the master row alone. A player's card adds level, potential, evolution marks
 * and badges on top. The smaller setters switch single parts and belong after a fill, since the
 * next fill resets much of what they did. UpdateBottomText finds its card again through CardId.
 */
#include "features/common/CardThumbnail.h"

#include <cmath>

#include "app/text/StringUtil.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/api/Exchange.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Log.h"
#include "features/common/ThumbnailParts.h"

using N7::Data::CardData;
using N7::Data::DataStore;
using N7::Data::EvolutionState;
using N7::Data::MasterCardData;
using ThumbnailParts::At;

COMPONENT(CardThumbnail)

namespace {

// Shows the first `count` marks and hides the rest. A count of zero or less, such as the -1 from
// Reset, hides them all, and one above the size shows them all.
void ShowFirst(const std::vector<engine::Ref<engine::Image>>& marks, int count) {
    for (int i = 0; i < std::ssize(marks); ++i)
        marks[i]->node->SetActive(i < count);
}

template <class Part>
void Show(const engine::Ref<Part>& part, bool shown) {
    part->node->SetActive(shown);
}

std::string LevelText(const CardData& card) {
    return "Lv " + std::to_string(card.level);
}

}  // namespace

CardThumbnail& CardThumbnail::Create(engine::Node* parent, bool worldPositionStays) {
    return ThumbnailParts::Make<CardThumbnail>("Layouts/Prefabs/Card/CardThumbnail", parent,
                                               worldPositionStays);
}

// Looks up the node's own button on first use and keeps it in `selectable`. The result is
// dereferenced, so a layout that sets no button must have one on the node itself.
engine::Button& CardThumbnail::Selectable() {
    if (!selectable)
        selectable = node->Get<engine::Button>();
    return *selectable;
}

void CardThumbnail::SetData(const MasterCardData& m) {
    Reset();
    // Reset has just switched this icon on, so each fill has to hide it again.
    Show(unitNotSetIcon, false);
    CommonProcess(m);
}

void CardThumbnail::SetData(const Card& card) {
    Reset();
    Show(unitNotSetIcon, false);
    // A card without a valid master id counts as an empty place too. The method ends here, so no
    // onSetData is sent for it.
    if (!card || card->master_id <= 0) {
        CardId = -1;
        basePSD->SetActive(false);
        Show(removeIcon, true);
        return;
    }
    CardId = card->id;
    const auto master = card->MasterData();
    CommonProcess(*master);
    potential->text = card->PotentialDisplayName();
    Show(potential, true);
    lv->text = LevelText(*card);
    Show(lv, true);
    Show(lvMax, card->level >= master->max_level);
    // evolution_level counts from 1: a card at level 1 has not evolved and gets no marks, one at
    // level 3 gets two. This has to follow CommonProcess, which shows backgrounds that a
    // limit-broken card must hide again.
    SetEvolutionIcons(card->evolution_level - 1);
    // A negative index means that the rate earns no badge. Any other must lie within
    // exchangePointBonusIcons, as at() throws beyond its end.
    if (const int badge =
            N7::ExchangeBooth::BonusCardData::ExchangePointRate2Index(card->exchange_point_rate);
        badge >= 0) {
        exchangePointBonusBadge->sprite =
            N7::Utils::ResourceUtilStore::Instance().exchangePointBonusIcons.at(badge);
        SetExchangePointBonusBadge(true);
    }
    SetDummyEffectBadge(card->effect_rate > 0);
    Selectable().image = bg;
    // Sent last, so that listeners find the thumbnail complete and can change it without being
    // overwritten.
    onSetData.Send(card);
}

// Draws what follows from the master row alone, for both SetData overloads.
void CardThumbnail::CommonProcess(const MasterCardData& m) {
    MasterCardId = m.id;
    // A picture that can't be loaded is only logged, so one bad image doesn't keep the rest of the
    // card, or of a list, from being drawn.
    try {
        mainImage->sprite = N7::GameResourceManager::Instance()->GetCardIcon(m.image_id);
    } catch (const std::exception& error) {
        engine::LogError("card " + std::to_string(m.id) + ": " + error.what());
    }
    CharacterId = m.character_id;
    elementIcon->sprite = At(elementIcons, m.IndexElement());
    frameImg->sprite = At(frameImgs, m.IndexRarity());
    distanceTxt->text = N7::Utils::StringUtil::First(m.GetAttackName(), 1);
    // One background more than the rarity index, but MR gets no more than the rarity just below
    // it. If MR had index 4, both 3 and 4 would show four backgrounds.
    const int mr = N7::Data::ConstsSettings::Rarity2Index(N7::Data::CardRarity::MR);
    const int rarity = m.IndexRarity();
    ShowFirst(evoltionBgs, 1 + (rarity == mr ? rarity - 1 : rarity));
}

// Hides marks, badges and texts and shows basePSD. unitNotSetIcon is left on, so a thumbnail that
// is reset but not filled reads as unset.
void CardThumbnail::Reset() {
    BaseThumb::Reset();
    SetEvolutionIcons(-1);
    ShowFirst(limitBreakIcons, 0);
    SetEvolutionBgs(false);
    Show(unitNotSetIcon, true);
    basePSD->SetActive(true);
    upIcon->SetActive(false);
    for (const auto& image : {currentlyInUseIcon, removeIcon, parameterUp, parameterDown})
        Show(image, false);
    for (const auto& text : {lv, lvMax, potential})
        Show(text, false);
    SetExchangePointBonusBadge(false);
    SetDummyEffectBadge(false);
}

// Splits the steps between two rows of marks. With four evolution icons, lv 3 shows three of them;
// lv 6 shows none, but 6 - 4 = 2 limit break icons instead, and hides the backgrounds.
void CardThumbnail::SetEvolutionIcons(int lv) {
    const int steps = static_cast<int>(evoltionIcons.size());
    const bool limitBroken = lv > steps;
    ShowFirst(evoltionIcons, limitBroken ? 0 : lv);
    ShowFirst(limitBreakIcons, limitBroken ? lv - steps : 0);
    if (limitBroken)
        SetEvolutionBgs(false);
}

void CardThumbnail::SetEvolutionBgs(bool active) {
    ShowFirst(evoltionBgs, active ? static_cast<int>(evoltionBgs.size()) : 0);
}

// Changes only the texts. Evolution, DeckSupporter, ClubWorking and Tutorial leave them as the
// fill set them.
void CardThumbnail::SetDisplayMode(DisplayMode mode) {
    if (mode == DisplayMode::List)
        return Show(lv, true);
    if (mode != DisplayMode::Enhancement && mode != DisplayMode::Gacha && mode != DisplayMode::Shop)
        return;
    Show(lv, false);
    Show(lvMax, false);
    if (mode == DisplayMode::Shop)
        Show(potential, false);
}

// `selected` decides the in-use icon and the grey of removeIcon, whereas grow and highLight follow
// the mode alone. Gacha never shows the in-use icon.
bool CardThumbnail::SetCurrentyInUsed(bool selected, DisplayMode mode) {
    if (removeIcon)
        removeIcon->color = selected ? engine::Color(0.5f, 0.5f, 0.5f, 1) : engine::Color();
    const bool isGacha = mode == DisplayMode::Gacha, isClub = mode == DisplayMode::ClubWorking;
    Show(currentlyInUseIcon, selected && !isGacha);
    if (isClub)
        currentlyInUseIcon->node->GetInChildren<engine::Text>(true)->text = "リーダー";
    Show(grow, isGacha || isClub);
    Show(highLight, isGacha || isClub);
    return false;
}

// Also changes what GetCurrentlyInUsed returns, because that reads the grey overlay set here.
void CardThumbnail::SetAvailable(bool available) {
    Selectable().interactable = available;
    SetGrayOut(!available);
}

// AvailableAttention alone leaves the card selectable and shows upIcon; every other state greys it
// out.
void CardThumbnail::SetEvolutionState(EvolutionState state) {
    SetAvailable(state == EvolutionState::AvailableAttention);
    upIcon->SetActive(state == EvolutionState::AvailableAttention);
}

// Does nothing if the store has no card for CardId, as with the -1 of an empty place.
void CardThumbnail::UpdateBottomText(ParameterType type, const CardData* main) {
    const auto card = DataStore::GetCardData(CardId);
    if (!card)
        return;
    // Pairs the text with the member it came from, so that the comparison below uses numbers even
    // where the text is a display name, as for weight or speed.
    struct Shown {
        int32_t CardData::*value;
        std::string text;
    };
    const Shown shown = [&]() -> Shown {
        const auto number = [&](int32_t CardData::*value) {
            return Shown{value, std::to_string((*card).*value)};
        };
        switch (type) {
            case ParameterType::SP:
                return number(&CardData::support_point);
            case ParameterType::Cost:
                return number(&CardData::cost);
            case ParameterType::Hp:
                return number(&CardData::hit_point);
            case ParameterType::Attack:
                return number(&CardData::attack);
            case ParameterType::Weight:
                return {&CardData::footing_point, card->WeightDisplayName()};
            case ParameterType::Speed:
                return {&CardData::agility, card->AgilityDisplayName()};
            case ParameterType::Critical:
                return {&CardData::critical, card->CriticalDisplayName()};
            default:
                return {&CardData::level, LevelText(*card)};
        }
    }();
    lv->text = shown.text;
    Show(lvMax, type == ParameterType::Level && card->level >= card->MasterData()->max_level);
    // An attack of 120 against 100 in `main` gives 20 and shows parameterUp; equal values, or no
    // `main`, give 0 and hide both arrows.
    const int difference = main ? (*card).*shown.value - (*main).*shown.value : 0;
    Show(parameterUp, difference > 0);
    Show(parameterDown, difference < 0);
}

void CardThumbnail::SetDummyEffectBadge(bool active) {
    if (eventEffectBadge)
        Show(eventEffectBadge, active);
}

// Paints the picture opaque black on a reset thumbnail. No card data is read.
void CardThumbnail::SetUnknown() {
    Reset();
    mainImage->color = engine::Color(0, 0, 0, 1);
}

/*
 * Builds the card grids on top of the sorted list: one for cards the player owns, one for cards a
 * draw offers. SetData picks the sort value and fills the grid; the list then asks back through
 * Passes, KeyOf and IsLeftOut which cards to show and in what order. Each cell is adopted once and
 * dressed again whenever it is given a card, so Dress holds all that depends on the grid's mode.
 * The offered cards have a shorter sort enumeration, which is translated into the full one by
 * position.
 */
#include "features/cards/CardThumbListController.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/draw/Text.h"

using namespace N7::Data;
using IDs = N7::Utils::TextData::IDs;
using SortType = CardSortType;
using SettingView = N7::View::Thumb::SettingView;

// The header declares this instantiation extern, so the code for it has to come from here.
template class SortedListController<CardData>;

COMPONENT(CardThumbListController)
COMPONENT(SelectCardThumbListController)

namespace {

// Cell size and gap for all card grids, in place of the view's own values unless ignoreHardcoding
// is set.
constexpr engine::Rect cellRect{{-89, 102}, {178, 204}};
constexpr engine::Vec2 spacing{12, 40};

const SettingView::Labels<Range> rangeLabels = {{Range::All, IDs::All},
                                                {Range::Near, IDs::Deck_Sort_Near},
                                                {Range::Middle, IDs::Deck_Sort_Middle},
                                                {Range::Far, IDs::Deck_Sort_Far},
                                                {Range::Assist, IDs::Deck_Sort_Assist}};
const SettingView::Labels<SortType> sortLabels = {{SortType::Level, IDs::Level},
                                                  {SortType::Exp, IDs::ExpPt},
                                                  {SortType::Rarity, IDs::Rarity},
                                                  {SortType::Potential, IDs::Potential},
                                                  {SortType::SP, IDs::Deck_Label_SP},
                                                  {SortType::Cost, IDs::Deck_Label_Cost},
                                                  {SortType::Hp, IDs::Deck_Label_HP},
                                                  {SortType::Attack, IDs::Deck_Label_ATK},
                                                  {SortType::Weight, IDs::Deck_Label_Funbari},
                                                  {SortType::Speed, IDs::Deck_Label_Speed},
                                                  {SortType::Critical, IDs::Deck_Label_Crit},
                                                  {SortType::DateRecieved, IDs::Deck_Label_DateRecieved}};
// In the order of CardThumbnail::ParameterType.
constexpr IDs parameterLabels[] = {
    IDs::Level,          IDs::Deck_Label_SP,      IDs::Deck_Label_Cost,  IDs::Deck_Label_HP,
    IDs::Deck_Label_ATK, IDs::Deck_Label_Funbari, IDs::Deck_Label_Speed, IDs::Deck_Label_Crit};
// In the order of OfferedCardSortType.
constexpr SortType offeredSorts[] = {SortType::Rarity, SortType::SP,     SortType::Cost,  SortType::Hp,
                                     SortType::Attack, SortType::Weight, SortType::Speed, SortType::Critical};

// Takes the texts from sortLabels, so both enumerations share them. Index 2, for instance, is Cost
// in OfferedCardSortType and SortType::Cost in offeredSorts. A sort value without a label makes
// at() throw.
SettingView::Labels<OfferedCardSortType> OfferedSortLabels() {
    SettingView::Labels<OfferedCardSortType> labels;
    for (size_t i = 0; i < std::size(offeredSorts); ++i)
        labels[static_cast<OfferedCardSortType>(i)] = sortLabels.at(offeredSorts[i]);
    return labels;
}

// The raw number to sort by, larger meaning more; KeyBy gives it its direction.
int64_t ValueOf(const CardData& card, SortType type) {
    switch (type) {
        case SortType::Level:
            return card.level;
        case SortType::Exp:
            return card.exp;
        case SortType::Rarity:
            return card.MasterData()->rarity;
        case SortType::Potential:
            return card.potential;
        case SortType::SP:
            return card.support_point;
        case SortType::Cost:
            return card.cost;
        case SortType::Hp:
            return card.hit_point;
        case SortType::Attack:
            return card.attack;
        case SortType::Weight:
            return card.footing_point;
        case SortType::Speed:
            return card.agility;
        case SortType::Critical:
            return card.critical;
        case SortType::DateRecieved:
            // The row id stands for the order of receipt.
            return card.id;
    }
    return 0;
}

void SayWhyDark(const CardThumbnail& cell, const std::string& why) {
    cell.grayOutImage->GetInChildren<engine::Text>(true)->text = why;
}

// What a card still lacks that can evolve one day.
std::string ShortForEvolution(const CardData& card) {
    // A card at level 30 of 50 reads "Lv50で進化"; at level 50 the level is no longer the obstacle,
    // so the text speaks of missing materials.
    const int32_t level = card.MasterData()->max_level;
    return card.level < level ? Format("Lv{0}で進化", level) : "素材が不足";
}

void HideBonuses(CardThumbnail& cell) {
    cell.SetExchangePointBonusBadge(false);
    cell.SetDummyEffectBadge(false);
}

}  // namespace

// --- All grids of cards

CardGridController::CardGridController()
    : charaType(IDs::Character),
      attributeType(IDs::Element, ConstsSettings::displayNames),
      rangeType(IDs::Deck_Label_RangeType, rangeLabels),
      rarityType(IDs::Rarity) {}

void CardGridController::SetData(Cards models, Card main) {
    view->SetLayout(view->col, view->row, view->offset, ignoreHardcoding ? view->cellRect : cellRect,
                    ignoreHardcoding ? view->spacing : spacing, view->padding);
    // Set before Fill, because Fill builds the cells at once and dressing them compares with this
    // card.
    mainCard = std::move(main);
    Fill(std::move(models), OrderType::Descending);
}

// The order of the sections in the panel; the list gives its headline to the first one. Place and
// ReturnTo match the saved choices by the same order.
std::vector<ListFilter*> CardGridController::Filters() {
    return {&attributeType, &rangeType, &rarityType, &charaType};
}

// A card has to pass all four filters; within one filter, any chosen value will do.
bool CardGridController::Passes(const CardData& card) const {
    const auto master = card.MasterData();
    return attributeType.Passes(master->element) && rangeType.Passes(master->attack_type) &&
           rarityType.Passes(master->rarity) && charaType.Passes(master->character_id);
}

CardGridController::SortKey CardGridController::KeyBy(SortType type, const CardData& card) const {
    // Descending order turns the value into its complement: rarity 5 becomes -6 and rarity 3
    // becomes -4, so 5 comes first. Element and master id break ties the same way in both
    // directions. The rest of the key is zero, and cards that are still equal keep the order they
    // were handed over in.
    return {Directed(ValueOf(card, type)), card.MasterData()->element, card.master_id};
}

std::span<const IDs> CardGridController::ParameterLabels() const {
    return parameterLabels;
}

CardGridController::Card CardGridController::Current(const CardData& card) const {
    // Looked up anew by row id, for Refresh, which drops a card when this gives none.
    return DataStore::GetCardData(card.id);
}

void CardGridController::Adopt(Thumb& thumb, const Card& shown) {
    auto& cell = static_cast<CardThumbnail&>(thumb);
    // A cell is used again for other cards, so it is dressed at each new one; the call below
    // covers the card it already has.
    cell.OnSetData().Subscribe(this, [this, &cell](const Card& card) { Dress(cell, card); });
    Dress(cell, shown);
}

void CardGridController::Dress(CardThumbnail& cell, const Card& card) const {
    // An empty cell, or a card with id -1, has no values to show below it.
    if (card && card->id != -1)
        cell.UpdateBottomText(static_cast<ParameterType>(parameter), mainCard.get());
}

// --- The player's own

CardThumbListController::Cards CardThumbListController::OwnedCards() {
    // Stays empty while the player's cards have not been loaded.
    Cards owned;
    if (const auto cards = DataStore::CardData())
        for (const auto& [id, card] : *cards)
            owned.push_back(card);
    return owned;
}

CardThumbListController::CardThumbListController()
    : sortType(sortLabels), bonusCardType(IDs::Deck_Sort_Bonus) {}

void CardThumbListController::SetData(Cards models, Card main) {
    // The order has to be set before the base fills the grid, since filling sorts at once. Filters
    // are left alone.
    sortType.chosen = SortType::Rarity;
    CardGridController::SetData(std::move(models), std::move(main));
}

void CardThumbListController::SetCharaType(const std::vector<int32_t>& charaIds) {
    std::vector<PlayerCharaType> characters;
    for (const int32_t id : charaIds)
        characters.push_back(static_cast<PlayerCharaType>(id));
    // An empty list becomes `All` in Choose.
    charaType.Choose(std::move(characters));
}

void CardThumbListController::DropCharaType(const std::vector<PlayerCharaType>& characters) {
    for (const PlayerCharaType character : characters)
        charaType.Drop(character);
}

std::vector<ListFilter*> CardThumbListController::Filters() {
    auto filters = CardGridController::Filters();
    // Put in front, so the bonus section opens the filters in the panel and takes their headline.
    filters.insert(filters.begin(), &bonusCardType);
    return filters;
}

bool CardThumbListController::Passes(const CardData& card) const {
    return PassesBonus(card) && CardGridController::Passes(card);
}

bool CardThumbListController::PassesBonus(const CardData& card) const {
    // Rates of the exchange that stand for a choice; 4 is none of them.
    constexpr std::pair<int, BonusType> rates[] = {{1, BonusType::ExchangeBonus_R},
                                                   {2, BonusType::ExchangeBonus_SR},
                                                   {3, BonusType::ExchangeBonus_SSR},
                                                   {5, BonusType::ExchangeBonus_UR}};
    // Cards without any bonus get through only while the filter stands at `All`. The event choice
    // asks for an effect rate above zero and looks at nothing else.
    if (bonusCardType.IsAll() || (bonusCardType.Has(BonusType::ScenarioEventBonus) && card.effect_rate > 0))
        return true;
    // Otherwise the exchange rate must match a chosen bonus: a card with rate 3 passes if
    // ExchangeBonus_SSR is chosen. Rates missing from the table, such as 0 or 4, match nothing.
    return std::ranges::any_of(rates, [&](const auto& rate) {
        return rate.first == static_cast<int>(card.exchange_point_rate) && bonusCardType.Has(rate.second);
    });
}

// For evolution: a card at the end of its line. Assist cards know no limit break.
bool CardThumbListController::IsLeftOut(const CardData& card) const {
    // If the highest index is 3, a card at evolution level 3 stays and one at level 4 goes. Such a
    // card leaves the grid but remains in SortedData().
    return DisplayMode == CardThumbnail::DisplayMode::Evolution &&
           card.evolution_level > card.MasterData()->EvolutionMaxIndex(!card.IsAssist());
}

// The base writes the value below the cell; what follows depends on the mode, and in the remaining
// modes nothing is added.
void CardThumbListController::Dress(CardThumbnail& cell, const Card& card) const {
    CardGridController::Dress(cell, card);
    if (DisplayMode == CardThumbnail::DisplayMode::Evolution && card) {
        // The explanation is written whatever the state is; it sits on the grey image, so it shows
        // along with that.
        cell.SetEvolutionState(card->GetEvolutionState());
        SayWhyDark(cell, ShortForEvolution(*card));
    } else if (DisplayMode == CardThumbnail::DisplayMode::DeckSupporter) {
        HideBonuses(cell);
    } else if (DisplayMode == CardThumbnail::DisplayMode::Tutorial) {
        // Compared by master id, so each copy of the chosen card stays bright. An empty cell is
        // greyed as well.
        cell.SetGrayOut(!card || card->master_id != TutorialSelectId);
        SayWhyDark(cell, cell.GetCurrentlyInParty() ? "" : "あとで");  // that has a label of its own
    }
}

void CardThumbListController::OnTap(const Card& model, Thumb& thumb) {
    // A card that cannot evolve swallows the tap, so the screen hears nothing of it. An empty cell
    // still passes its tap on.
    if (DisplayMode == CardThumbnail::DisplayMode::Evolution && model &&
        model->GetEvolutionState() == EvolutionState::Unavailable)
        return;
    CardGridController::OnTap(model, thumb);
}

// --- Those that a draw offers

SelectCardThumbListController::SelectCardThumbListController() : sortType(OfferedSortLabels()) {}

void SelectCardThumbListController::SetData(Cards models, Card main) {
    // This sort value belongs to the offered enumeration, and must be set before the base sorts.
    sortType.chosen = SortType::Rarity;
    CardGridController::SetData(std::move(models), std::move(main));
}

CardGridController::SortKey SelectCardThumbListController::KeyOf(const CardData& card) const {
    // The chosen value serves as an index into offeredSorts, so that array and OfferedCardSortType
    // have to change together.
    return KeyBy(offeredSorts[static_cast<size_t>(sortType.chosen)], card);
}

void SelectCardThumbListController::Dress(CardThumbnail& cell, const Card& card) const {
    CardGridController::Dress(cell, card);
    // Unlike the text written by the base, this and the display mode are also set on empty cells.
    HideBonuses(cell);
    cell.SetDisplayMode(CardThumbnail::DisplayMode::Gacha);
}

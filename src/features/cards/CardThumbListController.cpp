#include "features/cards/CardThumbListController.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"

using namespace N7::Data;
using N7::Utils::TextData;
using N7::View::Thumb::ThumbnailListView;
using IDs = TextData::IDs;
using SortType = CardThumbListController::SortType;
using ParameterType = CardThumbListController::ParameterType;
using SettingView = N7::View::Thumb::SettingView;

COMPONENT(CardThumbListController)

namespace {

constexpr engine::Rect cell{{-89, 102}, {178, 204}};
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
const SettingView::Labels<ParameterType> parameterLabels = {{ParameterType::Level, IDs::Level},
                                                            {ParameterType::SP, IDs::Deck_Label_SP},
                                                            {ParameterType::Cost, IDs::Deck_Label_Cost},
                                                            {ParameterType::Hp, IDs::Deck_Label_HP},
                                                            {ParameterType::Attack, IDs::Deck_Label_ATK},
                                                            {ParameterType::Weight, IDs::Deck_Label_Funbari},
                                                            {ParameterType::Speed, IDs::Deck_Label_Speed},
                                                            {ParameterType::Critical, IDs::Deck_Label_Crit}};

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
            return card.id;
    }
    return 0;
}

template <class T>
bool IsAll(const std::vector<T>& list) {
    return list.size() == 1 && list.front() == T::All;
}

template <class T>
bool Has(const std::vector<T>& list, T value) {
    return std::ranges::find(list, value) != list.end();
}

template <class T>
bool Passes(const std::vector<T>& list, int64_t value) {
    return Has(list, T::All) || Has(list, static_cast<T>(value));
}

// Rates of the exchange that stand for a choice; 4 is none of them.
bool PassesBonus(const std::vector<BonusType>& list, const CardData& card) {
    constexpr std::pair<int, BonusType> rates[] = {{1, BonusType::ExchangeBonus_R},
                                                   {2, BonusType::ExchangeBonus_SR},
                                                   {3, BonusType::ExchangeBonus_SSR},
                                                   {5, BonusType::ExchangeBonus_UR}};
    if (Has(list, BonusType::All) || (Has(list, BonusType::ScenarioEventBonus) && card.effect_rate > 0))
        return true;
    return std::ranges::any_of(rates, [&](const auto& rate) {
        return rate.first == static_cast<int>(card.exchange_point_rate) && Has(list, rate.second);
    });
}

// A card at the end of its line. Assist cards know no limit break.
bool CanEvolveNoFurther(const CardData& card) {
    const auto master = card.MasterData();
    return card.evolution_level > master->EvolutionMaxIndex(true) ||
           (card.IsAssist() && card.evolution_level > master->EvolutionMaxIndex(false));
}

}  // namespace

// --- Filters

void CardThumbListController::Filters::FillEmpty() {
    const auto fill = [](auto& list) {
        if (list.empty())
            list.push_back(std::decay_t<decltype(list)>::value_type::All);
    };
    fill(attributeType);
    fill(rangeType);
    fill(rarityType);
    fill(bonusCardType);
    fill(charaType);
}

bool CardThumbListController::Filters::Pass(const CardData& card) const {
    const auto master = card.MasterData();
    return Passes(attributeType, master->element) && Passes(rangeType, master->attack_type) &&
           Passes(rarityType, master->rarity) && PassesBonus(bonusCardType, card) &&
           Passes(charaType, master->character_id);
}

bool CardThumbListController::Filters::AreAll() const {
    return IsAll(attributeType) && IsAll(rangeType) && IsAll(rarityType) && IsAll(bonusCardType) &&
           IsAll(charaType);
}

bool CardThumbListController::CheckInit() const {
    return filters.AreAll();
}

void CardThumbListController::SetCharaType(const std::vector<int32_t>& charaIds) {
    filters.charaType.clear();
    for (const int32_t id : charaIds)
        filters.charaType.push_back(static_cast<PlayerCharaType>(id));
}

// --- Filling

void CardThumbListController::SetData(Cards models, Card main) {
    view->SetLayout(view->col, view->row, view->offset, ignoreHardcoding ? view->cellRect : cell,
                    ignoreHardcoding ? view->spacing : spacing, view->padding);
    data = engine::MakeShared<Cards>(std::move(models));
    filters.FillEmpty();
    sortType = SortType::Rarity;
    parameterType = ParameterType::Level;
    mainCard = std::move(main);
    view->SetMenu(ThumbnailListView::OrderType::Descending);
    view->SetChangeParameter([this] { ShowChangeParameter(); });
    SetThumbnail(data, *thumbnail);
    view->SetOpenListDetailViewButtonText(sortLabels.at(sortType));
    view->SetChangeParameterButtonText(parameterLabels.at(parameterType));
    view->settingView = MakeSettingView();
    ShowNarrowed();
}

void CardThumbListController::Refresh() {
    auto now = engine::MakeShared<Cards>();
    for (const Card& card : *data)
        if (const Card own = card ? DataStore::GetCardData(card->id) : nullptr; own || !card)
            now->push_back(own);
    data = now;
    SetThumbnail(data, *thumbnail);
}

void CardThumbListController::SortData(Cards& cards) const {
    std::ranges::stable_sort(cards, [this](const Card& a, const Card& b) {
        if (!a || !b)
            return !a && b;
        if (const int order = view->GetSortResult(ValueOf(*a, sortType), ValueOf(*b, sortType)))
            return order < 0;
        const auto rest = [](const CardData& card) {
            return std::pair(card.MasterData()->element, card.master_id);
        };
        return rest(*a) < rest(*b);
    });
}

CardThumbListController::Thumbs CardThumbListController::SetThumbnail(const Models& models, Thumb& original) {
    const auto shown = engine::MakeShared<Cards>(*models);
    SortData(*shown);
    std::erase_if(*shown, [this](const Card& card) { return card && !filters.Pass(*card); });
    sortedData.assign(shown->begin() + (!shown->empty() && !shown->front() ? 1 : 0), shown->end());
    if (DisplayMode == CardThumbnail::DisplayMode::Evolution)
        std::erase_if(*shown, [](const Card& card) { return card && CanEvolveNoFurther(*card); });

    const Thumbs cells = BaseThumbnailListController::SetThumbnail(shown, original);
    for (const auto& thumb : cells) {
        auto& cell = static_cast<CardThumbnail&>(*thumb);
        cell.OnSetData().Subscribe(this, [this, &cell](const Card& card) { Dress(cell, card); });
        if (const auto index = static_cast<size_t>(cell.DataIndex()); index < shown->size())
            Dress(cell, (*shown)[index]);
    }
    return cells;
}

void CardThumbListController::Dress(CardThumbnail& cell, const Card& card) const {
    cell.UpdateBottomText(parameterType, mainCard.get());
    switch (DisplayMode) {
        case CardThumbnail::DisplayMode::Evolution:
            if (card)
                cell.SetEvolutionState(card->GetEvolutionState());
            break;
        case CardThumbnail::DisplayMode::DeckSupporter:
            cell.SetExchangePointBonusBadge(false);
            cell.SetDummyEffectBadge(false);
            break;
        case CardThumbnail::DisplayMode::Tutorial:
            cell.SetGrayOut(!card || card->master_id != TutorialSelectId);
            break;
        default:
            break;
    }
}

void CardThumbListController::ShowChangeParameter() {
    parameterType = parameterType == ParameterType::Critical
                        ? ParameterType::Level
                        : static_cast<ParameterType>(static_cast<int>(parameterType) + 1);
    SetThumbnail(data, *thumbnail);
    view->SetChangeParameterButtonText(parameterLabels.at(parameterType));
}

void CardThumbListController::OnTap(const Card& model, Thumb& thumb) {
    if (DisplayMode == CardThumbnail::DisplayMode::Evolution && model &&
        model->GetEvolutionState() == EvolutionState::Unavailable)
        return;
    BaseThumbnailListController::OnTap(model, thumb);
}

// --- The panel

Modal CardThumbListController::MakeSettingView() {
    return ModalObject::CreateModal(view->settingViewTemplate.path)
        ->OnInit(engine::WhenAlive(this,
                                   [this](ModalComponents& parts, const auto&, const auto&) {
                                       sortBefore = sortType;
                                       filtersBefore = filters;
                                       Build(*parts["base"]->FetchComponent<SettingView>());
                                   }))
        ->OnSuccess(engine::WhenAlive(this,
                                      [this](ModalComponents&) {
                                          SetThumbnail(data, *thumbnail);
                                          view->SetOpenListDetailViewButtonText(sortLabels.at(sortType));
                                          ShowNarrowed();
                                      }))
        ->OnCancel(engine::WhenAlive(this, [this] {
            sortType = sortBefore;
            filters = filtersBefore;
        }));
}

void CardThumbListController::Build(SettingView& panel) {
    panel.Clear();
    panel.InsertSortItem<SortType>(
        "", SettingView::SortButton, SettingView::SortColumn, [this](SortType type) { sortType = type; },
        sortType, sortLabels, "表示順");
    AddFilter(panel, IDs::Deck_Sort_Bonus, &Filters::bonusCardType, {}, "絞り込み");
    AddFilter(panel, IDs::Element, &Filters::attributeType, ConstsSettings::displayNames);
    AddFilter(panel, IDs::Deck_Label_RangeType, &Filters::rangeType, rangeLabels);
    AddFilter(panel, IDs::Rarity, &Filters::rarityType);
    AddFilter(panel, IDs::Character, &Filters::charaType);
    panel.SetReset([this, &panel] {
        filters = {};
        filters.FillEmpty();
        Build(panel);
    });
    panel.SetState(!CheckInit());
    onSetupSettingView.Send(&panel);
}

template <class T>
void CardThumbListController::AddFilter(SettingView& panel, IDs title, std::vector<T> Filters::*list,
                                        const SettingView::Labels<T>& labels, const std::string& headLine) {
    constexpr bool areCharacters = std::is_same_v<T, PlayerCharaType>;
    panel.InsertSortItem<T>(
        TextData::Get(title).text,
        areCharacters ? SettingView::CharacterFilterButton : SettingView::FilterButton,
        areCharacters ? SettingView::CharacterFilterColumn : SettingView::FilterColumn,
        [this, &panel, list](T value, bool on) {
            SettingView::Choose(filters.*list, value, on);
            panel.SetToggleState(filters.*list);
            panel.SetState(!CheckInit());
        },
        filters.*list, labels, headLine);
}

void CardThumbListController::ShowNarrowed() {
    if (!narrowText || !narrowImage)
        return;
    narrowText->color.a = CheckInit() ? 0.5f : 1;
    narrowImage->sprite = CheckInit() ? narrowOff : narrowOn;
}

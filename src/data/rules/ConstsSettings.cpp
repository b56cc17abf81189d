/*
 * Collects small lookups shared by many screens: texts, colours and list places for elements and
 * rarities, the master row behind a reward, and a few yes-or-no rules about characters and
 * campaigns. Most answers come from tables or switches in the code. GetMasterData asks the master
 * data store, and IsContainCharacter reads the player's cards, so those two depend on what is
 * loaded when they are called.
 */
#include "data/rules/ConstsSettings.h"

#include <algorithm>

#include "app/text/ConvertUtil.h"
#include "app/text/TextIds.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/GachaTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "data/rules/GameConstants.h"

namespace N7::Data {

using Battle::BattleMain::PlayerCharaType;
using IDs = Utils::TextData::IDs;

namespace {

struct Board {
    int character;
    uint32_t fill, outline;
};
// One row for each character, with the fill and the outline of the name board as packed colours.
// All has no row.
constexpr Board Boards[] = {
    {1, 0xFFADDCFF, 0xD889B9FF},  {2, 0x95D9E6FF, 0x6DB9C6FF},  {3, 0xFDE566FF, 0xC9B649FF},
    {4, 0x83D982FF, 0x62A770FF},  {5, 0xFF7F84FF, 0xD96266FF},  {6, 0xADC0F8FF, 0x8B96C6FF},
    {7, 0xFF9D94FF, 0xD9746EFF},  {8, 0xBF8CF1FF, 0xA275CDFF},  {9, 0x9CC1F1FF, 0x81A0C8FF},
    {10, 0xFEB28DFF, 0xE68A5AFF}, {11, 0xD8D0C3FF, 0x998F84FF}, {12, 0xFE92B8FF, 0xDB6B91FF},
    {13, 0xFCAEDCFF, 0xD889B9FF}, {14, 0xE4E65CFF, 0x8C974CFF}, {15, 0xF1ADFFFF, 0xCC93D8FF},
    {16, 0x677273FF, 0x7F4D66FF}, {17, 0xF5FFFFFF, 0xAECCCCFF}, {18, 0xF9CD64FF, 0xF3A54BFF},
    {19, 0x9BB459FF, 0x7D7F4DFF}, {20, 0xE75EA5FF, 0xB0477DFF}, {21, 0xEDCB88FF, 0xC39C4FFF},
    {22, 0x6DCE6AFF, 0x70B56EFF}, {23, 0xE9E773FF, 0xCECC51FF}, {24, 0xDB93F3FF, 0xB15DCDFF},
    {25, 0xA5DAD9FF, 0x73B6B5FF}, {27, 0xFDFFD8FF, 0x5BA7E2FF}, {28, 0xAD66CBFF, 0x763E8EFF},
    {30, 0xFFB65FFF, 0xD3882FFF}, {31, 0xCA5BCEFF, 0xA5429FFF}, {50, 0xF26EACFF, 0xE33587FF},
    {51, 0x7281F8FF, 0x5565DCFF}, {52, 0xF48120FF, 0xC85C01FF}, {53, 0x58C4ECFF, 0x279FCCFF},
    {54, 0xF5C83EFF, 0xD09D00FF}, {55, 0xA064C2FF, 0x7009AAFF}, {56, 0xD7525EFF, 0xBE2F3CFF},
    {57, 0xACD468FF, 0x8B9441FF}, {58, 0x63BFC5FF, 0x389EA5FF},
};

// The pointer to member picks which of the two colours is read, so fill and outline share one
// search. A character without a row gets a default-constructed Color.
engine::Color BoardColor(PlayerCharaType type, uint32_t Board::*part) {
    const auto* board = std::ranges::find(Boards, static_cast<int>(type), &Board::character);
    if (board == std::end(Boards))
        return {};
    return Utils::ConvertUtil::RGBA2Color(board->*part);
}

// The place is counted in the list that the caller passes, not taken from the enum's own number. A
// rarity that is not in the list gives 0, the same as the first entry, so callers cannot tell the
// two apart.
template <class Rarity, size_t Count>
int PlaceOf(Rarity rarity, const Rarity (&order)[Count]) {
    const auto* place = std::ranges::find(order, rarity);
    return place == std::end(order) ? 0 : static_cast<int>(place - order);
}

}  // namespace

const engine::OrderedMap<Element, IDs> ConstsSettings::displayNames = {
    {Element::All, IDs::All},         {Element::Red, IDs::Element_1},    {Element::Blue, IDs::Element_2},
    {Element::Green, IDs::Element_3}, {Element::Yellow, IDs::Element_4}, {Element::Violet, IDs::Element_5}};

const engine::OrderedMap<Element, engine::Color> ConstsSettings::colors = {
    {Element::All, ColorOf(255, 255, 255)},   {Element::Red, ColorOf(197, 61, 67)},
    {Element::Blue, ColorOf(90, 121, 186)},   {Element::Green, ColorOf(130, 174, 70)},
    {Element::Yellow, ColorOf(230, 180, 34)}, {Element::Violet, ColorOf(136, 72, 152)}};

// Not in numerical order: 15 follows 5, its town mate, and 20 comes after 25, next to 27 and 28 of
// its own town. Characters 50 to 58 are not listed. The vector is filled while the program starts,
// so initialisers of statics in other source files must not count on it.
const std::vector<PlayerCharaType> ConstsSettings::playerCharaTypeSortList = [] {
    std::vector<PlayerCharaType> list;
    for (const int id : {1,  2,  3,  4,  5,  15, 6,  7,  8,  9,  10, 11, 12, 13, 14,
                         16, 17, 18, 19, 21, 22, 23, 24, 25, 20, 27, 28, 30, 31, 100})
        list.push_back(static_cast<PlayerCharaType>(id));
    return list;
}();

std::string ConstsSettings::AttackType2String(int type) {
    // The number is cast unchecked; one that matches no case gives an empty text.
    switch (static_cast<Range>(type)) {
        case Range::Near:
            return Utils::TextData::Get(IDs::Deck_Sort_Near).text;
        case Range::Middle:
            return Utils::TextData::Get(IDs::Deck_Sort_Middle).text;
        case Range::Far:
            return Utils::TextData::Get(IDs::Deck_Sort_Far).text;
        case Range::Assist:
            return Utils::TextData::Get(IDs::Deck_Sort_Assist).text;
        default:
            return "";
    }
}

int ConstsSettings::Element2Index(Element element) {
    // Subtracting 1 gives places in a row only while Red to Violet are numbered without a gap.
    // Anything outside that span gives 0.
    return element >= Element::Red && element <= Element::Violet ? static_cast<int>(element) - 1 : 0;
}

int ConstsSettings::Rarity2Index(CardRarity rarity) {
    using enum CardRarity;
    // MR takes a place here that the other two overloads do not have, so SSR is 4 for a card but 3
    // for an accessory or an item. The lists of icons must follow the same order.
    return PlaceOf(rarity, {N, R, SR, MR, SSR, UR, All});
}

int ConstsSettings::Rarity2Index(AccessoryRarity rarity) {
    using enum AccessoryRarity;
    return PlaceOf(rarity, {N, R, SR, SSR});
}

int ConstsSettings::Rarity2Index(ItemRarity rarity) {
    using enum ItemRarity;
    return PlaceOf(rarity, {N, R, SR, SSR, UR, All});
}

// The id is looked up in the table that belongs to the category, so the same id can mean different
// rows in different categories.
Row<BaseMasterData> ConstsSettings::GetMasterData(ItemCategory category, int64_t itemId) {
    using Store = MasterDataStore;
    switch (category) {
        case ItemCategory::Card:
            return Store::GetCardData(itemId);
        case ItemCategory::Accessory:
            return Store::GetAccessoryData(itemId);
        case ItemCategory::EnhancementItem:
            return Store::GetEnhancementItemData(itemId);
        case ItemCategory::EvolutionItem:
            return Store::GetEvolutionItemData(itemId);
        case ItemCategory::StaminaItem:
            return Store::GetStaminaItemData(itemId);
        case ItemCategory::MiscItem:
            return Store::GetItemData(itemId);
        case ItemCategory::GameCoinPoint:
        case ItemCategory::FriendPoint:
        case ItemCategory::BillingPoint:
            // Points are told apart by category alone; the item id is not used.
            return MasterItemData::Currency(category);
        case ItemCategory::RoomItem:
            Store::GetRoomItemData(itemId);
            return {};
        case ItemCategory::GachaTicket:
            return Store::GetGachaTicketData(itemId);
        case ItemCategory::ClubWoirkingOrder:
            return Store::GetClubWorkingOrder(itemId);
        case ItemCategory::AutoClearTicket:
            return Store::GetAutoClearTicketData(itemId);
        case ItemCategory::BingoOpenItem:
            return Store::GetBingoOpenItemData(itemId);
        case ItemCategory::EventItem:
            return Store::GetEventItemData(itemId);
        case ItemCategory::RecordTitle:
            return Store::GetRecordTitleData(itemId);
        default:
            return {};
    }
}

bool ConstsSettings::IsHighRareItem(const MasterEnhancementItemData& item) {
    // Compares numbers, so each rarity numbered above SSR counts as well.
    return item.rarity >= static_cast<int32_t>(ItemRarity::SSR);
}

bool ConstsSettings::IsContainCharacter(PlayerCharaType type) {
    if (type == PlayerCharaType::All)
        return true;
    // Without card data the answer is false. All is settled before this, so it is true even then.
    const auto cards = DataStore::CardData();
    return cards && std::ranges::any_of(*cards, [=](const auto& entry) {
               // The master row is used without a check, so every card the player holds must have
               // one.
               return entry.second->MasterData()->character_id == static_cast<int64_t>(type);
           });
}

bool ConstsSettings::IsAssistCharacter(PlayerCharaType type) {
    using enum PlayerCharaType;
    // A fixed list that does not look at any card. 28 is in it, while 20 and 27 of the same town
    // are not.
    return type == CAST_18 || type == CAST_19 || type == CAST_21 || type == CAST_28;
}

engine::Color ConstsSettings::GetCharaNameBoardColor(PlayerCharaType type) {
    return BoardColor(type, &Board::fill);
}

engine::Color ConstsSettings::GetCharaNameBoardOutlineColor(PlayerCharaType type) {
    return BoardColor(type, &Board::outline);
}

bool ConstsSettings::CheckBeginnerCampaign(int levelEffect, const MasterChapterData* chapter,
                                           const AbstractMasterStageData* stage) {
    // No effect, or a chapter known to be outside the main scenario, rules the campaign out. A
    // missing chapter does not.
    if (levelEffect == 0 || (chapter && chapter->EventType() != StoryEventType::MainScenario))
        return false;
    // Difficulty counts from 0. With an effect of 5 in a main chapter, difficulty 0 passes and 1
    // fails; with neither chapter nor stage, the effect alone decides.
    return !stage || stage->difficulty == 0;
}

// The bonus is a fraction, not a percentage. It rises by 0.1 from R to SR, SSR and UR, with MR
// halfway between SR and SSR; the remaining rarities add nothing.
float RarityBonus::GetValue(CardRarity rarity) {
    switch (rarity) {
        case CardRarity::R:
            return 0.2f;
        case CardRarity::SR:
            return 0.3f;
        case CardRarity::MR:
            return 0.35f;
        case CardRarity::SSR:
            return 0.4f;
        case CardRarity::UR:
            return 0.5f;
        default:
            return 0;
    }
}

}  // namespace N7::Data

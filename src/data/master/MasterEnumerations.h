#pragma once

#include <cstdint>

#include "engine/base/Members.h"

// The numbers behind these names stand in the tables and travel to the server.
namespace N7::Data {

// `All` of each enumeration is a filter's value; no row has it.
enum class Element : int32_t { Red = 1, Blue, Green, Yellow, Violet, All = 10 };
enum class CardRarity : int32_t { N = 100, R = 200, SR = 300, MR = 350, SSR = 400, UR = 500, All = 600 };
enum class AccessoryRarity : int32_t { N = 100, R = 200, SR = 300, SSR = 400, All = 500 };
enum class ItemRarity : int32_t { N = 100, R = 200, SR = 300, SSR = 400, UR = 500, All = 600 };
enum class Range : int32_t { Near = 1, Middle, Far, Assist, All = 10 };

// Which table, or which balance, a reward's id belongs to.
enum class ItemCategory : int32_t {
    None,
    Card,
    Accessory,
    EnhancementItem,
    EvolutionItem,
    StaminaItem,
    MiscItem,
    RoomItem,
    CharacterScenario,
    CharacterExtraScenario,
    MainScenario,
    MainScenarioQuest,
    SubScenario,
    GameCoinPoint,
    FriendPoint,
    BillingPoint,
    Familiarity,
    CardBackground,
    BraveCoin,
    GachaTicket,
    ClubActivityRequest,
    AdventureBook,
    StackEventPoint,
    BraveSystem,
    BundleAdventureBook,
    ConsumptionResourceItem,
    ExchangePoint,
    EvolutionItemSmall,
    EvolutionItemMiddle,
    EvolutionItemBig,
    ClubWoirkingOrder,
    AutoClearTicket,
    BuffItem,
    InstantStaminaItem,
    PackageItem,
    BingoOpenItem,
    EventItem,
    RecordTitle,
};

ENUM_NAMES(Element, Red, Blue, Green, Yellow, Violet, All)
ENUM_NAMES(CardRarity, N, R, SR, MR, SSR, UR, All)
ENUM_NAMES(AccessoryRarity, N, R, SR, SSR, All)
ENUM_NAMES(ItemRarity, N, R, SR, SSR, UR, All)
ENUM_NAMES(Range, Near, Middle, Far, Assist, All)
ENUM_NAMES(ItemCategory, None, Card, Accessory, EnhancementItem, EvolutionItem, StaminaItem, MiscItem,
           RoomItem, CharacterScenario, CharacterExtraScenario, MainScenario, MainScenarioQuest, SubScenario,
           GameCoinPoint, FriendPoint, BillingPoint, Familiarity, CardBackground, BraveCoin, GachaTicket,
           ClubActivityRequest, AdventureBook, StackEventPoint, BraveSystem, BundleAdventureBook,
           ConsumptionResourceItem, ExchangePoint, EvolutionItemSmall, EvolutionItemMiddle, EvolutionItemBig,
           ClubWoirkingOrder, AutoClearTicket, BuffItem, InstantStaminaItem, PackageItem, BingoOpenItem,
           EventItem, RecordTitle)

}  // namespace N7::Data

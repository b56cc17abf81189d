/*
 * Maps the name of a reply's class to the path its calls go to. The rows stand in one constant
 * table, which All gives out as a span and Of searches through a hash map made from it.
 * Placeholders in braces stay in the path as they are; nothing here fills them in. A row that ends
 * in false says that its call leaves the player's data as it was, and the other rows keep the
 * default of true. Names are compared letter by letter, so an odd spelling such as PushTokenEnity
 * has to be the same in the table and in the class.
 */
#include "data/api/Endpoints.h"

#include <stdexcept>
#include <string>
#include <unordered_map>

namespace N7::Entities {
namespace {

// A new call needs its line here and a class of that name. Two lists have addresses that only the server
// knows: their requests bring them along.
constexpr Endpoint endpoints[] = {
    {"TutorialProgressEntity", "/my/tutorial_progress"},
    {"ArticleEntity", "/articles"},
    {"RegistrationsEntity", "/registrations"},
    {"SessionsEntity", "/sessions", false},
    {"RegulationEntity", "/my/regulation_version"},
    {"HeaderEntity", "/my/header"},
    {"BadgeEntity", "/my/badge"},
    {"BannerEntity", "/banners"},
    {"BuffEntity", "/my/buffs"},
    {"AccessoryListEntity", "/my/accessories"},
    {"AccessoryEnhancementResultEntity", "/my/accessories/{id}"},
    {"MenuUserTransferEntity", "/my/inherited_password"},
    {"InheritedExcuteEntity", "/inherited_executions"},
    {"CooperationIssueEntity", "/portalsite/cooperations"},
    {"CooperationConfirmEntity", "/portalsite/cooperations/confirm"},
    {"CooperationExecuteEntity", "/portalsite/cooperations/execute"},
    {"BraveSystemListEntity", "/my/brave_system/components"},
    {"BraveSystemEnhacementEntity", "/my/brave_system/components/{id}"},
    {"EpisodeEntity", "/my/chapters/{episode_chapter_id}/episodes"},
    {"ChapterEntity", "/my/chapters"},
    {"StageEntity", "/my/chapters/{episode_chapter_id}/episodes/{stage_episode_id}/stages"},
    {"GuestEntity", "/my/supporters"},
    {"CheckBattleTokensEntity", "/check_battle_tokens"},
    {"EventChapterEntity", "/special/chapters"},
    {"EventEpisodeEntity", "/special/chapters/{chapter_stage_id}/episodes"},
    {"EventStageEntity", "/special/chapters/{chapter_stage_id}/episodes/{quest_chapter_id}/stages"},
    {"CardsEntity", "/my/cards"},
    {"EnhancementResultTransactionCreateEntity", "/my/cards/{card_id}/enhancement/transactions"},
    {"EnhancementResultTransactionUpdateEntity",
     "/my/cards/{card_id}/enhancement/transactions/{transaction_id}"},
    {"EvolutionCardResultEntitiy", "/my/cards/{id}/evolution"},
    {"ShopEntity", "/shops"},
    {"StaminaRecoveryTransactionCreateEntity", "/billing_point_shop/stamina_recovery/transactions"},
    {"StaminaRecoveryTransactionUpdateEntity",
     "/billing_point_shop/stamina_recovery/transactions/{stamina_recovery_transaction_id}"},
    {"BoxCapacityTransactionCreateEntity", "/billing_point_shop/enhancement_item_capacity/transactions"},
    {"BoxCapacityTransactionUpdateEntity",
     "/billing_point_shop/enhancement_item_capacity/transactions/{transactionId}"},
    {"ShopProductTransactionCreateEntity",
     "/shops/{shop_product_transaction_shop_id}/products/{shop_product_transaction_product_id}/transactions"},
    {"ShopProductTransactionUpdateEntity",
     "/shops/{shop_product_transaction_shop_id}/products/{shop_product_transaction_product_id}/transactions/"
     "{shop_product_transaction_id}"},
    {"BillingPointShopEntity", "/billing_point_shop"},
    {"PackageItemTransactionCreateEntity", "/billing_point_shop/package/transactions"},
    {"PackageItemTransactionUpdateEntity", "/billing_point_shop/package/transactions/{transaction_id}"},
    {"ExchangeItemListEntity", "/exchange_booths"},
    {"ExchangeItemCreateEntity",
     "/exchange_booths/{exchange_booth_id}/exchange_item/{exchange_booth_item_id}/current"},
    {"ExchangeItemUpdateEntity",
     "/exchange_booths/{exchange_booth_id}/exchange_item/{exchange_booth_item_id}/exchange"},
    {"HavingPointBonusEntity", "/cards/having_point_bonus"},
    {"TradeBoothsEntity", "/trade_booths"},
    {"EventItemBoothsEntity", "/event_item_booths"},
    {"EventBonusCardsEntity", "/cards/event_bonus_cards"},
    {"EventBonusCharacterCardsEntity", "/cards/event_bonus_character_cards"},
    {"GetEventBonusEffectsEntity", "/event_bonus_effects/get_event_bonus_effects"},
    {"IABItemStatsEntity", "/my/billing_point"},
    {"GachaEntity", "/gachas"},
    {"GachaTicketEntity", "/my/gacha_tickets"},
    {"GachaTransactionCreateEntity", "/gachas/{gachaId}/lineups/{lineupId}/transactions"},
    {"GachaTransactionUpdateEntity", "/gachas/{gacha_id}/lineups/{lineup_id}/transactions/{transaction_id}"},
    {"SelectGachaCardsEntity", "/select_gachas/select_gacha_cards"},
    {"UpdateUserSelectEntity", "/select_gachas/update_user_select"},
    {"PresentsEntity", "/my/gifts"},
    {"PresentsHistoryEntity", "/my/gifts/received"},
    {"UpdatePresentEntity", "/my/gifts/{gift_id}"},
    {"PresentBulkEntity", "/my/gifts/bulk"},
    {"FriendEntity", "/my/fellowships"},
    {"DeleteFriendEntity", "/my/fellowships/{user_id}/removal"},
    {"FellowRequestEntity", "/my/fellow_requests"},
    {"UpdateFellowRequestEntity", "/my/fellow_requests/{id}"},
    {"SendFellowRequestEntity", "/users/{user_id}/fellow_requests"},
    {"ClubWorkingSlotEntity", "/my/club_working/slots"},
    {"ClubWorkingOrderEntity", "/my/club_working/orders"},
    {"ClubWorkingStartEntity", "/my/club_working/workings/start"},
    {"ClubWorkingRewardEntity", "/my/club_working/workings/{slot_working_id}/result"},
    {"ClubWorkingForceCompleteTransactionCreateEntity",
     "/my/club_working/workings/{slot_working_id}/transactions"},
    {"ClubWorkingForceCompleteTransactionUpdateEntity",
     "/my/club_working/workings/{slot_working_id}/transactions/{transaction_id}"},
    {"UserInfoEntity", "/users/{user_id}"},
    {"ProfileEntity", "/my/profile"},
    {"LoginBonusEntity", "/my/checkin"},
    {"MissionListEntity", "/my/missions"},
    {"DailyMissionListEntity", "/my/daily_missions"},
    {"MissionUpdateEntity", "/my/missions/{mission_id}"},
    {"DailyMissionUpdateEntity", "/my/daily_missions/{mission_id}"},
    {"MissionADVUpdateEntity", "/my/mission_adventures/{mission_adventure_id}"},
    {"BattlePrepareEntity", "/level_design/quests/{quest_id}/start"},
    {"BattleResultEntity", "/level_design/quests/{quest_id}/finish"},
    {"EnhancementItemsEntity", "/my/enhancement_items"},
    {"EnhancementItemDisposalEntity", "/my/enhancement_items/{id}/disposal"},
    {"StaminaItemsEntity", "/my/stamina_items/"},
    {"StaminaTransactionCreateEntity", "/my/stamina_items/{item_id}/transactions"},
    {"StaminaTransactionUpdateEntity", "/my/stamina_items/{item_id}/transactions/{transaction_id}"},
    {"EvolutionItemsEntity", "/my/evolution_items"},
    {"EventItemsEntity", "/my/event_items"},
    {"EnhancementItemDisposalTransactionCreateEntity", "/my/enhancement_items/{id}/disposal/transactions"},
    {"EnhancementItemDisposalTransactionUpdateEntity",
     "/my/enhancement_items/{id}/disposal/transactions/{transaction_id}"},
    {"AlbumListEntity", "/my/adventure_books"},
    {"AlbumReadEntity", "/my/adventure_books/{id}"},
    {"AlbumBadgeShowEntity", "/my/badge"},
    {"DeckEntity", "/my/decks"},
    {"DeckUpdateEntity", "/my/decks"},
    {"QuestTransactionCreateEntity", "/stages/{stage_id}/transactions"},
    {"QuestTransactionUpdateEntity", "/stages/{quest_id}/transactions/{transaction_id}"},
    {"QuestTransactionResultEntity", "/stages/{quest_id}/transactions/{transaction_id}/result"},
    {"QuestTransactionRetireEntity", "/stages/{quest_id}/transactions/{transaction_id}/retire"},
    {"QuestTransactionDefeatEntity", "/stages/{quest_id}/transactions/{transaction_id}/defeat"},
    {"EventTransactionCreateEntity", "/special/stages/{quest_id}/transactions"},
    {"EventTransactionUpdateEntity", "/special/stages/{quest_id}/transactions/{transaction_id}"},
    {"EventTransactionResultEntity", "/special/stages/{quest_id}/transactions/{transaction_id}/result"},
    {"EventTransactionRetireEntity", "/special/stages/{quest_id}/transactions/{transaction_id}/retire"},
    {"EventTransactionDefeatEntity", "/special/stages/{quest_id}/transactions/{transaction_id}/defeat"},
    {"AutoClearTicketEntity", "/my/auto_clear_tickets"},
    {"WeekdayStaminaRecoveryTransactionCreate", "/billing_point_shop/weekday_stamina_recovery/transactions"},
    {"WeekdayStaminaRecoveryTransactionUpdate",
     "/billing_point_shop/weekday_stamina_recovery/transactions/{id}"},
    {"CharacterFamiliarityEntity", "/my/character_familiarities"},
    {"GameResourceVersionEntity", "/resource_versions/{type/}"},
    {"MasterDataListEntity", ""},
    {"SoundListEntity", ""},
    {"RequirementVersionEntity", "/requirement_version"},
    {"PushTokenEnity", "/my/push_token", false},
    {"DeletePushTokenEnity", "/my/push_token/removal", false},
    {"CampaignEntity", "/campaigns/{campaign_id}/entry"},
    {"ResponseErrorEntity", "/404.html"},
    {"BattleContinueConfirmEntity", "/battle/transaction/validate"},
    {"BattleContinueEntity", "/battle/continue/transactions"},
    {"BattleContinueInfoEntity", "/battle/continue/transactions/{id}"},
    {"AutoPlayClearTransactionCreateEntity", "/special/stages/{stage_id}/auto_clear_transactions"},
    {"AutoPlayClearTransactionResultEntity",
     "/special/stages/{stage_id}/auto_clear_transactions/{transaction_id}"},
    {"CartoonChapterEntity", "/my/cartoon_chapters"},
    {"BingoSheetEntity", "/my/bingo_sheets"},
    {"OpenedBingoSquareEntity", "/my/bingo_sheets/{bingoSheetId}/opened_bingo_squares"},
    {"BingoSheetExchangeEntity", "/my/bingo_sheets/{bingoSheetId}/exchanges"},
    {"ClickCountsEntity", "/click_counts/update_click_counts", false},
    {"RecordTitleEntity", "/my/title_items"},
    {"HomeNoticePopupEntity", "/popups"},
};

}  // namespace

// The span views the table in place, so nothing is copied and the rows come in the order in which
// they are written. A path is no key for them: DeckEntity and DeckUpdateEntity share /my/decks,
// and BadgeEntity and AlbumBadgeShowEntity share /my/badge. Whoever walks the rows must also
// expect an empty path, as MasterDataListEntity and SoundListEntity have one.
std::span<const Endpoint> Endpoint::All() {
    return endpoints;
}

// Looks up one row by the bare class name. "AccessoryEnhancementResultEntity" gives
// /my/accessories/{id} with changesPlayer true, and "SessionsEntity" gives /sessions with false;
// "N7::Deck::DeckEntity" would throw, because the keys have no namespace. The reference leads into
// the static table, so it stays valid for the whole run and the caller may keep it. Some requests
// build a longer path themselves: the row of DeckEntity says /my/decks, while ApiFullURL of its
// request adds the id of the deck.
const Endpoint& Endpoint::Of(std::string_view entity) {
    // The lambda runs once, at the first call, and later calls only search the finished map. C++
    // lets other threads wait while a local static is being made, so two first calls at the same
    // time still build one map, and searching a const map from several threads needs no lock. If
    // the making throws, for want of memory say, the next call tries again. As a local, the map
    // also doesn't depend on the order in which globals of other files are set up.
    static const auto table = [] {
        // Keys are views and values are pointers, so the map holds neither the names nor the rows
        // themselves. That works because the names are string literals and the table has static
        // storage, so both outlive the map. Rows kept in a container that can grow or end would
        // leave dangling pointers here.
        std::unordered_map<std::string_view, const Endpoint*> made;
        // The loop variable has to be a reference: with a copy, the stored address would be that
        // of a local that ends with each turn. emplace keeps what is already there, so if a name
        // stood in the table twice, the first row would count and the second would be passed over
        // silently. Names must therefore be unique, though paths need not be.
        for (const Endpoint& endpoint : endpoints)
            made.emplace(endpoint.entity, &endpoint);
        return made;
    }();
    const auto found = table.find(entity);
    // Must come before the dereference below, since end() leads to no row. A missing row throws,
    // so it can't be mistaken for a row with an empty path: "SoundListEntity" is found and gives
    // "", while an unknown name ends here, with that name in the message.
    if (found == table.end())
        throw std::out_of_range("no path for " + std::string(entity));
    return *found->second;
}

}  // namespace N7::Entities

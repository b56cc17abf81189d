#pragma once

#include "data/api/Shop.h"
#include "data/player/AccessoryData.h"
#include "data/player/CardData.h"

// Draws: what is on offer, tickets, the two steps of a draw, and the choice of a select draw.
namespace N7::Gacha {

using Data::ConsumptionResourceId;

enum class Kind : int32_t { Billing, Friend, Limited, Ticket };
ENUM_NAMES(Kind, Billing, Friend, Limited, Ticket)

enum class SkipType : int32_t { None, SR_Skip };
ENUM_NAMES(SkipType, None, SR_Skip)

// One way of drawing a product: a button of its page.
struct Lineup {
    int64_t id = 0;
    bool consumable = false;  // he can pay it now
    bool has_right = false;   // for the daily and the free draw
    ConsumptionResourceId consumption_resource_id{};
    int32_t consumption_amount = 0, lot_count = 0;
    std::string button_title, button_extra;
    std::optional<int32_t> played_count;
    bool has_bonus = false;
    std::string bonus_description;

    bool IsPaidWith(ConsumptionResourceId resource) const { return consumption_resource_id == resource; }
    bool IsFreePlay() const;
    bool TakesTickets() const;
    bool LacksPoints() const;  // its button can be pressed, but starts no draw
    int DisplayConsumptionAmount() const;
    bool GachaButtonEnable() const;
    std::string ToString() const;

    RECORD(Lineup, id, consumable, has_right, consumption_resource_id, consumption_amount, lot_count,
           button_title, button_extra, played_count, has_bonus, bonus_description)
};

struct PickupContent {
    Data::ItemCategory item_category_id{};
    int64_t master_id = 0;
    RECORD(PickupContent, item_category_id, master_id)
};

struct SelectGachaCardsEntity : Entities::BaseEntity<SelectGachaCardsEntity> {
    struct card {
        int32_t content_id = 0, select_id = 0;
        RECORD(card, content_id, select_id)
    };
    struct selected_card {
        int32_t content_id = 0;
        RECORD(selected_card, content_id)
    };
    struct content {
        int32_t gacha_id = 0;
        std::vector<card> cards;  // none once the choice is fixed
        std::vector<selected_card> selected_cards;
        int32_t select_count = 0;
        bool special_select = false;  // the choice can be changed after a draw too
        RECORD(content, gacha_id, cards, selected_cards, select_count, special_select)
    };
    std::vector<content> contents;
    RECORD(SelectGachaCardsEntity, contents)

    // It is asked for only where there is such a draw.
    void OnReceived() const {
        if (contents.empty())
            throw engine::DataError("there are no cards to choose from");
    }
};

struct GachaProductData {
    int64_t id = 0;
    std::string name, description;
    int64_t start_at = 0, end_at = 0;
    int32_t order = 0;
    SkipType skip_type{};
    int64_t banner_id = 0;
    Kind kind{};
    std::string detail_url, caution_url, popup_se_name;
    std::vector<Lineup> lineups;
    PickupContent pickup_content;
    int32_t special_get_count = 0, user_get_count = 0, get_down_count = 0, select_count = 0;
    std::string count_down_gacha, select_gacha, special_select, no_display_end_at;  // "1": yes
    SelectGachaCardsEntity::content selectGachaContent;                             // filled by the screen

    std::string ToString() const;

    RECORD(GachaProductData, id, name, description, start_at, end_at, order, skip_type, banner_id, kind,
           detail_url, caution_url, popup_se_name, lineups, pickup_content, special_get_count, user_get_count,
           get_down_count, select_count, count_down_gacha, select_gacha, special_select, no_display_end_at,
           hidden(selectGachaContent))
};

struct MasterGachaTicketData;

struct GachaTicketData {
    int32_t id = 0, master_id = 0;
    int64_t expired_at = 0;
    ConsumptionResourceId consumption_resource_id{};
    int64_t gacha_id = 0;

    Data::Row<MasterGachaTicketData> MasterData() const;
    std::string ToString() const;

    RECORD(GachaTicketData, id, master_id, expired_at, consumption_resource_id, gacha_id)
};

// How the show hints at the best that was drawn.
struct AnimationEffectData {
    int32_t back_effect = 0, chara_appear = 0, color_before = 0, color_after = 0;
    std::string ToString() const;
    RECORD(AnimationEffectData, back_effect, chara_appear, color_before, color_after)
};

struct AnimationItemData {
    int64_t id = 0, master_id = 0;
    int32_t item_category_id = 0;
    bool is_new = false;
    int32_t initial_rarity_kind = 0;  // what its lantern promises at first
    int32_t curtain_color = 0, visible_message_effect = 0;

    bool IsCard() const { return item_category_id == 1; }
    bool IsAccessory() const { return item_category_id == 2; }
    void SetParams(int64_t masterId, Data::ItemCategory category, bool isNew);
    std::string ToString() const;

    RECORD(AnimationItemData, id, master_id, item_category_id, is_new, initial_rarity_kind, curtain_color,
           visible_message_effect)
};

// What the show and the result screen are handed.
struct GachaResultData {
    AnimationEffectData animation;
    std::vector<AnimationItemData> items;
    int64_t gacha_id = 0;
    std::vector<Data::AccessoryData> accessory_data;
};

// A charm as it was and as a draw left it.
struct AccessoryDiff {
    Data::AccessoryData before, after;
};

struct GachaEntity : Entities::BaseEntity<GachaEntity> {
    std::vector<GachaProductData> gachas;
    RECORD(GachaEntity, gachas)
};

struct GachaTicketEntity : Entities::BaseEntity<GachaTicketEntity> {
    std::vector<GachaTicketData> gacha_tickets;
    RECORD(GachaTicketEntity, gacha_tickets)
};

struct GachaTransactionCreateEntity : Entities::BaseEntity<GachaTransactionCreateEntity> {
    struct Request {
        struct Lots {
            int32_t lot_count = 0;
            RECORD(Lots, lot_count)
        };
        int64_t gachaId = 0, lineupId = 0;
        Lots transaction;
        int32_t animation_revision = 2;
        RECORD(Request, gachaId, lineupId, transaction, animation_revision)
    };
    struct Transaction {
        int64_t id = 0, gacha_id = 0;
        RECORD(Transaction, id, gacha_id)
    };
    Transaction transaction;
    RECORD(GachaTransactionCreateEntity, transaction)
};

struct GachaTransactionUpdateEntity : Entities::BaseEntity<GachaTransactionUpdateEntity> {
    struct Request {
        int64_t transaction_id = 0, lineup_id = 0, gacha_id = 0;
        RECORD(Request, transaction_id, lineup_id, gacha_id)
    };
    struct Results {
        AnimationEffectData animation;
        std::vector<AnimationItemData> items;
        std::vector<Data::CardData> update_cards;  // as they are afterwards
        RECORD(Results, animation, items, update_cards)
    };
    Results gacha_results;
    RECORD(GachaTransactionUpdateEntity, gacha_results)

    void OnReceived() const;  // refuses one without results: the player has paid for some
};

struct UpdateUserSelectEntity : Entities::BaseEntity<UpdateUserSelectEntity> {
    struct Request {
        int64_t gacha_id = 0;
        std::vector<int64_t> select_ids;
        RECORD(Request, gacha_id, select_ids)
    };
    RECORD(UpdateUserSelectEntity)
};

}  // namespace N7::Gacha

/*
 * Describes what the home screen and its bars take from the server, from the player's points and
 * stamina to badges, banners, buffs and popups, and two calls that send something of their own: a
 * campaign link and tap counts. Members start as zero, false or empty, so a field that was not
 * filled reads as nothing. HasPlayer builds on that to tell an untouched header from a player's.
 */
#pragma once

#include "data/api/BaseEntity.h"

// What the header, the footer and the home screen show.

namespace N7::Entities {

struct HeaderEntity : BaseEntity<HeaderEntity> {
    // Times are Unix seconds. Experience counts from the first level on.
    struct HeaderData {
        // The plain and the weekday stamina are two sets of the same five fields: amount, maximum,
        // excess, recovery seconds and the time when it is full.
        int32_t billing_point = 0, exceeded_stamina = 0, exceeded_weekday_stamina = 0, exp = 0,
                friend_point = 0, level = 0, max_stamina = 0, max_weekday_stamina = 0, money = 0,
                next_level_exp = 0, stamina = 0, stamina_recovery_second = 0, weekday_stamina = 0,
                weekday_stamina_recovery_second = 0, brave_coin = 0, enhancement_item_capacity = 0;
        // The two times need 64 bits, as Unix seconds pass the 32-bit limit of 2147483647 in 2038.
        int64_t stamina_full_recover_at = 0, weekday_stamina_full_recover_at = 0, exchange_point = 0;
        // is_level_effect is a number in spite of its name.
        int32_t title_item_id = 0, is_level_effect = 0;
        RECORD(HeaderData, billing_point, exceeded_stamina, exceeded_weekday_stamina, exp, friend_point,
               level, max_stamina, max_weekday_stamina, money, next_level_exp, stamina,
               stamina_full_recover_at, stamina_recovery_second, weekday_stamina,
               weekday_stamina_full_recover_at, weekday_stamina_recovery_second, brave_coin,
               enhancement_item_capacity, exchange_point, title_item_id, is_level_effect)
    };
    // Untouched, it has level 0 and max_stamina 0, which HasPlayer takes for no player. One of
    // them above 0 is enough for a player.
    HeaderData header;
    bool is_tobble = false;  // the mascot visits
    RECORD(HeaderEntity, header, is_tobble)

    bool HasPlayer() const { return header.level > 0 || header.max_stamina > 0; }
};

struct BadgeEntity : BaseEntity<BadgeEntity> {
    struct BadgeData {
        bool has_complete_mission = false, has_complete_daily_mission = false, has_present = false,
             has_fellow_request = false, has_complete_club_working = false;
        bool has_exchangeable_bingo = false;
        int64_t end_at_exchange = 0, end_at_event = 0, end_at_playback_event = 0, end_at_collab_event = 0;
        int32_t new_title = 0;
        // Holds a list for each key, and a list may be empty, so an entry alone does not prove
        // that there are new categories.
        engine::OrderedMap<std::string, std::vector<int32_t>> new_album_categories;
        RECORD(BadgeData, has_complete_mission, has_complete_daily_mission, has_present, has_fellow_request,
               has_complete_club_working, end_at_exchange, has_exchangeable_bingo, end_at_event, new_title,
               end_at_playback_event, end_at_collab_event, new_album_categories)
    };
    BadgeData badge;
    RECORD(BadgeEntity, badge)
};

struct BannerEntity : BaseEntity<BannerEntity> {
    // Leads to a screen of the game, or to a web page.
    struct Banner {
        int64_t image_id = 0;
        // The type allows both to be set or both to be empty, so what reads a banner has to settle
        // which goes first.
        std::string transition_screen_kind, transition_url;
        RECORD(Banner, image_id, transition_screen_kind, transition_url)
    };
    std::vector<Banner> banners;
    RECORD(BannerEntity, banners)
};

struct BuffEntity : BaseEntity<BuffEntity> {
    struct BuffData {
        int64_t master_id = 0;
        int64_t end_at = 0;
        RECORD(BuffData, master_id, end_at)
    };
    std::vector<BuffData> buffs;
    RECORD(BuffEntity, buffs)
};

struct HomeNoticePopupEntity : BaseEntity<HomeNoticePopupEntity> {
    struct Popup {
        int32_t id = 0, image_id = 0, display_type = 0;
        RECORD(Popup, id, image_id, display_type)
    };
    std::vector<Popup> popups;
    RECORD(HomeNoticePopupEntity, popups)
};

// A link from outside takes part in a campaign.
struct CampaignEntity : BaseEntity<CampaignEntity> {
    struct Request {
        std::string campaign_id, token;
        RECORD(Request, campaign_id, token)
    };
    struct Responce {
        // The same pair of fields as in a Banner.
        std::string transition_screen_kind, transition_url;
        RECORD(Responce, transition_screen_kind, transition_url)
    };
    Responce campaign;
    RECORD(CampaignEntity, campaign)
};

enum class ObjectType : int32_t {
    // The rest count on from 1, up to GachaDetailsButton with 6, so 0 is no ObjectType. A value
    // put in between would shift those after it.
    GachaBanner = 1,
    EventBanner,
    ShopBanner,
    CampaignBanner,
    GachaSceneButton,
    GachaDetailsButton
};

// Counts taps on an ObjectType.
struct ClickCountsEntity : BaseEntity<ClickCountsEntity> {
    struct Request {
        int32_t no = 0;
        engine::OrderedMap<std::string, int64_t> param;
        RECORD(Request, no, param)
    };
    // Nothing is taken from the reply.
    RECORD(ClickCountsEntity)
};

}  // namespace N7::Entities

#include "data/api/Home.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "server/Calls.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/daily/CheckIn.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"

// What home advertises: banners, popups and campaigns.

using namespace N7::Entities;
using N7::Data::MasterDataStore;

namespace server {
namespace {

struct Notice {
    int32_t id = 0, image_id = 0, display_type = 0;
    int64_t card = 0, special_chapter_id = 0;  // the stamp card and the event that it promises, if any
    RECORD(Notice, id, image_id, display_type, card, special_chapter_id)
};

struct Campaign {
    std::string name, token;  // as in its link
    std::vector<Item> rewards;
    std::string screen;
    RECORD(Campaign, name, token, rewards, screen)
};

struct Entries {
    static constexpr auto key = "campaigns";
    std::vector<std::string> names;
    RECORD(Entries, names)
};

const Table<BannerEntity::Banner> banners{"home/banners"};
const Table<Notice> popups{"home/popups"};
const Table<Campaign> campaigns{"home/campaigns"};

// Without those of events that don't run.
Reply GetBanners(Call& call) {
    BannerEntity reply{.banners = banners.All()};
    for (const auto& event : MasterDataStore::GetAllChapterData(true))
        if (!IsRunning(call, *event))
            std::erase_if(reply.banners,
                          [&](const auto& banner) { return banner.image_id == event->image_id; });
    return reply;
}

// On a new device the game shows them all as if he were new.
Reply GetPopups(Call& call) {
    HomeNoticePopupEntity reply;
    for (const Notice& notice : popups) {
        const auto event = MasterDataStore::GetChapterData(notice.special_chapter_id, true);
        if ((!notice.card || !HasFilledCard(*call.player, notice.card)) &&
            (!event || IsRunning(call, *event)))
            reply.popups.push_back({notice.id, notice.image_id, notice.display_type});
    }
    return reply;
}

// Rewards the first entry only.
Reply Enter(Call& call) {
    const auto campaign = std::ranges::find(campaigns, call.ids.at(0), &Campaign::name);
    if (campaign == campaigns.end() || campaign->token != call.Read<CampaignEntity::Request>().token)
        throw Refusal(400, "A0120", "このキャンペーンは見つかりませんでした。");
    auto& entered = call.player->Part<Entries>().names;
    if (!std::ranges::count(entered, campaign->name)) {
        entered.push_back(campaign->name);
        for (const Item& reward : campaign->rewards)
            SendPresent(call, reward, "キャンペーン参加のお礼です。");
    }
    return CampaignEntity{.campaign = {campaign->screen, ""}};
}

const Calls notices{
    {"GET /banners", GetBanners}, {"GET /popups", GetPopups}, {"POST /campaigns/{id}/entry", Enter}};

}  // namespace
}  // namespace server

/*
 * Fills single rows with hand-made records and compares what a player would read on them with one
 * line of words. The tests open the home screen first, because Make hangs its copy below the
 * visible Canvas. Each case then gets a row of its own and a record, and Read flattens the row
 * into texts and sign names, in brackets where a control is locked. Read waits for calm before it
 * looks, so the record has to be set before it is called. The places in a party are the exception:
 * they are told by which of their pictures are active.
 */
#include <gtest/gtest.h>

#include "app/time/UnixTime.h"
#include "data/player/ClubWorkingData.h"
#include "engine/controls/Control.h"
#include "engine/scene/Layout.h"
#include "features/club/SlotView.h"
#include "features/common/CardDetailParts.h"
#include "features/daily/LoginBonusSlot.h"
#include "features/decks/views/DeckPairView.h"
#include "features/familiarity/FamiliaritySelectPairPage.h"
#include "features/missions/MissionNodeView.h"
#include "features/presents/PresentBoxNodeView.h"
#include "features/quests/event/RewardListView.h"
#include "play/Sight.h"
#include "server/Calendar.h"
#include "server/account/Beginning.h"
#include "tests/play/Home.h"

// What a player reads on a row in each state of its record. No two values of a record are the same, so that
// none can stand in another's place.

using namespace N7::Data;
using server::Day;

namespace {

// The fixture is built anew for each test, so every test has its own play and server, and no row
// is left over from another test.
class RowStates : public testing::Test {
protected:
    // A copy of the template's part of that class, on the screen.
    template <class Row>
    static Row& Make(const std::string& path) {
        // Only the node that bears the Row is copied, not the whole template. So two tests can
        // take different parts out of the same CardDetailView. The path must lead to a template
        // with such a part, since the result is used at once.
        const engine::Node& original = *engine::FindTemplate(path)->GetInChildren<Row>(true)->node;
        engine::Node& copy = engine::Instantiate(original, play::FindVisible("Canvas"));
        copy.SetActive(true);
        return *copy.Get<Row>();
    }

    // Its texts and signs in the order of the layout. What can't be pressed is in brackets.
    std::string Read(const engine::Node& row) {
        // Waits first, so that whatever SetData leaves for later frames is on the row before it is
        // read.
        play.UntilCalm();
        std::string words;
        engine::Visit(row, false, [&](engine::Node& part) {
            std::string word;
            if (const auto* text = part.Get<engine::Text>())
                word = engine::Text::WithoutMarks(text->text);
            // A node with both a text and a sign counts as the sign, since this word replaces the
            // one above. Pictures with no alpha are skipped, and so are those that are no sign,
            // such as plain backgrounds.
            if (const auto* image = part.Get<engine::Image>();
                image && image->color.a > 0 && IsSign(image->sprite))
                word = image->sprite->name;
            // The control may sit on the part itself or further up, so a button's label is put in
            // brackets along with its button: a reported mission reads "(報告済み)".
            const auto* control = part.GetInParents<engine::Control>();
            // Parts without a word add nothing, not even a space, so the expected words never hold
            // a gap for an empty text.
            if (!word.empty())
                words += (words.empty() ? "" : " ") +
                         (control && !control->interactable ? "(" + word + ")" : word);
            // False lets the visit go on to the parts that follow.
            return false;
        });
        return words;
    }

    SettledPlay play;

private:
    // A sign is known by a piece of its sprite's name: "stamp" finds both daily/stamp and
    // map/stamp, "icon/" finds icon/lock and icon/charm. An Image without a sprite is no sign. A
    // new kind of sign has to be added here before Read can tell it.
    static bool IsSign(const engine::Sprite& sprite) {
        static const std::vector<std::string> signs{"stamp", "star", "icon/", "small_idle"};
        return sprite && std::ranges::any_of(signs, [&](const std::string& sign) {
                   return sprite->name.find(sign) != std::string::npos;
               });
    }
};

}  // namespace

TEST_F(RowStates, Presents) {
    using namespace N7::Present;
    play.OpenHome();
    const int64_t now = N7::Utils::UnixTime::Now();
    // The limit has 60 seconds to spare. With exactly three days, the time that passes before the
    // row is read would leave less than that, and the row could no longer say 残り 3日.
    const int64_t came = now - 9 * Day, taken = now - 2 * Day, end = now + 3 * Day + 60;
    // The expected dates go through the game's own conversion, so the test holds in whatever time
    // zone it runs.
    const auto moment = [](int64_t time) {
        return N7::Utils::UnixTime::FromUnixTime(time).ToString("yyyy.MM.dd. HH:mm");
    };
    // The limit is left at its default here, which the row words as なし.
    const PresentData present{.title = "お礼",
                              .name = "まめ",
                              .reception_at = came,
                              .quantity = 7,
                              .item_category_id = ItemCategory::GameCoinPoint};
    // The received present keeps the same limit as the limited one, and yet its row must show only
    // the day it was taken: once received, the limit no longer matters.
    PresentData limited = present, received = present;
    limited.receivable_at = received.receivable_at = end;
    received.received_at = taken;
    received.type = PresentType::History;
    const std::string start = "まめ × 7 お礼 ";
    for (const auto& [record, words] :
         {std::pair(present, "届いた日   " + moment(came) + " なし 受取期限 受け取る"),
          {limited, "届いた日   " + moment(came) + " 受取期限   残り 3日 受け取る"},
          {received, "受け取った日   " + moment(taken)}}) {
        auto& row = Make<PresentBoxNodeView>("Layouts/Prefabs/PresentBox/PresentBoxNode");
        row.SetData(record);
        EXPECT_EQ(Read(*row.node), start + words);
    }
}

TEST_F(RowStates, Missions) {
    using namespace N7::Mission;
    play.OpenHome();
    // With 3 of 8 done, a place to go to gives the button 挑戦, and an empty place gives no button.
    // At 8 of 8 the same button says 報告 instead. The last case is both reported and daily: the
    // rank 2 is gone, the button's word is in brackets and the stamp comes last.
    const struct {
        int32_t progress;
        bool reported;
        const char* where;
        MissionCategory category;
        const char* words;
    } cases[] = {{3, false, "gacha", MissionCategory::Normal, "2 ひこう 3/8 コインx500 挑戦"},
                 {3, false, "", MissionCategory::Normal, "2 ひこう 3/8 コインx500"},
                 {8, false, "gacha", MissionCategory::Normal, "2 ひこう 8/8 コインx500 報告"},
                 {8, true, "gacha", MissionCategory::Daily, "ひこう 8/8 コインx500 (報告済み) daily/stamp"}};
    for (const auto& [progress, reported, where, category, words] : cases) {
        auto& row = Make<MissionNodeView>("Layouts/Prefabs/Mission/MissionBox");
        row.SetData({.title = "ひこう",
                     .rank = 2,
                     .transition_screen_kind = where,
                     .progress = progress,
                     .max_progress = 8,
                     .reported = reported,
                     .rewards = {{ItemCategory::GameCoinPoint, 0, 500}}},
                    category);
        EXPECT_EQ(Read(*row.node), words);
    }
}

TEST_F(RowStates, DaysOfAStampCard) {
    play.OpenHome();
    // Status 0 is a day without a stamp; 1 and 2 look the same on the card.
    for (const auto& [status, words] :
         {std::pair(0, "6日目 40"), {1, "6日目 40 daily/stamp"}, {2, "6日目 40 daily/stamp"}}) {
        auto& day = Make<LoginBonusSlot>("Layouts/Prefabs/LoginBonus/LoginBonusSlot");
        // The fields are given by position: 40 is read as the amount and the last one, 6, as the
        // day. The status is added to the failure message because two of the cases expect the same
        // words.
        day.SetupData({static_cast<int32_t>(ItemCategory::GameCoinPoint), 40, 0, status, 6});
        EXPECT_EQ(Read(*day.node), words) << status;
    }
}

TEST_F(RowStates, RewardsOfAnEvent) {
    play.OpenHome();
    for (const auto& [isReceived, words] :
         {std::pair(false, "400 pt コイン × 70"), {true, "400 pt コイン × 70 map/stamp 獲得"}}) {
        auto& row = Make<N7::Event::RewardNodeView>("Layouts/Prefabs/Event/RewardNodeView");
        // A new record for each pass. The row reads コイン from the content's type and id together,
        // 70 from the quantity and 400 from the points needed.
        N7::Event::RewardRow record{.isReceived = isReceived};
        record.reward.need_point = 400;
        record.reward.quantity = 70;
        record.reward.content_id = 4;
        record.reward.content_type = "ConsumptionResourceItem";
        row.SetData(record);
        EXPECT_EQ(Read(*row.node), words);
    }
}

TEST_F(RowStates, PotentialOfACard) {
    play.OpenHome();
    constexpr auto detail = "Layouts/Prefabs/Modal/Card/CardDetailView";
    // The star comes with the fifth point and stays beyond it. The count itself isn't cut off at
    // the limit, so 7 reads as 7/5.
    for (const auto& [potential, words] :
         {std::pair(0, "0/5"), {4, "4/5"}, {5, "5/5 ui/star"}, {7, "7/5 ui/star"}}) {
        CardData card(300012);
        card.potential = potential;
        auto& bar = Make<N7::Card::RewardPotentialDisplay>(detail);
        bar.SetData(card);
        EXPECT_EQ(Read(*bar.node),
                  std::string("覚醒値 覚醒値が5になると、道守からお礼のお守りが届きます ") + words);
    }
}

// A supporter comes with the first evolution, and then a charm with each; cards of the highest rarity have
// room for a second supporter.
TEST_F(RowStates, PlacesAroundACard) {
    constexpr int64_t first = 900;
    // The cards 900 to 904 are of the kinds 400020 to 400024, one for each step of evolution. They
    // are put in before home is opened, so that the client knows them when the party view asks by
    // card id.
    play.server.Change([](server::Game& game) {
        auto& cards = game.players.begin()->second.cards;
        for (int64_t step = 0; step < 5; ++step)
            cards[first + step] = server::MakeCard(first + step, 400020 + step, 1);
    });
    play.OpenHome();
    // The two views have different orders. The detail shows both supporters and then both charms;
    // the party list below asks for the supporter, the two charms and the second supporter last.
    // So the fifth step changes the second word of one and the last word of the other.
    const struct {
        const char *inDetail, *openInParty;
    } cases[] = {{"icon/lock icon/lock icon/lock icon/lock", ""},
                 {"icon/partner icon/lock icon/lock icon/lock", "Supporter "},
                 {"icon/partner icon/lock icon/charm icon/lock", "Supporter Charm1 "},
                 {"icon/partner icon/lock icon/charm icon/charm", "Supporter Charm1 Charm2 "},
                 {"icon/partner icon/partner icon/charm icon/charm", "Supporter Charm1 Charm2 Slot "}};
    for (int64_t step = 0; step < 5; ++step) {
        auto& places = Make<N7::Card::SupportSlotDisplay>("Layouts/Prefabs/Modal/Card/CardDetailView");
        // The detail is built from the kind of card, while UpdateSlotLock below takes the id of
        // the player's own card: at step 2 these are 400022 and 902.
        places.SetData(CardData(400020 + step));
        EXPECT_EQ(Read(*places.SlotContainer), cases[step].inDetail);
        auto& pair = Make<N7::Deck::DeckPairView>("Deck/PairView");
        pair.UpdateSlotLock(first + step);
        // A place counts as open when its picture for an unused slot is active, with all its
        // parents. Each name brings a space after it, so the expected words end in one, too.
        std::string open;
        for (const auto& slot :
             {pair.supporterSlot, pair.accessorySlot.at(0), pair.accessorySlot.at(1), pair.supportHelperSlot})
            if (slot->unusedImage->node->IsActiveInTree())
                open += slot->node->name + " ";
        EXPECT_EQ(open, cases[step].openInParty);
    }
}

TEST_F(RowStates, Errands) {
    play.OpenHome();
    const auto now = N7::Utils::UnixTime::Now();
    // Two finish times make two states out of the same record: one still ahead is an errand under
    // way, one that is past is an errand to be rewarded.
    const auto errand = [](int64_t end) {
        const auto slot = engine::MakeShared<ClubWorkingSlotData>();
        slot->club_working_id = 5;
        slot->club_order_master_id = 3;
        slot->finishment_time = end;
        slot->primary_user_card_id = 1;
        slot->secondary_user_card_id = 2;
        return slot;
    };
    // The title comes from the order, the two idle figures from cards 1 and 2. A slot with no
    // errand shows none of this.
    const std::string pair = "霧の夜の見回り chara/01/small_idle chara/02/small_idle ";
    for (const auto& [slot, words] :
         {std::pair(engine::MakeShared<ClubWorkingSlotData>(),
                    std::string("空いている活動枠 依頼書を選んで、\nふたりを送りだしましょう。 依頼を選ぶ")),
          {errand(now + 125 * 60), pair + "あと2時間4分 だよ ようすを見る"},
          {errand(now - 1), pair + "報酬を受け取る 活動完了"}}) {
        auto& view = Make<N7::ClubWorking::SlotView>("Club/Slot");
        view.SetData(slot);
        EXPECT_EQ(Read(*view.node), words);
    }
}

TEST_F(RowStates, Pairs) {
    play.OpenHome();
    for (const auto& [isBest, words] : {std::pair(false, ""), {true, " 1"}}) {
        auto& row = Make<N7::Familiarity::FamiliarityPairItemView>("Familiarity/Pair");
        // Rank and assist level differ, so that a mix-up of the two levels would show. The 120
        // points are in the record but not among the words, and a best friend adds a 1 at the end.
        N7::Familiarity::PairInfo pair(1, 2);
        pair.fam =
            engine::MakeShared<FamiliarData>(FamiliarData{.familiarity = 120, .rank = 5, .assist_level = 7});
        pair.bestFriend = isBest;
        row.SetData(pair);
        EXPECT_EQ(Read(*row.node), std::string("霧笛ソラネ なかよし度 Lv. 5 アシスト Lv. 7") + words);
    }
}

#pragma once

#include "battle/kernel/MessageDispatcher.h"
#include "server/account/Beginning.h"
#include "server/battle/Party.h"
#include "server/battle/Stages.h"
#include "server/decks/Decks.h"
#include "tests/battle/Arena.h"

// The game's own stages, fought on auto without pictures:
//
//     const auto outcome = AutoFight{.stage = 10101, .party = Party::First, .seed = 7}.Run();

enum class Party {
    First,    // as a new player has it
    Evolved,  // the same three, evolved once, at their highest level, with supporters
    Grown,    // SR and SSR cards at level 40, with supporters; others for each seed, as elements decide much
    Random,   // any four pairs, who also use their special attacks as soon as they can
};

struct AutoFight {
    int64_t stage = 0;
    Party party = Party::First;
    uint64_t seed = 1;
    int speed = 0;                             // the player's setting, from 0 to 2
    bool shown = false;                        // with the real views in place of their plain twins
    std::function<void(BattleSetUp&)> change;  // of the stage as it was drawn
    std::function<void(Arena&)> orders;        // each second, in place of the automatic ones
    std::function<void()> watch;               // called in each frame, also for a moment after the end

    struct Outcome {
        bool won = false;
        float seconds = 0;  // of the battle's own clock
        int treeHp = 0;
        int stuckTelegrams = 0;  // refused for longer than a revival takes
        std::string log;
    };

    // Throws when the battle does not end within ten minutes.
    Outcome Run() const {
        Arena arena(seed);
        if (shown)
            arena.UseRealViews();
        SetUp(arena);
        arena.Begin();
        // By the battle's own clock, which stands still in cut-ins.
        const auto isOver = [&] {
            if (watch)
                watch();
            return arena.Controller().IsResult();
        };
        for (float second = 1; !isOver(); ++second) {
            const auto isDue = [&] { return isOver() || Battle::GameTime::BattleTime() >= second; };
            if (second > 1200 || !arena.Until(isDue, 60))
                throw std::runtime_error("the battle does not end");
            if (orders)
                orders(arena);
            if (party == Party::Random)
                UseSkill(arena, static_cast<int>(second) % 4);
        }
        const Outcome outcome = Sum(arena);
        if (watch)
            SeeItOut(arena);
        return outcome;
    }

    void SetUp(Arena& arena) const {
        server::Dice dice;
        dice.Seed(seed);
        arena.quest = server::Stages::Draw(stage, dice).setUp;
        arena.quest.stage.clientEventFlag =
            N7::Data::MasterDataStore::GetStageData(stage, true)->InEventTree();
        arena.quest.deck = Deck(dice);
        UserManager::Cache().AutoBattle = !orders;
        UserManager::Cache().BattleSpeed = speed;
        if (change)
            change(arena);
    }

private:
    using Place = N7::Data::CardDataWithSupport;

    static engine::Shared<Place> Mature(int64_t masterId) {
        const int level = N7::Data::MasterDataStore::GetCardData(masterId)->max_level;
        const auto card = engine::MakeShared<Place>(masterId, masterId, level);
        card->user_card_id = masterId;
        return card;
    }

    static N7::Data::DeckData Pairs(const std::vector<std::pair<int64_t, int64_t>>& cards) {
        N7::Data::DeckData deck;
        for (const auto& [main, supporter] : cards) {
            const auto& pair = deck.cards.emplace_back(Mature(main));
            pair->id = std::ssize(deck.cards);
            pair->support = Mature(supporter);
        }
        return deck;
    }

    // Each draws a lot, and the highest fights: a new card changes only the parties that it comes into.
    static int64_t AnyFighter(server::Dice& dice) {
        static const auto cards =
            N7::Data::LoadMasterData(std::filesystem::path(BUILT_CONTENT) / "master")->cards.All();
        const int64_t draw = dice.Between(0, std::numeric_limits<int32_t>::max());
        const auto lot = [&](const auto& card) {
            return card->active_skill_id != 0 ? std::mt19937_64(draw + card->id)() : 0;
        };
        return (*std::ranges::max_element(cards, {}, lot))->id;
    }

    static N7::Data::BattleDeck RandomDeck(server::Dice& dice) {
        std::vector<std::pair<int64_t, int64_t>> cards;
        for (int place = 0; place < 4; ++place)
            cards.push_back({AnyFighter(dice), AnyFighter(dice)});
        auto deck = Pairs(cards);
        const auto guest = deck.cards.back();
        deck.cards.pop_back();
        auto party = server::PartyOf(deck);
        server::AddSupporter(party, *guest, Battle::FriendType::FRIEND);
        return party;
    }

    N7::Data::BattleDeck GrownDeck() const {
        static constexpr int64_t Threes[][3] = {{300011, 200062, 200032},
                                                {300171, 200302, 200142},
                                                {300161, 200072, 200032},
                                                {300081, 200062, 200132},
                                                {300041, 200272, 200072}};
        const auto& [first, second, third] = Threes[seed % std::size(Threes)];
        return server::PartyOf(Pairs({{first, 100021}, {second, 100051}, {third, 100041}}));
    }

    N7::Data::BattleDeck Deck(server::Dice& dice) const {
        if (party == Party::Random)
            return RandomDeck(dice);
        if (party == Party::Evolved)
            return server::PartyOf(Pairs({{100011, 100050}, {100021, 100180}, {100041, 100090}}));
        if (party == Party::Grown)
            return GrownDeck();
        server::Player player;
        server::CatchUpFirstCards(player);
        return server::PartyOf(server::Describe(player, server::Decks::Of(player).all.front()));
    }

    static void UseSkill(Arena& arena, int pairId) {
        const Battle::PlayerPair* pair = arena.Controller().playerManager->FindPair(pairId);
        if (!pair || Battle::GameTime::IsStopped() || !pair->charaFront->EnableActiveSkill())
            return;
        Battle::MessageDispatcher::SendMessage(pair->charaFront, &arena.Controller(),
                                               Battle::TelegramType::GameControllerSkillReady);
        arena.Controller().SkillUse();
    }

    // The last boxes are still in the air.
    void SeeItOut(Arena& arena) const {
        const float end = Battle::GameTime::BattleTime() + 3;
        arena.Until([&] {
            watch();
            return Battle::GameTime::BattleTime() >= end;
        });
    }

    static Outcome Sum(Arena& arena) {
        Outcome outcome{.won = !arena.Controller().isLose,
                        .seconds = Battle::GameTime::BattleWaveTime(),
                        .treeHp = arena.State().KikiHp,
                        .log = engine::ToJson(Battle::BattlePrepareController::battleLog()) +
                               engine::ToJson(arena.State().DestroyedEnemyIds)};
        for (const auto& telegram : Battle::MessageDispatcher::Que())
            outcome.stuckTelegrams += telegram.dispatchTime < Battle::GameTime::BattleTime() - 45;
        return outcome;
    }
};

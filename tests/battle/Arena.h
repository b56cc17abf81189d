#pragma once

#include <functional>
#include <string>

#include "assets/BuiltSets.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCreator.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/views/plain/PlainHudView.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "data/player/UserManager.h"
#include "engine/base/Content.h"
#include "engine/base/Time.h"
#include "tests/TempFolder.h"
#include "tests/battle/SetUp.h"

// One battle without pictures, client or server, on the game's own scene and tables:
//
//     Arena arena;                                     // one pair, and a boss who never comes
//     arena.Deck(0).base_info.attack = 500;            // see SetUp.h
//     arena.Begin();                                   // until the opening is over
//     Battle::Enemy& stray = arena.Spawn(Stray(), 5, 1);
//     EXPECT_TRUE(arena.Until([&] { return stray.IsDead(); }));
//
// A seed makes it repeat exactly. Nobody answers its calls: what follows a victory or a defeat is played in
// tests/play/battle.
class Arena : public BattleSetUp {
public:
    static constexpr double FrameTime = 1.0 / 60;

    explicit Arena(uint64_t seed = 1) : seed(seed) {
        engine::Content::SetRoots({BUILT_CONTENT, "content"});
        N7::Data::MasterDataStore::Install(tables);
        Battle::SetUsePlainViews(true);
    }
    ~Arena() { N7::Data::MasterDataStore::Install(nullptr); }

    // Before Load: figures, effects and the HUD are there, though nothing draws them.
    void UseRealViews() {
        N7::Download::BuiltSets::LinkIntoCache();
        Battle::SetUsePlainViews(false);
    }

    // One more row for this battle, or one in place of that with its id: AddRow(&Tables::skillParts, part).
    using Tables = N7::Data::MasterDataContainer;
    template <class T>
    void AddRow(N7::Data::MasterTable<T> Tables::*table, const T& row) {
        std::vector<N7::Data::MasterRows::Record> rows{std::make_shared<T>(row)};
        for (const auto& other : ((*tables).*table).All())
            if (other->id != row.id)
                rows.push_back(std::const_pointer_cast<T>(other));
        ((*tables).*table).Fill(std::move(rows));
    }

    // Opens the scene with the set-up as it is now.
    void Load() {
        engine::Random::Seed(seed);
        Battle::BattlePrepareController::quest() = engine::MakeShared<decltype(quest)>(quest);
        engine::Scenes::Load("BattleMainScene");
        if (!Until([] { return bool(Battle::BattleMainSceneController::GameController()); }, 1))
            throw std::runtime_error("the battle scene does not start");
    }
    void Begin() {
        Load();
        if (!Until([&] { return !Controller().IsWaitStartEffect; }, 15))
            throw std::runtime_error("the opening does not end");
    }

    // --- Time, in real seconds
    void Frame() { world.Frame(FrameTime); }
    void Wait(double seconds) {
        Until([] { return false; }, seconds);
    }
    // False when it has not come about in that time.
    bool Until(const std::function<bool()>& holds, double seconds = 30) {
        for (long frames = std::lround(seconds / FrameTime); frames > 0 && !holds(); --frames)
            Frame();
        return holds();
    }
    // Until it is won or lost; true when it is won.
    bool Fight(double seconds = 600) {
        if (!Until([&] { return Controller().IsResult(); }, seconds))
            throw std::runtime_error("the battle does not end");
        return !Controller().isLose;
    }

    // --- Who is there
    static Battle::BattleMainSceneController& Controller() {
        return *Battle::BattleMainSceneController::GameController();
    }
    static Battle::GameControllerGlobalState& State() { return *Controller().GlobalState; }
    static Battle::PlainHudView& Hud() { return dynamic_cast<Battle::PlainHudView&>(*Controller().battleUI); }
    static Battle::PlayerPair& Pair(int pairId = 0) { return *Controller().playerManager->Pairs.at(pairId); }
    static std::vector<engine::Ref<Battle::Enemy>> Enemies() { return Controller().enemyManager->All(); }

    // An enemy on a cell, from where it walks on.
    static Battle::Enemy& Spawn(const N7::Data::EnemyData& record, int column, int line,
                                const N7::Data::EnemyScaling& scaling = Scaling()) {
        Battle::Enemy& enemy =
            Battle::EnemyCreator::Create({.info = record,
                                          .pos = Battle::BattleGridManager::GetPosition(column, line),
                                          .gameY = line,
                                          .scaling = scaling});
        enemy.Think();
        return enemy;
    }

    static const Tables& GameTables() {
        static const auto loaded = N7::Data::LoadMasterData(std::filesystem::path(BUILT_CONTENT) / "master");
        return *loaded;
    }

private:
    uint64_t seed;
    TempFolder folder;
    std::shared_ptr<Tables> tables = std::make_shared<Tables>(GameTables());
    engine::World world;
};

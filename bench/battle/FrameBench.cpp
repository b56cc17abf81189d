// The busiest frame of a battle: four pairs, twenty strays, zones, the highest speed. The goal is a
// "timesFloor" of at most 1.3. And memory after thirty battles: at most 1.05 times that after the third.

#include <malloc.h>

#include "app/text/Format.h"
#include "battle/hud/cutins/CutIns.h"
#include "battle/skills/PassiveSkill.h"
#include "bench/Decodes.h"
#include "bench/Frames.h"
#include "data/master/SkillTables.h"
#include "data/player/UserManager.h"
#include "engine/draw/Screen.h"
#include "tests/battle/hud/Show.h"

namespace {

constexpr int FirstZoneAbility = 211;
constexpr int64_t Charm = 1, AssistCard = 100090, NamedCard = 100100;
constexpr int NamedCutscene = 10;

void OpenScreen(int height) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // A software renderer that draws on other threads queues frames up, and both figures would tell of that.
    setenv("LP_NUM_THREADS", "0", 0);
    engine::Screen::Open(height * 1600 / 1080, height, "bench");
}

void Crowd(Show& show) {
    show.Controller().IsPlayerInvincible = show.Controller().IsEnemyInvincible = true;
    show.Controller().SetSkillPoint(100);
    for (int count = 0; count < 20; ++count) {
        auto record = Stray();
        record.enemy_type = 1 + count % 10;
        record.hp = 200'000;
        record.master_id = 0;
        record.kiki_attack = 0;
        record.move_speed = 0;
        Show::Spawn(record, 3 + count / 3, count % 3);
    }
    show.Wait(2);
}

void FillDeck(Show& show) {
    UserManager::Cache().BattleSpeed = 2;
    for (int kind = 2; kind <= 10; ++kind) {
        show.quest.enemies.push_back(engine::MakeShared<N7::Data::EnemyData>(Stray(std::to_string(kind))));
        show.quest.enemies.back()->enemy_type = kind;
    }
    for (const int64_t card : {100020, 100040, 100050})
        show.AddCard(card);
    for (int pair = 0; pair < 4; ++pair) {
        show.Deck(pair).base_info.hp = 60'000;
        show.Deck(pair).passive_skills.push_back({.id = FirstZoneAbility + pair, .level = 1});
    }
}

void BusiestFrame(benchmark::State& state) {
    Show show;
    FillDeck(show);
    OpenScreen(static_cast<int>(state.range(0)));
    show.Begin();
    Crowd(show);
    TimeFrames(state, [&] { show.Frame(); });
    state.counters["enemies"] = static_cast<double>(show.Enemies().size());
    engine::Screen::Close();
}

// Gives the leader a charm, an assist, and an ability whose cut-in shows a card that is not in the deck.
void AddHelpers(Show& show) {
    using namespace N7::Data;
    MasterSkillPartData cutIn;
    cutIn.id = 9001;
    cutIn.part_type = static_cast<int>(Battle::SkillPartType::PLAY_CUTIN);
    cutIn.name = Format("すけっと,1,{0},{1}", NamedCard, NamedCutscene);
    MasterPassiveSkillData ability;
    ability.id = 9002;
    ability.part_1 = cutIn.id;
    show.AddRow(&Show::Tables::skillParts, cutIn);
    show.AddRow(&Show::Tables::passiveSkills, ability);
    show.Deck(0).accessories.push_back({.master_id = Charm, .passive_skill = {{.id = 9002, .level = 1}}});
    show.Deck(0).assist = engine::MakeShared<AssistCardData>(AssistCardData{Fighter(AssistCard)});
}

void ShowHelpers(Show& show) {
    Battle::PlayerChara& leader = *show.Pair().charaFront;
    Battle::PassiveSkillInfo ability;
    ability.masterId = Charm;
    Battle::CutIns::ShowInline(leader, ability);
    ability.assistCharaId = AssistCard;
    Battle::CutIns::ShowInline(leader, ability);
    Battle::SkillCutin named{.skillName = "すけっと"};
    named.cardId = NamedCard;
    named.cutsceneId = NamedCutscene;
    Battle::CutIns::Play(leader, named, [] {});
    show.Wait(2);
}

// From the end of the preload: every kind of stray, a special attack with its cut-scene, the notices of
// helpers, an enemy's cut-in, and their farewells. The goal is 0.
void LateDecodes(benchmark::State& state) {
    Show show;
    FillDeck(show);
    AddHelpers(show);
    OpenScreen(270);
    show.Begin();
    show.Wait(3);
    decoded = 0;
    for (auto _ : state) {
        Crowd(show);
        show.Swipe(*show.Part("Footer/Attacks/Slot1").Children().back(), 100);
        show.Wait(5);
        ShowHelpers(show);
        Battle::CutIns::Play(*show.Enemies().back(), {.skillName = "とっしん"}, [] {});
        show.Wait(2);
        for (const auto& enemy : show.Enemies())
            enemy->Die();
        show.Wait(3);
    }
    state.counters["attacks"] = show.Controller().TotalActiveSkillCount();
    state.counters["decoded"] = decoded.load();
    engine::Screen::Close();
}

void ThirtyBattles(benchmark::State& state) {
    Show show;
    FillDeck(show);
    OpenScreen(54);
    std::vector<double> bytes;
    for (auto _ : state) {
        show.Begin();
        Crowd(show);
        engine::Scenes::Load("Effects");
        show.Wait(0.2);
        const auto heap = mallinfo2();
        bytes.push_back(static_cast<double>(heap.uordblks + heap.hblkhd));
    }
    state.counters["megabytes"] = bytes.back() / 1e6;
    state.counters["timesThird"] = bytes.back() / bytes.at(2);
    engine::Screen::Close();
}

BENCHMARK(BusiestFrame)
    ->ArgName("height")
    ->Arg(1080)
    ->Iterations(120)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime();
BENCHMARK(LateDecodes)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ThirtyBattles)->Iterations(30)->Unit(benchmark::kMillisecond);

}  // namespace

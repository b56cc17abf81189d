/*
 * Drives the developers' screens through a running game: the debug scene with its login switch, a
 * replay button, a tool that edits cached cards, and the sounds after a tool has touched them. The
 * isDevelopmentBuild flag is static and outlives a Play, so the tests that set it put it back to
 * false as their last step.
 */
#include <gtest/gtest.h>

#include "assets/Conductor.h"
#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "data/api/ApplicationInitialize.h"
#include "data/master/MasterDataStore.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "debug/DebugScene.h"
#include "debug/DeveloperMenu.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "play/Sight.h"
#include "tests/play/Home.h"

TEST(DebugScene, OnlyDevelopersSeeIt) {
    {
        // The flag has not been set yet, so opening DebugScene must end at the studio panel. The
        // block destroys this Play before the next one starts.
        Play play;
        play.Open("DebugScene");
        play.Until("Panels/Studio", 1);
    }
    DebugScene::isDevelopmentBuild = true;
    Play play;
    play.Open("DebugScene");
    play.UntilCalm();
    play.Tap("Panel/Boot/LoginMode");
    EXPECT_TRUE(ApplicationInitialize::loginModeVELK);
    play.Tap("Panel/Boot/LoginMode");
    EXPECT_FALSE(ApplicationInitialize::loginModeVELK);
    play.Tap("Panel/Boot/Start");
    play.Until("Panels/Studio", 1);
    DebugScene::isDevelopmentBuild = false;
}

TEST(SceneReplay, BeginsTheScreenAgain) {
    Play play;
    play.Open("Debug/Controls");
    engine::Instantiate(engine::LoadTemplate("Debug/Replay"), engine::FindNode("/Canvas")).name = "Replay";
    // The Ref turns false once its node is gone. Waiting for that first keeps the search for
    // Inputs/Name from being met by the old screen.
    const engine::Ref<engine::Node> before = play::FindAny("Replay");
    play.Tap("Replay");
    play.Until([&] { return !before; });
    play.Until("Inputs/Name");
}

TEST(DataProvider, ChangesTheCacheOnlyWhenBothCardsAreThere) {
    using namespace N7::Data;
    ExpectErrors("no such key");
    Play play;
    MasterDataStore::Init(false);
    const auto first = engine::MakeShared<CardData>(100010);
    first->exp = 7;
    DataStore::SetCardData(
        engine::MakeShared<DataStore::Records<CardData>>(DataStore::Records<CardData>{{0, first}}));
    // Only the first card is stored so far, so the tool must log its error and leave exp at 7.
    play.Open("DataProvider");
    play.See("no such key");
    EXPECT_EQ(first->exp, 7);

    (*DataStore::CardData())[999] = engine::MakeShared<CardData>(100020);
    play.Press("Replay");
    play.See(",555,");
    EXPECT_EQ(first->exp, 555);
}

TEST(DeveloperMenus, WhatAToolDidToTheSoundsEndsWithIt) {
    using N7::Config::SoundConfig;
    using N7::Sound::Conductor;
    DebugScene::isDevelopmentBuild = true;
    SettledPlay play;
    play.OpenHome();
    // Read before the volume is set to 0, because the last check expects this same value to be
    // back.
    const float loudness = Conductor::BgmLoudness();
    SoundConfig::SetVolume(SoundConfig::Category::BGM, 0);
    N7::Sound::SoundUtil::RemoveCommonCueSheet();  // as a battle does
    DeveloperMenu::Return();
    play.Scene("DebugScene");
    EXPECT_TRUE(Conductor::HasCueSheet("common_bgm"));
    play.Open("HomeScene");
    play.UntilCalm();
    EXPECT_EQ(Conductor::BgmLoudness(), loudness);
    DebugScene::isDevelopmentBuild = false;
}

#pragma once

#include <string>

#include "data/player/UserGameData.h"
#include "engine/base/Time.h"
#include "tests/play/Play.h"

// A client whose player has his name and has agreed to the terms: a tap on the title leads home.
class SettledPlay : public Play {
public:
    SettledPlay() {
        auto& own = N7::LocalData::UserGameData::Instance();
        own.UUID = std::string(64, 'a');
        server.Change([&](server::Game& game) {
            server::Player& player = game.Register(own.UUID, engine::Time::WallSeconds());
            player.nickname = "はるか";
            player.tutorial = 200;
            player.terms = game.settings.terms;
            own.UserCode = player.code;
        });
        own.Save();
        own.Load(true);
    }
    void OpenHome() {
        Open("StartScene");
        Until("/Canvas/TapToStart");
        Tap("/Canvas/TapArea");
        Until("/Footer/Window");
        Wait(1.5);
    }
};

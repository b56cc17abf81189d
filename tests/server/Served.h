#pragma once

#include <gmock/gmock.h>

#include "data/api/APICallBack.h"
#include "data/api/ApplicationInitialize.h"
#include "engine/scene/World.h"
#include "network/APIClient.h"
#include "network/N7GK.h"
#include "server/Calls.h"
#include "server/Secrets.h"
#include "server/Server.h"
#include "tests/Errors.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"

using engine::Json;
using pemmit::Network::APIClient;
using server::Secrets;

inline Json Object(std::initializer_list<std::pair<std::string, Json>> entries) {
    return Json::Object(entries);
}

// The game's own client and the server, without any screen. Master tables are there only inside Act.
struct Served : testing::Test {
    Served() { Start(); }

    // A new server takes the place of the one before, as after a crash.
    void Start(const char* master = BUILT_CONTENT "/master") {
        game.reset();
        game = std::make_unique<server::Server>(
            server::Options{.players = folder.path / "players.db", .master = master, .seed = 1});
        ApplicationInitialize::ServerConnectSetting::api_server = game->EndPoint();
        ApplicationInitialize::Initialize();
        APIClient::Instance()->ReconnectSession = N7::Utils::APICallBack::ReconnectSession;
    }

    // The reply to a call like "POST /sessions". When it failed: null, and `error` says why.
    Json Ask(const std::string& call, const Json& body = Object({})) {
        const std::string verb = call.substr(0, call.find(' '));
        Json reply;
        bool done = false;
        error = {};
        APIClient::Instance()->Send({.verb = verb,
                                     .apiAction = call.substr(verb.size() + 1),
                                     .requestData = verb == "GET" ? "" : engine::ToJson(body),
                                     .success =
                                         [&](const std::string& text) {
                                             reply = engine::FromJson<Json>(text);
                                             done = true;
                                         },
                                     .failed =
                                         [&](const APIClient::ErrorInfo& info) {
                                             error = info;
                                             done = true;
                                         },
                                     .reconnects = false});
        Until([&] { return done; });
        return reply;
    }

    bool Login(const std::string& uuid) {
        N7GK::Instance()->ResetKey();
        const Json session = Ask("POST /sessions", Object({{"uuid", uuid}}));
        if (session.IsNull())
            return false;
        N7GK::Instance()->SetKey(session["gk_key"].Text(), true);
        return true;
    }
    // A new player with an open session.
    struct Account {
        std::string uuid, code;
    };
    Account Enter() {
        const std::string uuid = Secrets::Make(64);
        N7GK::Instance()->ResetKey();
        const std::string code = Ask("POST /registrations", Object({{"uuid", uuid}}))["code"].Text();
        EXPECT_TRUE(Login(uuid));
        return {uuid, code};
    }

    // Lets the function do what a call of the only player could.
    void Act(const std::function<void(server::Call&)>& act) {
        game->Change([&](server::Game& all) {
            auto call = server::Call::For(all, all.players.begin()->second);
            act(call);
        });
    }

    TempFolder folder;
    engine::World world;
    std::unique_ptr<server::Server> game;
    APIClient::ErrorInfo error;
};

/*
 * Plays the tutorial by looking at the screen again and again and doing what it asks. FollowUntil
 * alternates Obey with a short wait until its condition holds, and gives up when neither the step
 * nor the number of logins moves on. Obey takes the first demand it finds in a fixed order, so the
 * order of its branches decides what wins when several things are in sight. The constructors
 * prepare either a fresh device or a player whose local identity matches a record on the server.
 */
#include "tests/play/tutorial/Tutee.h"

#include "data/player/UserGameData.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "play/Sight.h"
#include "screens/SceneTransfer.h"

namespace {

// A node that is visible but can't be reached counts as absent, so the callers don't tap at
// something that lies under a dialog.
engine::Node* Reachable(std::string_view path) {
    engine::Node* const node = play::FindVisible(path);
    return node && play::IsReachable(*node) ? node : nullptr;
}

// Looks at the first child of the area alone; an empty area or a covered child means that nothing
// is pointed at.
engine::Node* Pointed() {
    const engine::Node* area = play::FindVisible("Pointed");
    return area && !area->Children().empty() && play::IsReachable(*area->Children().front())
               ? area->Children().front()
               : nullptr;
}

// Not being a tutee isn't enough: while the state is None the tutorial doesn't count as finished.
bool HasFinished() {
    return !Tutee::Root::Tutee() && Tutee::Root::CurrentState() != Tutee::State::None;
}

engine::Node* WayBack() {
    engine::Node* const toTitle = play::ControlThatReads("タイトル");
    return toTitle ? toTitle : play::ControlThatReads("再起動");
}

bool IsInShow() {
    return engine::Scenes::Find("EvolutionAnimationScene") || engine::Scenes::Find("GachaAnimation") ||
           play::FindVisible("Room");
}

}  // namespace

Tutee::Tutee() : Play({.hidden = true, .content = {BUILT_CONTENT, "content"}, .tutorial = true, .seed = 1}) {
    Open("StartScene");
}

// The setting is changed for the moment of registration and then switched on, so a player
// registered without the tutorial still meets a server that has it. The UUID must be set before
// Register uses it, and the code that comes back must be there before Save. Taking over the
// current terms spares him the agreement.
Tutee::Tutee(int step, bool registeredWithTutorial) {
    auto& own = N7::LocalData::UserGameData::Instance();
    own.UUID = std::string(64, 'b');
    server.Change([&](server::Game& game) {
        game.settings.tutorial = registeredWithTutorial;
        server::Player& player = game.Register(own.UUID, engine::Time::WallSeconds());
        game.settings.tutorial = true;
        player.nickname = "はるか";
        player.tutorial = step;
        player.terms = game.settings.terms;
        own.UserCode = player.code;
    });
    own.Save();
    own.Load(true);
    Open("StartScene");
}

// Copies the first player's record out of the server. There must be one, since begin() of an empty
// container can't be read.
server::Player Tutee::Stored() {
    server::Player stored;
    server.Change([&](server::Game& game) { stored = game.players.begin()->second; });
    return stored;
}

// Also returns when the connection error shows, so the caller can't take the end of the wait for a
// successful login.
void Tutee::LogIn() {
    Until("TapToStart");
    Run("tap /Canvas/TapArea");
    ++logins;
    Until([] {
        return (!engine::Scenes::Find("StartScene") && !N7::Scene::SceneTransfer::SceneIsTransferring()) ||
               play::Sees("通信エラー");
    });
}

// What is pointed at comes before any dialog. In the list the earlier path wins, so a board that
// offers both Close and Next is closed.
engine::Node* Tutee::Asked() const {
    if (engine::Node* pointed = Pointed())
        return pointed;
    if (play::Sees("タイムアウト") && Reachable("AutoTextModal/ok"))
        return Reachable("AutoTextModal/ok");
    for (const char* path :
         {"Lesson/Close", "Tutorial/Board/Close", "Tutorial/Board/Next", "ConfirmEvolutionResult/ok",
          "RegulationAgreePopup/ok", "GenericMsgBoxOkCancel/ok"})
        if (engine::Node* button = Reachable(path))
            return button;
    return nullptr;
}

void Tutee::GiveName() {
    Tap("InputNamePopup/input");
    Type("はるか");
    Back();
    // The answer to an earlier try may have taken the dialog away meanwhile.
    if (Reachable("InputNamePopup/ok"))
        Tap("InputNamePopup/ok");
}

void Tutee::Obey() {
    const auto tap = [this](const engine::Node& node) {
        const engine::Vec2 point = play::MiddleOf(node);
        // MiddleOf and Tap count the height from opposite edges: on a screen 800 high, a middle at
        // 200 is tapped at 600.
        Tap(point.x, engine::Screen::Size().y - point.y);
    };
    if (atEachGlance)
        atEachGlance();
    if (engine::Node* asked = Asked()) {
        // The name is noted before the tap, which may take the node away. Buttons of dialogs are
        // left out of the record.
        if (asked == Pointed())
            pressed.push_back(asked->name);
        tap(*asked);
    } else if (Reachable("InputNamePopup/input")) {
        GiveName();
    } else if (engine::Node* wayBack = WayBack()) {
        tap(*wayBack);
    } else if (engine::Node* menu = Reachable("Menu/Skip") ? Reachable("Menu/Skip") : Reachable("OpenMenu")) {
        tap(*menu);
    } else if (IsInShow()) {
        Tap(engine::Screen::Size().x / 2, engine::Screen::Size().y / 2);
    } else if (Reachable("TapArea") && play::FindVisible("TapToStart") && !HasFinished()) {
        Linger(0.1);  // a failure that is still on its way gets to open its dialog
        if (!Reachable("TapArea"))
            return;
        Tap("TapArea");
        ++logins;
    }
}

// The time counts from the last progress: 120 at 0.4 a glance is about 300 glances with the same
// step and logins. From the thirtieth login on nothing resets it, so a login that fails over and
// over ends in the error too.
void Tutee::FollowUntil(const std::function<bool()>& arrived) {
    constexpr double glance = 0.4, longest = 120;
    constexpr int mostLogins = 30;
    for (double passed = 0; !arrived(); passed += glance) {
        if (passed > longest) {
            Shot(testing::TempDir() + "tutee.png");
            throw play::StepError("stuck at step " + std::to_string(static_cast<int>(Root::CurrentState())) +
                                  " with\n" + Controls());
        }
        const std::pair before{Root::CurrentState(), logins};
        Obey();
        Wait(glance);
        if (std::pair{Root::CurrentState(), logins} != before && logins < mostLogins)
            passed = 0;
    }
}

void Tutee::FollowToTheEnd() {
    FollowUntil([] { return HasFinished() && engine::Scenes::Find("StartScene"); });
}

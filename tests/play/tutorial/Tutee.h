#pragma once

#include <gtest/gtest.h>

#include "play/Sight.h"
#include "tests/play/Play.h"
#include "ui/tutorial/TutorialRootController.h"

// A new player who does only what he is told: he reads pages, presses what is pointed at, and taps shows
// away.
class Tutee : public Play {
public:
    using State = N7::Tutorial::TutorialState;
    using Root = N7::Tutorial::TutorialRootController;

    // Starts the game for the first time, on a device without files.
    Tutee();
    // Has agreed, has a name, and has reached that step on an earlier day.
    explicit Tutee(int step, bool registeredWithTutorial = true);

    // Taps the title, and waits for the first screen after it.
    void LogIn();
    // Does the one thing that is asked of him now, if any.
    void Obey();
    // Until the condition holds; after an error he logs in again.
    void FollowUntil(const std::function<bool()>& arrived);
    void FollowToTheEnd();

    server::Player Stored();

    std::function<void()> atEachGlance;  // before he looks what is asked of him
    std::vector<std::string> pressed;    // the names of what was pointed at
    int logins = 0;

private:
    engine::Node* Asked() const;
    void GiveName();
};

#pragma once

#include "tests/play/Play.h"

// A client whose player has his name, all files and the tutorial behind him.
class SettledPlay : public Play {
public:
    explicit SettledPlay(int width = 1600, int height = 1080, std::filesystem::path folder = {})
        : Play(width, height, std::move(folder)) {
        Settle();
    }
    void OpenHome() {
        GoHome();
        UntilCalm();
    }
};

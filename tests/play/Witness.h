#pragma once

#include "play/Steps.h"

// Tells beside the first failure of a played test what a script would tell: the lines of the test that led to
// it, what can be pressed, and a picture of the moment.
class Witness {
public:
    explicit Witness(const play::Steps& steps);
    ~Witness();  // a failed step may unwind the test
    Witness(const Witness&) = delete;
    Witness& operator=(const Witness&) = delete;

    void Tell();

private:
    const play::Steps& steps;
    Witness* const before;
    const int unwinding;
    bool hasTold = false;
};

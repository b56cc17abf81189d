#pragma once

#include "gk/Vantorik.h"

// The fixed key and IV of every stream: what one build enciphers, every crypter of the game can read.
struct LHBParam {
    static gk::Vantorik VORLA();
};

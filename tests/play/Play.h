#pragma once

#include "play/Client.h"
#include "play/Steps.h"
#include "tests/TempFolder.h"

// The whole client, played by a test: no window, a clock that moves with the frames, files of its own.
class Play : private TempFolder, public play::Client, public play::Steps {
public:
    explicit Play(int width = 1600, int height = 1080)
        : Client({.width = width,
                  .height = height,
                  .hidden = true,
                  .content = {BUILT_CONTENT, "content"},
                  .folder = path}),
          Steps(static_cast<Client&>(*this)) {}

    using Client::Open;
    using Steps::Run;
};

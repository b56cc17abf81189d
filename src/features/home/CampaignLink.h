#pragma once

#include "engine/scene/Routine.h"

namespace N7::Home {

// A link verdane://c/ID/TOKEN enters the player for a campaign, and leads to its page or screen.
struct CampaignLink {
    // Takes the link that started the game, if there is one. Links of other kinds lead nowhere.
    static engine::Routine Follow();
};

// In the system's browser, if it is an address of the web.
void OpenWebAddress(const std::string& address);

}  // namespace N7::Home

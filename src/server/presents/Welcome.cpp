/*
 * Sends the presents of the welcome table to a player when he registers.
 */
#include "server/Hooks.h"
#include "server/Table.h"
#include "server/presents/Presents.h"

namespace server {
namespace {

struct WelcomePresent {
    Item item;
    std::string title;
    int64_t days = 0;
    RECORD(WelcomePresent, item, title, days)
};
const Table<WelcomePresent> welcomePresents{"presents/welcome"};

void SendWelcome(Call& call) {
    // A row with 0 days never ends, since SendPresent takes 0 seconds as no limit; 7 days become
    // 604800 seconds.
    for (const WelcomePresent& present : welcomePresents)
        SendPresent(call, present.item, present.title, present.days * 86400);
}

const OnRegister welcome{SendWelcome};

}  // namespace
}  // namespace server

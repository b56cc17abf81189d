#pragma once

#include "server/Calls.h"

namespace server {

// What everybody begins with: content/server/account/, and what listeners of OnRegister add.
void GiveFirstPossessions(Call& call);
// The same as presents, without the samples and the cards of lines that he has.
void SendFirstPossessions(Call& call, const std::string& title);
// With the experience that its level takes.
N7::Data::CardData MakeCard(int64_t id, int64_t masterId, int32_t level, int32_t potential = 0);
// Players from the time of the JSON file got their cards only when they first looked at them.
void CatchUpFirstCards(Player& player);
// Skills and stats of cards and charms are those that the tables have now. Battles once took all experience from
// cards in their last form.
void CatchUpCollection(Player& player);

}  // namespace server

#pragma once

#include "debug/log/ToolSheet.h"

// Asks the substitute server, about the player's first records, and shows its replies.
class OfflineSheet : public ToolSheet {
public:
    int64_t evolvedCard = 0;  // a row of the cards' table
    MEMBERS(OfflineSheet, ToolSheet, evolvedCard)

    void OnStart() override;

private:
    engine::Routine ReadRecordsThenOffer();
    void OfferCannedReplies();
    void OfferGrowth();
};

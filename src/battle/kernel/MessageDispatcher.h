#pragma once

#include <vector>

#include "battle/kernel/BattleObjectTelegram.h"

namespace Battle {

// Carries telegrams between actors:
//
//     MessageDispatcher::SendMessage(this, enemy, TelegramType::EnemyStan, {.AddValue = 2}, 0.5f);
//
// What a receiver refuses is offered again in each frame, until it is taken or the receiver is gone.
struct MessageDispatcher {
    // Without a delay (seconds of battle time) the receiver gets it inside this call, even while the clock
    // stands still. Nothing is sent to an absent or destroyed receiver.
    static void SendMessage(engine::Ref<BattleObject> sender, engine::Ref<BattleObject> receiver,
                            TelegramType msgType, ExtraMessage extra = {}, float delay = 0);
    // Once in each frame, after the clock has advanced: hands over what is due, in the order of sending. A
    // receiver that throws loses its own telegram only.
    static void DispatchDelayedMessage();

    static const std::vector<BattleObjectTelegram>& Que();
    // At the start and the end of a battle; also from inside a receiver.
    static void Clear();

private:
    static void Discharge(BattleObjectTelegram telegram);
};

}  // namespace Battle

/*
 * Delivers telegrams at once or keeps them until their battle time has come. Both ways end in
 * Discharge, which puts a refused telegram back into the waiting list for a later
 * DispatchDelayedMessage.
 */
#include "battle/kernel/MessageDispatcher.h"

#include "app/text/Format.h"
#include "battle/kernel/GameTime.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {
namespace {

struct Mail {
    std::vector<BattleObjectTelegram> waiting;
    int timesCleared = 0;  // tells a walk that what it has taken aside is void
};
engine::Global<Mail> mail;

}  // namespace

void MessageDispatcher::SendMessage(engine::Ref<BattleObject> sender, engine::Ref<BattleObject> receiver,
                                    TelegramType msgType, ExtraMessage extra, float delay) {
    if (!receiver)
        return;
    BattleObjectTelegram telegram{std::move(sender), std::move(receiver), msgType, std::move(extra),
                                  GameTime::BattleTime() + delay};
    if (delay > 0)
        mail->waiting.push_back(std::move(telegram));
    else
        Discharge(std::move(telegram));
}

void MessageDispatcher::DispatchDelayedMessage() {
    const int timesCleared = mail->timesCleared;
    // The list is taken out before the walk, so receivers can send new telegrams without
    // disturbing it. Those, and refused ones, wait for the next call.
    for (BattleObjectTelegram& telegram : std::exchange(mail->waiting, {})) {
        // A receiver has called Clear during this walk; the telegrams still set aside here belong
        // to what was cleared and are dropped.
        if (mail->timesCleared != timesCleared)
            return;
        // The comparison is strict: a telegram due at 12.0 waits until the clock has passed 12.0.
        if (telegram.dispatchTime < GameTime::BattleTime())
            Discharge(std::move(telegram));
        else
            mail->waiting.push_back(std::move(telegram));
    }
}

void MessageDispatcher::Discharge(BattleObjectTelegram telegram) {
    if (!telegram.receiver) {
        // Usual enough: an enemy fades while blows are on their way to it.
        engine::LogDebug(Format("receiver is null:{0}", telegram.msgType));
        return;
    }
    try {
        if (!telegram.receiver->HandleMessage(telegram))
            mail->waiting.push_back(std::move(telegram));
    } catch (const std::exception& error) {
        engine::LogError(Format("telegram {0}: {1}", telegram.msgType, error.what()));
    }
}

const std::vector<BattleObjectTelegram>& MessageDispatcher::Que() {
    return mail->waiting;
}

void MessageDispatcher::Clear() {
    mail->waiting.clear();
    ++mail->timesCleared;
}

}  // namespace Battle

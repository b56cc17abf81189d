#pragma once

#include "app/time/DateTime.h"
#include "data/api/BaseEntity.h"
#include "data/player/LoginBonusData.h"

namespace N7::Entities {

// The day's first call to the server after a login, which may bring presents.
struct LoginBonusEntity : BaseEntity<LoginBonusEntity> {
    enum class Status { Idle, Loading, Loaded };

    std::vector<Data::LoginBonusData> login_bonuses;
    RECORD(LoginBonusEntity, login_bonuses)

    std::string ToString() const;

    static Status status();  // of today's check-in
    // More than a minute has passed since the last check-in.
    static bool RequireCheck();
    // Leads to the login bonus screen, or calls back when there is no bonus, or when the player has gone on
    // to another screen meanwhile: then it waits. The player is told of a failure; `OnFailed` runs besides.
    static void Progress(const std::function<void()>& OnEmptyCallback,
                         const std::function<void()>& OnFailed = {});
    // Leads there with what has waited. False when nothing has.
    static bool ShowWaiting();
};

}  // namespace N7::Entities

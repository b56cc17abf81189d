/*
 * Takes what the server tells of the player into observable values, and keeps his settings.
 * Between two headers WeekdayStamina counts its points up with a one-second ticker, working back
 * from the time of full recovery. Cache restores the settings on first use, SaveCache writes them
 * together with the current name, and ClearCache makes the restore run anew.
 */
#include "data/player/UserManager.h"

#include <cmath>

#include "app/text/Format.h"
#include "app/time/TimeUtil.h"
#include "data/api/Account.h"
#include "data/api/Home.h"
#include "data/rules/LogicUtil.h"
#include "data/rules/Rounding.h"
#include "engine/base/Log.h"

void WeekdayStamina::Setup(const N7::Entities::HeaderEntity& entity) {
    const auto& header = entity.header;
    ExceededWeekdayStamina = header.exceeded_weekday_stamina;
    MaxWeekdayStamina = header.max_weekday_stamina;
    CurrentWeekdayStamina = header.weekday_stamina;
    WeekdayStaminaRecoverySecond = header.weekday_stamina_recovery_second;
    // Comes last, as it reads the current and maximum points set above.
    UpdateRecoveryTime(header.weekday_stamina_full_recover_at);
}

void WeekdayStamina::UpdateRecoveryTime(int64_t recoveryAt) {
    WeekdayStaminaFullRecoveryAt = recoveryAt;
    told = *CurrentWeekdayStamina;
    CountSeconds();
    // An active ticker is kept; later headers only change the values it reads.
    if (!ticker.IsActive())
        ticker = engine::RealInterval(1).Subscribe(nullptr, [this] { Tick(); });
}

void WeekdayStamina::CountSeconds() {
    // To a device whose clock is slow even the last point seems to be on its way still.
    const bool isFull = *CurrentWeekdayStamina >= *MaxWeekdayStamina;
    const auto left = N7::Utils::TimeUtil::GetDiffTime(*WeekdayStaminaFullRecoveryAt);
    WeekdayStaminaFullRecoverySecond = isFull ? 0 : N7::Data::ToInt(left.TotalSeconds());
}

void WeekdayStamina::Tick() {
    // Also keeps the division below from a divisor of 0.
    if (*WeekdayStaminaFullRecoverySecond <= 0 || *WeekdayStaminaRecoverySecond <= 0)
        return;
    CountSeconds();
    if (*CurrentWeekdayStamina >= *MaxWeekdayStamina)
        return;
    // With a maximum of 10, 600 seconds a point and 1500 left, 2.5 points are missing, rounded up
    // to 3, so 7 are there. Had the server told 8, it would stay 8.
    const float missing = static_cast<float>(*WeekdayStaminaFullRecoverySecond) /
                          static_cast<float>(*WeekdayStaminaRecoverySecond);
    // A clock that was set back takes away what it gave, but nothing that the server has told.
    CurrentWeekdayStamina =
        std::max(*MaxWeekdayStamina - N7::Data::ToInt(std::ceil(std::max(missing, 0.0f))), told);
}

std::string WeekdayStamina::TimeLeft() const {
    const int32_t point = *WeekdayStaminaRecoverySecond;
    // 2000 seconds left at 900 a point leave 200 until the next one, shown as 03:20.
    const int32_t left = point > 0 ? std::max(*WeekdayStaminaFullRecoverySecond % point, 0) : 0;
    return Format("{0:D2}:{1:D2}", left / 60 % 60, left % 60);
}

void UserManager::UpdateData(const N7::Entities::HeaderEntity& entity) {
    if (!entity.HasPlayer())
        return engine::LogWarning("a header without a player: the last one stays");
    const auto& header = entity.header;
    data.FriendPoint = header.friend_point;
    data.GameCoinPoint = header.money;
    data.BillingPoint = header.billing_point;
    data.BraveCoinPoint = header.brave_coin;
    data.ExchangePoint = header.exchange_point;
    data.PlayerLevel = header.level;
    data.MaxFriend = N7::Utils::LogicUtil::GetFriendCapacity(header.level);
    data.CurrentStamina = data.ToldStamina = header.stamina;
    data.MaxStamina = header.max_stamina;
    data.BoxCapacity = header.enhancement_item_capacity;
    data.IsTobbleDay = entity.is_tobble;
    data.WeekdayStamina.Setup(entity);
    data.RecordTitleNo = header.title_item_id;
    data.IsLevelEffect = header.is_level_effect;
    // Set only after a header with a player; UpdateStamina and the user info leave it alone.
    updatedFromAPI = true;
}

void UserManager::UpdateStamina(int32_t current, int32_t max, int64_t recoveryAt) {
    data.CurrentStamina = data.ToldStamina = current;
    data.MaxStamina = max;
    data.StaminaFullRecoveryAt = recoveryAt;
}

void UserManager::UpdateData(const N7::Entities::UserInfoEntity& info) {
    data.Username = info.user.nickname;
    data.UserId = info.user.id;
    data.PlayerLevel = info.user.level;
    data.Message = info.user.comment;
}

void UserManager::Restore() {
    // Only the first call loads, so later ones don't discard changes that aren't saved yet.
    if (std::exchange(restored, true))
        return;
    setting = UserSetting::LoadPref();
    if (!setting.Inited)
        setting.MakeDefault();
    data.Username = setting.nickName;
}

UserSetting& UserManager::Cache() {
    const auto manager = Instance();
    manager->Restore();
    return manager->setting;
}

void UserManager::SaveCache() {
    UserSetting& setting = Cache();
    // Saved along, so that Restore can show the name at the next start before the server has told
    // it.
    setting.nickName = *IData().Username;
    try {
        setting.SavePref();
    } catch (const std::filesystem::filesystem_error& error) {
        engine::LogWarning(std::string("the settings last until the game ends: ") + error.what());
    }
}

void UserManager::ClearCache() {
    UserSetting::ClearPref();
    // With restored still set, Restore would return at once and the former player's settings would
    // stay. Apart from the name, the values in data remain until the next updates.
    Instance()->restored = Instance()->updatedFromAPI = false;
    Instance()->Restore();
}

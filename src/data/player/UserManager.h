#pragma once

#include "app/ReactiveVariable.h"
#include "app/Singleton.h"
#include "app/time/DateTime.h"
#include "data/player/UserSetting.h"

namespace N7::Entities {
struct HeaderEntity;
struct UserInfoEntity;
}  // namespace N7::Entities

// The strength for quests of the day. It comes back point by point, and the client counts along.
struct WeekdayStamina {
    WeekdayStamina() = default;
    WeekdayStamina(const WeekdayStamina&) = delete;
    WeekdayStamina& operator=(const WeekdayStamina&) = delete;
    ~WeekdayStamina() { ticker.End(); }

    engine::Value<int32_t> ExceededWeekdayStamina;  // above the maximum
    engine::Value<int32_t> MaxWeekdayStamina, CurrentWeekdayStamina;
    engine::Value<int64_t> WeekdayStaminaFullRecoveryAt;      // Unix seconds
    engine::Value<int32_t> WeekdayStaminaRecoverySecond;      // for one point
    engine::Value<int32_t> WeekdayStaminaFullRecoverySecond;  // left until all are back

    void Setup(const N7::Entities::HeaderEntity& entity);
    void UpdateRecoveryTime(int64_t recoveryAt);
    engine::Stream<int32_t> FullRecoverySecondObservable() const { return WeekdayStaminaFullRecoverySecond; }
    // Until the next point, as 15:00.
    std::string TimeLeft() const;

private:
    void Tick();
    void CountSeconds();

    int32_t told = 0;  // by the server, with the time of full recovery
    engine::Subscription ticker;
};

// The player of this device: what screens show of him all the time, and his settings.
class UserManager : public pemmit::Utils::SingletonComponent<UserManager> {
public:
    struct UserData {
        ReactiveVariable<std::string> Username, UserId, Message;
        ReactiveVariable<int32_t> Rank, PlayerLevel, ExpToNextLevel, CurrentExp;
        ReactiveVariable<int64_t> InitialExp;  // at the start of the level
        ReactiveVariable<int32_t> MaxFriend;
        ReactiveVariable<int32_t> CurrentStamina, MaxStamina;
        int32_t ToldStamina = 0;                          // the current one as the server last told it
        ReactiveVariable<int64_t> StaminaFullRecoveryAt;  // Unix seconds
        ReactiveVariable<int32_t> StaminaRecoverySec;     // for one point
        ReactiveVariable<int32_t> FriendPoint, GameCoinPoint, BillingPoint, BraveCoinPoint;
        ReactiveVariable<int64_t> ExchangePoint, SeedPoint;
        ReactiveVariable<int64_t> Event_A_Point, Event_B_Point, Event_C_Point;
        ::WeekdayStamina WeekdayStamina;
        ReactiveVariable<int64_t> RecordTitleNo;
        DateTime UpdateTimeStamp;  // when the player was last seen, for screens that notice a new day
        ReactiveVariable<int32_t> IsLevelEffect;
        ReactiveVariable<int32_t> BoxCapacity;  // for enhancement items
        ReactiveVariable<bool> IsTobbleDay;

        // Large balances show as the largest number that fits their place.
        int64_t GetDisplayGameCoinPoint() const { return GetDisplayGameCoinPoint(*GameCoinPoint); }
        int64_t GetDisplayBraveCoinPoint() const { return GetDisplayBraveCoinPoint(*BraveCoinPoint); }
        int64_t GetDisplayBillingPoint() const { return GetDisplayBillingPoint(*BillingPoint); }
        int64_t GetDisplayFriendPoint() const { return GetDisplayFriendPoint(*FriendPoint); }
        int64_t GetDisplayExchangePoint() const { return GetDisplayExchangePoint(*ExchangePoint); }
        int64_t GetDisplayRecordTitleNo() const { return *RecordTitleNo; }
        static int64_t GetDisplayGameCoinPoint(int64_t point) { return std::min(point, Billion); }
        static int64_t GetDisplayBraveCoinPoint(int64_t point) { return std::min(point, Billion); }
        static int64_t GetDisplayBillingPoint(int64_t point) { return std::min(point, Million); }
        static int64_t GetDisplayFriendPoint(int64_t point) { return std::min(point, Million); }
        static int64_t GetDisplayExchangePoint(int64_t point) { return std::min(point, Billion); }
        static int64_t GetDisplayScenarioEventItem(int64_t item) {
            return std::min<int64_t>(item, 9'999'999);
        }
        static int64_t GetDisplayHyakkaSeedPoint(int64_t point) { return std::min<int64_t>(point, 9'999); }

    private:
        static constexpr int64_t Million = 999'999, Billion = 999'999'999;
    };
    UserData& Data() { return data; }
    static UserData& IData() { return Instance()->Data(); }

    void UpdateData(const N7::Entities::HeaderEntity& entity);
    void UpdateData(const N7::Entities::UserInfoEntity& info);
    void UpdateStamina(int32_t current, int32_t max, int64_t recoveryAt);
    // Whether the server has told the values of the header in this run.
    bool IsUpdatedFromAPI() const { return updatedFromAPI; }

    // The settings, read from their file on first use. Changes last when SaveCache has written them.
    static UserSetting& Cache();
    static void RestoreCache() { Cache(); }
    static void SaveCache();
    // Back to the defaults: another player begins.
    static void ClearCache();

private:
    void Restore();

    UserData data;
    UserSetting setting;
    bool restored = false;
    bool updatedFromAPI = false;
};

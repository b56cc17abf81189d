#pragma once

#include <optional>
#include <string>

#include "app/storage/BasePref.h"

// Where on a story map the player was last.
struct StorySaveData {
    int32_t difficulty = 0;
    int64_t chapterId = 0;
    int64_t questId = 0;

    bool operator==(const StorySaveData&) const = default;
    RECORD(StorySaveData, difficulty, chapterId, questId)
};

// Whether a notice of the home screen may pop up again.
struct HomePopupSaveData {
    int32_t displayType = 0;
    bool flag = false;

    bool operator==(const HomePopupSaveData&) const = default;
    RECORD(HomePopupSaveData, displayType, flag)
};

using StorySaveDictionary = engine::OrderedMap<int64_t, StorySaveData>;
using HomePopupDictionary = engine::OrderedMap<int64_t, HomePopupSaveData>;

// The player's settings, and what the client remembers between runs. Names and order are those of the stored
// file.
class UserSetting : public N7::Preferences::BasePref<UserSetting> {
public:
    void MakeDefault();
    void SoundDefault();
    UserSetting Clone() const { return *this; }

    bool GetClubWorkingNotice() const { return !_ignoreClubWorkingNotice; }
    void SetClubWorkingNotice(bool v) { _ignoreClubWorkingNotice = !v; }

    // `stageId` is the story map.
    void UpdatePosition(int64_t stageId, int32_t difficulty, int64_t chapterId, int64_t questId);
    std::optional<StorySaveData> GetLastPosition(int64_t stageId) const;

    // Notices pop up until the player says otherwise.
    bool GetPopupViewFlag(int64_t imageId) const;
    void SetPopupViewFlag(int64_t id, int32_t type, bool viewflag);
    // Forgets the choices that hold for a day only.
    void CleanupPopupViewData();
    void AllCleanupPopupViewData() { HomePopupViewData.clear(); }

    float BgmVolume = 0;
    float SeVolume = 0;
    float VoiceVolume = 0;
    bool StaminaChkbox = false;
    bool NotificationChkbox = false;
    bool _ignoreClubWorkingNotice = false;
    std::string nickName;
    bool mission_beginner_complete = false;
    bool TutorialCompleteAndIntoHome = false;
    int32_t BattleSpeed = 0;
    bool AutoBattle = false;
    bool MenuOpen = false;
    int64_t LastBattleDeck = 0;
    std::optional<int64_t> FavoriteDeckIndex;
    bool AlreadyShowClubWorking = false;
    bool AlreadyShowFamiliarity = false;
    bool AlreadyShowExchangeBooth = false;
    bool AlreadyShowBingo = false;
    bool SkipFriendGacha = false;
    bool AlreadyShowScenarioEventHelp = false;
    bool AlreadyShowRecordTitleScene = false;
    bool SkipGacha = false;
    StorySaveDictionary LastPositionData;
    HomePopupDictionary HomePopupViewData;
    int32_t LastSelectedDifficulty = 0;
    int64_t LastSelectedStageId = 0;
    bool Inited = false;

    RECORD(UserSetting, BgmVolume, SeVolume, VoiceVolume, StaminaChkbox, NotificationChkbox,
           _ignoreClubWorkingNotice, nickName, mission_beginner_complete, TutorialCompleteAndIntoHome,
           BattleSpeed, AutoBattle, MenuOpen, LastBattleDeck, FavoriteDeckIndex, AlreadyShowClubWorking,
           AlreadyShowFamiliarity, AlreadyShowExchangeBooth, AlreadyShowBingo, SkipFriendGacha,
           AlreadyShowScenarioEventHelp, AlreadyShowRecordTitleScene, SkipGacha, LastPositionData,
           HomePopupViewData, LastSelectedDifficulty, LastSelectedStageId, Inited)
};

/*
 * Resets the stored settings and keeps two maps: last story positions by stage id and home notices
 * by image id. Lookups add nothing to the maps. A missing entry has its own answer: no position,
 * or a notice that may show.
 */
#include "data/player/UserSetting.h"

void UserSetting::MakeDefault() {
    // These have no default: what the player has seen or chosen stays.
    UserSetting fresh;
    // Fields neither copied here nor set below fall back to their initialisers in the class, so
    // both maps end up empty.
    fresh.AlreadyShowBingo = AlreadyShowBingo;
    fresh.LastSelectedDifficulty = LastSelectedDifficulty;
    fresh.LastSelectedStageId = LastSelectedStageId;

    fresh.SoundDefault();
    fresh.StaminaChkbox = true;
    fresh.NotificationChkbox = true;
    fresh.Inited = true;
    *this = fresh;
}

void UserSetting::SoundDefault() {
    BgmVolume = SeVolume = VoiceVolume = 0.5f;
}

void UserSetting::UpdatePosition(int64_t stageId, int32_t difficulty, int64_t chapterId, int64_t questId) {
    LastPositionData[stageId] = {difficulty, chapterId, questId};
}

std::optional<StorySaveData> UserSetting::GetLastPosition(int64_t stageId) const {
    auto entry = LastPositionData.find(stageId);
    return entry == LastPositionData.end() ? std::nullopt : std::optional(entry->second);
}

bool UserSetting::GetPopupViewFlag(int64_t imageId) const {
    auto entry = HomePopupViewData.find(imageId);
    return entry == HomePopupViewData.end() || entry->second.flag;
}

void UserSetting::SetPopupViewFlag(int64_t id, int32_t type, bool viewflag) {
    // The type is stored only when the id is new; a later call changes the flag alone.
    if (!HomePopupViewData.contains(id))
        HomePopupViewData[id].displayType = type;
    HomePopupViewData[id].flag = viewflag;
}

void UserSetting::CleanupPopupViewData() {
    // The entries to keep go into a second map, so nothing is erased from the one being walked.
    HomePopupDictionary kept;
    for (const auto& [id, choice] : HomePopupViewData)
        if (choice.displayType == 1 || choice.displayType == 2)
            kept[id] = choice;
    HomePopupViewData = kept;
}

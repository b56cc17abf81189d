#pragma once

#include <filesystem>
#include <string>

#include "app/Singleton.h"

namespace N7::LocalData {

// What ties this installation to a player's account: nobody could restore it, so there is a second copy.
class UserGameData : public pemmit::Utils::Singleton<UserGameData> {
public:
    static constexpr const char* NonCreated = "NonCreated";

    UserGameData();

    // True when both values are there. A damaged file is put aside, never written over, and its copy is used.
    bool Load(bool reload);
    void Save();
    void Delete() const;
    // Keeps this identity in a file of its own, "...former-1", since another is about to take its place: its
    // server may know the player again one day, or he may have taken the wrong account over.
    void SetAside() const;
    // The file lies in the persistent folder, its name begins with the prefix.
    void SetSavePathDir(std::string_view prefix);

    bool IsLoaded() const { return loaded; }
    // There was an identity, and it cannot be read: the player must decide before another one is registered.
    bool IsDamaged() const;

    std::string UUID = NonCreated;
    std::string UserCode = NonCreated;

private:
    bool ReadFrom(const std::filesystem::path& file);

    std::filesystem::path filePath;
    bool loaded = false;
};

}  // namespace N7::LocalData

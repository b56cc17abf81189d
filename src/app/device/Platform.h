#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"

// What the device around the game does for it. This base is the plain desktop: it does what a desktop can and
// keeps a record of the rest. A port derives from it and installs itself before the first scene.
class Platform {
public:
    using Values = engine::OrderedMap<std::string, std::string>;

    static Platform& Current();
    static void Install(std::unique_ptr<Platform> platform);  // null: the plain desktop again
    virtual ~Platform() = default;

    // Everything that the game asked for, the latest last: "open https://...", "track enhancement".
    const std::vector<std::string>& Record() const { return record; }

    // --- The device
    virtual std::string Name() const;             // "Linux"
    virtual std::string OperatingSystem() const;  // as the device describes it, with its version
    virtual std::string Model() const;
    virtual int MemoryMegabytes() const;
    // Whether there is a network to try this address on; one on the device itself needs none. Says nothing
    // about the server. Cheap enough for every frame.
    virtual bool CanReach(std::string_view address) const;
    virtual void KeepAwake(bool awake);
    virtual void CopyText(const std::string& text);

    // --- Pages outside the game: http, https and the store's market:// only
    void OpenLink(const std::string& address);

    // Calls a function of the web page that hosts the game. False when there is none.
    virtual bool CallHostingPage(const std::string& function);

    // --- Notifications of the device
    virtual void InitializeNotifications() {}  // before the first is scheduled; may come again
    virtual bool AreNotificationsPermitted() const { return true; }
    virtual void CreateNotificationChannel(const std::string& id, const std::string& name);
    virtual void OpenNotificationSettings();
    // Keys and values by turns. A later one with the same slot takes the place of the earlier.
    virtual int ScheduleNotification(const std::vector<std::string>& keysAndValues, int seconds, int slot);
    virtual void CancelNotification(int slot);
    // Those of earlier runs go on counting. What came due since is shown now.
    void TakeUpNotifications();
    // Shows those whose time has come. Called in each frame, and also while the game is minimised.
    void NotifyDue();

    // --- Messages from the game's servers. The token may come on any thread.
    std::function<void(const std::string& token)> onPushToken;
    virtual void SubscribePushTopic(const std::string& topic);
    virtual void UnsubscribePushTopic(const std::string& topic);

    // --- The store that the game comes from
    virtual bool HasStore() const { return false; }  // without one, nobody is asked to rate the game there

    // --- The device's game services
    virtual bool HasGameServices() const { return false; }  // without them, no screen offers achievements
    virtual bool IsSignedInToGames() const { return false; }
    virtual void SignInToGames() {}  // may take a while, and may fail without a word
    virtual void SignOutOfGames() {}
    virtual void ShowAchievements() {}
    virtual void ReportAchievement(const std::string& id, int percent);

    // --- Milestones for the attribution service
    virtual void StartTracking(const std::string& developerKey, int64_t storeId, bool isDebug);
    virtual void Track(const std::string& event, const Values& parameters);

protected:
    virtual bool HasNetwork() const;
    virtual void ShowPage(const std::string& address);
    virtual void ShowNotification(const std::string& title, const std::string& message);
    void Note(std::string what);

private:
    std::vector<std::string> record;
};

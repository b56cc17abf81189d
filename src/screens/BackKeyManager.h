#pragma once

#include <functional>

#include "app/Singleton.h"

namespace N7::Utils {

// Who gets the back key: everybody who is visible, not below the shop, and wants it; when nobody does, the
// screen goes back.
class BackKeyManager : public pemmit::Utils::SingletonComponent<BackKeyManager> {
public:
    using IsProcessBackDelegate = std::function<bool()>;
    using ProcessBackDelegate = std::function<void()>;

    // The device's key is ignored while this is set, as the tutorial does, or while a BackKeyLock lives;
    // DoBack is not.
    bool BlockBackKey = false;
    bool IsBlocked() const;
    // A cut-scene over the screen: while it lives, the device's key reaches only dialogs.
    engine::Ref<engine::Node> cover;

    void Initialize() {}
    // As long as the sender lives, and whenever its own flag is active.
    void AddBackProcess(engine::Node* sender, IsProcessBackDelegate check, ProcessBackDelegate process);
    // As if the key had been pressed; taken up at the next check.
    void DoBack();
    // For pages that close by a button of their own as well as by the key: whoever calls DoBack has sounded
    // already.
    void PlayBackSound() const;
    void ProcessBack(bool fromEsc);

    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    struct Registration {
        engine::Ref<engine::Node> sender;
        IsProcessBackDelegate check;
        ProcessBackDelegate process;
    };
    bool HasKeyEvent() const;
    bool IsCovered() const;

    std::vector<Registration> registrations;
    bool triggerEscape = false;
    bool seen = false;  // this frame's update phase had a key, so the handlers had their turn
    bool doneProcess = false;
};

}  // namespace N7::Utils

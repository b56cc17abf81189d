#include "screens/BackKeyManager.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/ScreenServices.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/Input.h"
#include "engine/scene/World.h"
#include "screens/BackKeyLock.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Utils {
namespace {

// A tutee's road leads only forwards, whichever screen has unlocked the key for reasons of its own. At the
// title he is still free.
bool IsOnTutorialRoad() {
    return ScreenServices::Current().IsTutee() && !engine::Scenes::Find(Scene::ScenePathList::Start);
}

}  // namespace

namespace {

// The shop lies over the scenes that were there before it, and the back key closes it alone.
bool IsBelowShop(const engine::Node& sender) {
    const auto scenes = engine::Scenes::Loaded();
    const auto shop = std::ranges::find(scenes, engine::Scenes::Find(Scene::ScenePathList::Shop));
    return shop != scenes.end() && std::ranges::find(scenes, sender.GetScene()) < shop;
}

}  // namespace

void BackKeyManager::AddBackProcess(engine::Node* sender, IsProcessBackDelegate check,
                                    ProcessBackDelegate process) {
    registrations.push_back({sender, std::move(check), std::move(process)});
}

void BackKeyManager::DoBack() {
    PlayBackSound();
    triggerEscape = true;
}

void BackKeyManager::PlayBackSound() const {
    if (!triggerEscape)
        Sound::Conductor::PlaySE(Sound::SEList::system_se_back_button);
}

bool BackKeyManager::IsBlocked() const {
    return BlockBackKey || BackKeyLock::IsHeld();
}

bool BackKeyManager::HasKeyEvent() const {
    return triggerEscape || (!IsBlocked() && !IsCovered() && engine::Input::BackReleased() &&
                             !IsOnTutorialRoad() && !Scene::Neighbours::Instance().IsBusy());
}

bool BackKeyManager::IsCovered() const {
    return cover && !Scene::Neighbours::Instance().HasDialog();
}

void BackKeyManager::OnUpdate() {
    std::erase_if(registrations, [](const auto& own) { return !own.sender; });
    seen = HasKeyEvent();
    if (!seen)
        return;
    // What one of them opens or goes back to does not get the same key.
    const auto isAway = [](const auto& own) {
        return !own.sender || !own.sender->IsActive() || IsBelowShop(*own.sender);
    };
    auto all = registrations;
    std::erase_if(all, isAway);
    for (const auto& own : all)
        if (!isAway(own))
            engine::TellGuarded(*this, [&] {
                if (!own.check())
                    return;
                doneProcess = true;
                own.process();
            });
}

void BackKeyManager::OnLateUpdate() {
    if (std::exchange(seen, false))
        ProcessBack(true);
}

void BackKeyManager::ProcessBack(bool fromEsc) {
    const bool taken = doneProcess && fromEsc;
    triggerEscape = false;
    doneProcess = false;
    if (!taken && !Scene::SceneTransfer::DoingTransition())
        Scene::SceneTransfer::Back();
}

}  // namespace N7::Utils

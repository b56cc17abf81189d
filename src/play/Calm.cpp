/*
 * Calls the screen calm once 0.25 seconds have passed without a stir. HasCome asks Stir for the
 * first reason it finds, from calls and scene changes to movements and rolling lists, and restarts
 * the wait whenever there is one. Creation counts as a stir too: made at 10.0, it can say yes from
 * 10.25 on.
 */
#include "play/Calm.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/controls/ScrollView.h"
#include "engine/io/Http.h"
#include "engine/motion/UnderWay.h"
#include "engine/scene/World.h"
#include "features/home/BadgeDisplayController.h"
#include "screens/SceneTransfer.h"

namespace play {
namespace {

// Seconds: longer than the gaps in which one movement hands over to the next.
constexpr double moment = 0.25;

std::vector<engine::Vec2> PlacesOfLists() {
    std::vector<engine::Vec2> places;
    for (const auto* list : engine::FindAll<engine::ScrollView>())
        if (list->content)
            places.push_back(list->Scrolled());
    return places;
}

// It loops by beginning a new movement at the end of each.
bool NeverRests(const engine::Node& node) {
    return node.Get<BadgeDisplayController>();
}

}  // namespace

Calm::Calm() : lastStirredAt(engine::Time::real), scrolled(PlacesOfLists()) {}

bool Calm::HasCome() {
    if (std::string stir = Stir(); !stir.empty()) {
        lastStir = std::move(stir);
        lastStirredAt = engine::Time::real;
    }
    return engine::Time::real - lastStirredAt >= moment;
}

std::string Calm::Stir() {
    // Renewed ahead of the early returns, so that the lists are compared over one frame even after
    // a call or a scene held things up.
    const auto before = std::exchange(scrolled, PlacesOfLists());
    if (engine::Http::InFlight() > 0)
        return "a call is on its way";
    if (N7::Scene::SceneTransfer::SceneIsTransferring())
        return "a scene is on its way";
    for (const auto& nodes : {engine::NodesOfTweensUnderWay(), engine::NodesOfClipsUnderWay()})
        for (const engine::Node* node : nodes)
            if (!node || (node->IsActiveInTree() && !NeverRests(*node)))
                return (node ? node->Path() : "something") + " moves";
    const auto isNear = [](engine::Vec2 a, engine::Vec2 b) { return (a - b).Length() < 0.01f; };
    // A list that comes or goes makes the lengths differ and counts as rolling too.
    return std::ranges::equal(before, scrolled, isNear) ? "" : "a list rolls";
}

}  // namespace play

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "data/api/Presents.h"
#include "data/player/CompositionCardData.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

// Stands in for the game server while one screen is tried alone. It makes up a reply at once: from the
// player's records, which it leaves as they are, from the canned ones in resources/Json, or empty.
//
//     StandaloneSystem::Invole<AccessoryEnhancementResultEntity>({.id = 7}, [](const auto& reply) { ... });
class StandaloneSystem {
    template <class T>
    struct RequestFor {
        using Type = std::string;  // which nobody reads
    };
    template <class T>
    requires requires { typename T::Request; }
    struct RequestFor<T> {
        using Type = typename T::Request;
    };

public:
    template <class T>
    using RequestOf = typename RequestFor<T>::Type;
    // A canned reply is the same object for every caller: who changes it changes the later ones.
    template <class T>
    using Callback = std::function<void(const engine::Shared<T>& reply)>;

    // Calls back before it returns; for a saved deck never. Throws when it has no answer to T, and when a
    // record that the request names is not there.
    template <class T>
    static void Invole(RequestOf<T>& request, const Callback<T>& callback) {
        if (const auto reply = Fabricate(engine::FullNameOf<T>(), &request))
            Success<T>(callback, std::static_pointer_cast<T>(reply));
    }
    template <class T>
    static void Invole(RequestOf<T>&& request, const Callback<T>& callback) {
        Invole<T>(request, callback);
    }
    template <class T>
    static void Success(const Callback<T>& onSuccess, const engine::Shared<T>& data) {
        onSuccess(data);
    }

    static int64_t& EvolvedMasterId();            // what every card evolves into
    static int GetPlayCount(int64_t product_id);  // of the last draw that was begun, whatever its product
    // `after`, or without one `before`, gains a potential.
    static N7::Data::CompositionCardData AutoComposition(const engine::Shared<N7::Data::CardData>& before,
                                                         const engine::Shared<N7::Data::CardData>& after);
    // Into the canned box, with the next free id.
    static void AddPresentData(N7::Present::PresentData data);

    template <class T>
    static void Dump(const T& data) {
        engine::LogInfo(engine::ToJson(data));
    }

private:
    static std::shared_ptr<void> Fabricate(std::string_view entity, void* request);
};

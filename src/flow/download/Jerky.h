#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

// A snack that lies on a tip. Once the little stray has reached it, it is gone after three bites.
class Jerky : public engine::Component {
public:
    static constexpr int LIMIT = 3;  // bites

    MEMBERS(Jerky, Component)

    bool IsBeingEaten() const { return count > 0; }
    void BeEatenBy(engine::Node& eater);

    void OnUpdate() override;

private:
    void Decrease();

    engine::Ref<engine::Node> ombrelObject;
    int count = 0;
    float timeElapsed = 0;
};

// Where snacks lie on the text of each tip.
struct JerkyData {
    enum class JerkyType { Word3, Word5, Word7 };  // how many characters they cover
    struct Jerky {
        engine::Vec2 position;
        JerkyType type;
    };

    static std::vector<Jerky> GetJerkies(int64_t id);
};

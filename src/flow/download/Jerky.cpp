/*
 * Makes a snack disappear bite by bite, and lists where snacks lie on each tip. BeEatenBy takes
 * the first bite at once, which raises count above 0 and so starts the clock in OnUpdate for the
 * later ones. Each bite goes through Decrease, which destroys the node at the last.
 */
#include "flow/download/Jerky.h"

#include "engine/base/Time.h"
#include "engine/draw/RawImage.h"
#include "engine/scene/World.h"

COMPONENT(Jerky)

void Jerky::BeEatenBy(engine::Node& eater) {
    // Kept for the later bites, as each compares the positions anew.
    ombrelObject = &eater;
    timeElapsed = 0;
    Decrease();
}

void Jerky::OnUpdate() {
    if (count == 0)
        return;
    // The second bite comes about half a second after the first, the third about a second after
    // it.
    timeElapsed += engine::Time::delta;
    if (timeElapsed <= 0.5f)
        return;
    timeElapsed = 0;
    Decrease();
}

// A third goes on the side where the eater stands; the rest stays where it lies.
void Jerky::Decrease() {
    if (++count >= LIMIT)
        return engine::Destroy(node);
    auto* const picture = node->Get<engine::RawImage>();
    const bool fromLeft = ombrelObject && ombrelObject->WorldPosition().x < node->WorldPosition().x;
    const float third = 1.0f / LIMIT;
    // partSize.x shrinks along with the node, so dividing by its old value keeps the bites equal:
    // a width of 90 with partSize.x 1 loses 90 / 3 / 1 = 30, then 60 / 3 / (2 / 3) = 30 again.
    const float bite = node->Size().x * third / picture->partSize.x;
    picture->partSize.x -= third;
    if (fromLeft)
        picture->partAt.x += third;
    node->SetSize(node->Size() - engine::Vec2(bite, 0));
    // Moving by half the lost width keeps the uneaten edge where it was.
    node->SetAt(node->At() + engine::Vec2(fromLeft ? bite / 2 : -bite / 2, 0));
}

std::vector<JerkyData::Jerky> JerkyData::GetJerkies(int64_t id) {
    using enum JerkyType;
    // The index is the tip's id, so entry 0 is an empty filler and ids 1 to 19 have snacks.
    static const std::vector<std::vector<Jerky>> tips = {
        {},
        {{{172, 237}, Word3}, {{-127, 161}, Word7}, {{223, 80}, Word5}, {{92, 4}, Word3}},
        {{{-90, 237}, Word3}, {{-23, 158}, Word3}, {{22, 87}, Word5}, {{28, -1}, Word3}},
        {{{-290, 247}, Word5}, {{136, 157}, Word3}, {{78, 82}, Word3}, {{50, -1}, Word3}},
        {{{99, 158}, Word3}, {{-220, 3}, Word5}, {{120, -1}, Word3}},
        {{{-320, 237}, Word3}, {{53, 168}, Word5}, {{-276, 86}, Word3}, {{52, 90}, Word5}},
        {{{184, 237}, Word3}, {{-297, 158}, Word3}, {{-222, 80}, Word5}, {{-106, -75}, Word3}},
        {{{238, 237}, Word3}, {{-90, 156}, Word7}, {{-290, 1}, Word3}, {{42, -74}, Word3}},
        {{{-310, 237}, Word3}, {{204, 79}, Word3}, {{-280, 2}, Word3}, {{203, 9}, Word5}},
        {{{176, 237}, Word3}, {{-218, 158}, Word3}, {{20, 86}, Word5}, {{-111, -77}, Word3}},
        {{{-288, 247}, Word5}, {{346, 242}, Word3}, {{108, 93}, Word5}, {{41, 0}, Word7}},
        {{{19, 237}, Word3}, {{42, 165}, Word3}, {{-304, 80}, Word3}, {{104, 80}, Word5}},
        {{{291, 237}, Word3}, {{-259, 158}, Word3}, {{82, 4}, Word3}, {{-168, -74}, Word7}},
        {{{259, 233}, Word7}, {{31, 159}, Word3}, {{303, 81}, Word3}, {{-51, -7}, Word3}},
        {{{-311, 237}, Word3}, {{-14, 164}, Word5}, {{90, 81}, Word3}, {{241, -1}, Word3}},
        {{{-326, 237}, Word3}, {{-318, 162}, Word3}, {{-17, 84}, Word5}, {{-288, -1}, Word3}},
        {{{-332, 237}, Word3}, {{244, 161}, Word3}, {{99, 87}, Word5}, {{272, -1}, Word3}},
        {{{-138, 166}, Word5}, {{199, 158}, Word3}, {{-242, -1}, Word3}, {{-247, -74}, Word3}},
        {{{-345, 240}, Word3}, {{28, 239}, Word3}, {{-241, 88}, Word5}, {{157, 88}, Word5}},
        {{{-332, 239}, Word3}, {{-62, 241}, Word3}, {{-30, 159}, Word3}, {{-166, 86}, Word5}},
    };
    return id < 0 || id >= std::ssize(tips) ? std::vector<Jerky>() : tips[static_cast<size_t>(id)];
}

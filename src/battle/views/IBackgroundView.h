#pragma once

namespace Battle {

// What skills do to the field's background: a component beside its animator. It calls nobody back, so a
// battle without pictures goes without one.
struct IBackgroundView {
    virtual ~IBackgroundView() = default;
    virtual void OnSoundWave() = 0;
    virtual void OnQuake() = 0;
};

}  // namespace Battle

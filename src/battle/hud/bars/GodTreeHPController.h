#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace Battle {

// The HP of the tree. The figures show a change at once, the gauge glides there.
class GodTreeHPController : public engine::Component {
public:
    enum class State { Fine, Caution, Danger };

    void Initialize(int maxHP);
    void SetMaxHP(int most);
    void SetCurrentHP(int currentHP);  // unlike writing CurrentHP, it shows in the figures within this frame
    State GetCurrentState() const;
    int CautionHP() const { return cautionHP != 0 ? cautionHP : maxHP / 2; }
    void OnUpdate() override;

    int CurrentHP = 0;

    engine::Ref<engine::Image> fineGauge, cautionGauge, dangerGauge;
    engine::Ref<engine::Text> currentHPText, maxHPText;
    engine::Color fineColor, cautionColor, dangerColor;
    int dangerHP = 1;
    int cautionHP = 0;  // 0: half of the most
    float smoothTime = 0.1f;
    float maxSpeed = 20;  // HP a second
    MEMBERS(GodTreeHPController, Component, fineGauge, cautionGauge, dangerGauge, currentHPText, maxHPText,
            fineColor, cautionColor, dangerColor, dangerHP, cautionHP, smoothTime, maxSpeed)

private:
    void UpdateCurrentHP();
    void Glide(float target);

    int maxHP = 0;
    float nowHP = 0, velocity = 0;  // of the gauge
    State prevState = State::Fine;
};

}  // namespace Battle

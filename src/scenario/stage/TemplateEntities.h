#pragma once

#include "scenario/stage/BaseEntity.h"

namespace pemmit::Scenario::Entity {

// Plays a built-in template: each show adds one more copy, and all go with the entity. It has neither colour
// nor fade: those call back at once.
class TemplateEntity : public BaseEntity {
public:
    engine::Ref<engine::Node> anim;  // holds the copies
    MEMBERS(TemplateEntity, BaseEntity, anim)

    void Setup(const std::string& name) override;
    void SetShow(bool flg, float duration, Callback onFinish) override;

protected:
    virtual void Prepare(engine::Node&) {}  // a new copy

private:
    engine::Ref<engine::Node> templateObject;
};

// In front of the actors.
class AnimationTemplateEntity : public TemplateEntity {
public:
    static constexpr std::string_view Kind = "AnimationTemplateEntity";
    MEMBERS(AnimationTemplateEntity, TemplateEntity)

    std::string_view Type() const override { return Kind; }
};

// A waykeeper's transformation.
class TransAnimationEntity : public AnimationTemplateEntity {
public:
    static constexpr std::string_view Kind = "TransAnimationEntity";
    MEMBERS(TransAnimationEntity, AnimationTemplateEntity)

    std::string_view Type() const override { return Kind; }
    void SetupTransCharacter(int id) { characterId = id; }

protected:
    void Prepare(engine::Node& copy) override;

private:
    int characterId = 0;
};

// Between the background and the actors.
class BgEffectTemplateEntity : public TemplateEntity {
public:
    static constexpr std::string_view Kind = "BgEffectTemplateEntity";
    MEMBERS(BgEffectTemplateEntity, TemplateEntity)

    std::string_view Type() const override { return Kind; }
};

}  // namespace pemmit::Scenario::Entity

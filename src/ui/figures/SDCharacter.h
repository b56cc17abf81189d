#pragma once

#include <optional>
#include <string>

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"

// Under which name the pictures of a character lie.
struct SDCharacterName {
    // Its number; the first character's for those without pictures.
    static std::string GetCharacterShortName(int64_t id);
};

// A small figure that stands about, or cheers.
class SDCharacterController : public engine::Component {
public:
    struct Parameter {
        std::string triggerName;
        bool isGlad = false;
    };

    engine::Ref<engine::Image> characterImage;
    int64_t SdcharaImageID = 1;
    MEMBERS(SDCharacterController, Component, characterImage, SdcharaImageID)

    std::optional<Parameter> param;

    void SetHappy();  // right after the figure was made

    void OnStart() override;
};

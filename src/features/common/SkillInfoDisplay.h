#pragma once

#include <string>
#include <vector>

#include "data/player/CardData.h"
#include "data/rules/SkillSettings.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/dialogs/ModalComponent.h"

// A skill wherever the game tells of one: its kind, its name with the level, what it does.
class SkillInfoDisplay : public engine::Component, public ModalBase {
public:
    using SkillCategory = N7::Data::SkillCategory;
    using Element = N7::Data::Element;

    engine::Ref<engine::Text> nameLabel, detailLabel, categoryLabel;
    engine::Ref<engine::Image> categoryIcon, categoryBoard;
    std::vector<engine::Sprite> iconSprite, bordSprite;  // for leader, active, support; last: in a colour
    engine::Ref<engine::Node> friendSkillNotice;         // for the screens with friends
    MEMBERS(SkillInfoDisplay, Component, nameLabel, detailLabel, categoryLabel, categoryIcon, categoryBoard,
            iconSprite, bordSprite, friendSkillNotice)

    // Level 0 is not shown. An element other than All colours the board.
    void SetData(SkillCategory category, const std::string& name, const std::string& detail, int level,
                 Element element);
    void SetSupportSkillData(const N7::Data::CardData& card);
    // Changes nothing when there is no such skill.
    void SetSupportSkillId(int64_t id, int level, Element element);

private:
    void SetText(SkillCategory category, const std::string& name, const std::string& detail, int level);
    void SetTexture(size_t look, Element element);
};

// The body of a small dialog about a skill, with a badge for each element.
class SkillModal : public engine::Component, public ModalBase {
public:
    std::vector<engine::Ref<engine::Node>> elements;  // by Element
    engine::Ref<engine::Text> SkillNameLabel, SkillDescLabel;
    MEMBERS(SkillModal, Component, elements, SkillNameLabel, SkillDescLabel)
    ACTIONS(Setup)

    void Setup();  // leaves only the badge for all elements
};

#pragma once

#include "data/player/CardData.h"
#include "data/rules/GameConstants.h"
#include "engine/draw/Text.h"
#include "ui/widgets/BaseImageChanger.h"
#include "ui/widgets/BaseProgressBar.h"

namespace N7::Card::Enhancement {

// A card's level, stats and skills before and after a meal: the template Growth/CardPanel.
class BaseCardInfoView : public engine::Component {
public:
    engine::Ref<engine::Text> beforeLv, afterLv, afterLvMax, beforeHp, afterHp, beforeAtk, afterAtk;
    engine::Ref<View::FillProgressBar> expFill;
    engine::Ref<engine::Image> expMaxFill;
    engine::Ref<engine::Node> nextForm;  // what the last level says of a card that can evolve
    engine::Ref<Utils::ImageSwapper> elementImg;
    engine::Ref<engine::Text> expUp;
    engine::Ref<engine::Text> lvMax, atkMax, hpMax;
    engine::Ref<ArrowImageHelper> arrows;
    engine::Ref<engine::Node> extras, noExtras;  // what follows the stats, and else the card
    engine::Ref<engine::Node> skillContainer;    // the active skill
    engine::Ref<engine::Text> skillName, skillLv;
    engine::Ref<engine::Node> activeContainer;  // the support skill
    engine::Ref<engine::Text> activeName, activeLv;
    engine::Ref<engine::Image> categoryIcon, categoryBoard;
    std::vector<engine::Sprite> iconSprite, bordSprite;  // for ordinary cards, and for assist cards
    MEMBERS(BaseCardInfoView, Component,
            required(beforeLv, afterLv, afterLvMax, beforeHp, afterHp, beforeAtk, afterAtk, expFill,
                     expMaxFill, nextForm, elementImg, expUp, lvMax, atkMax, hpMax, arrows, extras, noExtras,
                     skillContainer, skillName, skillLv, activeContainer, activeName, activeLv, categoryIcon,
                     categoryBoard, iconSprite, bordSprite))

protected:
    // Level, life, attack and the names of the skills. Skills that the card lacks are hidden.
    void SetBefore(const Data::CardData& card);
    void SetAfterLevel(int minLv, int maxLv);
    // What has grown stands out, behind a green arrow.
    void SetParam(int before, int after, engine::Image& img, engine::Text& text,
                  engine::Color upColor = Data::ColorPreset::White) const;
    void CompareStats(const Data::CardData& before, const Data::CardData& after) const;
    void IsMaxView(bool isMax);
    // After the last change of what is shown below the stats.
    void FillGap() const;

private:
    void SetSkills(const Data::CardData& card);
    void SetPortrait(int64_t imageId) const;
};

}  // namespace N7::Card::Enhancement

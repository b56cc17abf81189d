#pragma once

#include <set>

#include "data/master/QuestTables.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "ui/widgets/BaseImageChanger.h"

// The signboard of the map: where the player is, and of which colour the strays are there.
class EpisodeBoardView : public engine::Component {
public:
    engine::Ref<engine::Node> boardBackGround;
    engine::Ref<engine::Image> eventPartLeft, enemyElementBackground;
    engine::Ref<engine::Text> episodeTitle, enemyElementText;
    engine::Ref<N7::Utils::ImageSwapper> enemyElement;
    engine::Ref<engine::Node> enemyElementSlot;
    std::vector<engine::Ref<N7::Utils::ImageSwapper>> manyElements;
    MEMBERS(EpisodeBoardView, Component,
            required(boardBackGround, eventPartLeft, enemyElementBackground, episodeTitle, enemyElementText,
                     enemyElement, enemyElementSlot, manyElements))

    // An event may bring an ornament of its own.
    void SetData(std::optional<int64_t> layoutId);
    // Typed letter by letter; one that is too long slides through.
    void SetEpisodeTitle(const std::string& chapter, const std::string& episode);
    // What the episode promises; for a negative one, all that were found there.
    void SetEnemyElement(int element, const std::set<int32_t>& found);

    void OnCreate() override;

private:
    engine::Tween sequence;
    std::string currentTitle;
    engine::Vec2 initPos, boarSize;
};

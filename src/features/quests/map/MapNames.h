#pragma once

// The templates and pictures of the story's screens. An event may have pictures of its own under these names.
struct MapNames {
    static constexpr const char* TemplateName = "Layouts/Prefabs/Story/StagePrefab";
    static constexpr const char* QuestTemplateName = "Layouts/Prefabs/Story/BaseQuest";
    static constexpr const char* ScenarioOpen = "story_icon_scenario_open";
    static constexpr const char* ScenarioClose = "story_icon_scenario_close";
    static constexpr const char* EnemyNormal = "story_icon_enemy_normal";
    static constexpr const char* EnemyBoss = "story_icon_enemy_boss";
    static constexpr const char* StoryPartTitleLeft = "story_part_title_left";
};

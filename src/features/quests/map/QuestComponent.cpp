/*
 * Creates a stage's item from its template and fills it from the stage's master row and the
 * player's progress. CreateItem hangs it under the given parent, and SetupWithData must follow
 * before the ids or the lock mean anything. The button's interactable flag is the only record of
 * the lock, and IsLocked reads it back from there.
 */
#include "features/quests/map/QuestComponent.h"

#include "app/text/ConvertUtil.h"
#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/quests/map/MapNames.h"

using StoryType = StoryConstants::StoryType;

COMPONENT(QuestComponent)

namespace {

constexpr engine::Color Grey{0.5f, 0.5f, 0.5f, 1};

const char* IconOf(StoryType kind, bool isFinished) {
    // A daily stage's icon tells whether it is finished; for other kinds only a boss makes a
    // difference.
    if (kind == StoryType::Daily)
        return isFinished ? MapNames::ScenarioOpen : MapNames::ScenarioClose;
    return kind == StoryType::Boss ? MapNames::EnemyBoss : MapNames::EnemyNormal;
}

}  // namespace

QuestComponent& QuestComponent::CreateItem(engine::Node& parent) {
    return *engine::Instantiate(engine::LoadTemplate(MapNames::QuestTemplateName), &parent)
                .Get<QuestComponent>();
}

void QuestComponent::SetupWithData(const N7::Data::StageData& stage, int64_t next, int64_t layoutId,
                                   bool isNew) {
    const auto master = stage.MasterData();
    const StoryType kind = master->QuestType();
    id = master->id;
    nextId = next;
    node->name = Format("Stage{0}", id);
    title->text = master->title.value_or("");
    background->interactable = !stage.locked;

    scenarioItem->sprite =
        N7::GameResourceManager::Instance()->GetStoryIconImage(layoutId, IconOf(kind, stage.finish));
    scenarioItem->color = attackRestrictionsWarning->color = stage.locked ? Grey : engine::Color{};
    attackRestrictionsWarning->node->SetActive(master->battle_limit_table_id != 0);
    // A daily stage has no stars to show, and others show them only once finished. The pictures
    // count from 0, so three stars take index 2.
    starItem->node->SetActive(kind != StoryType::Daily && stage.finish);
    starItem->SetIndex(stage.StarCount() - 1);

    // Compares by the order of the enum: this kind and all after it carry a label.
    stageDifficultyBase->SetActive(kind >= StoryType::EventDifficutlyType1);
    if (stageDifficultyBase->IsActive())
        stageDifficultyText->text = N7::Utils::ConvertUtil::ToN7Str(Format("Stage_{0}", kind));
    // A stage that allows auto clear shows exactly one of the two icons, any other stage neither.
    skipIcon->SetActive(master->AutoClear() && stage.play_auto_clear);
    lockIcon->SetActive(master->AutoClear() && !stage.play_auto_clear);
    pointer->SetActive(isNew);
    // The pointer swings half a turn about its upright axis and back, without end.
    if (isNew)
        RotateTo(pointer, {0, 180, 0}, 1).Looped(-1, engine::Loop::PingPong);
}

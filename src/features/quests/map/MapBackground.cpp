/*
 * Shows one background at once if there was none, else fades the front image out over the next one
 * and then swaps them.
 */
#include "features/quests/map/MapBackground.h"

#include "assets/GameResourceManager.h"
#include "engine/scene/Node.h"

COMPONENT(MapBackground)

void MapBackground::ChangeBackGround(int64_t background_id) {
    // Finishing a running fade does its swap now, so the comparison below sees the picture that
    // was shown last.
    transitAnimation.Complete();
    const engine::Sprite picture =
        N7::GameResourceManager::Instance()->GetStoryBackgroundImage(background_id);
    background->node->SetActive(true);
    if (!background->sprite || background->sprite == picture) {
        background->sprite = picture;
        return;
    }
    backgroundNext->sprite = picture;
    backgroundNext->node->SetActive(true);
    transitAnimation = FadeTo(background, 0, 0.5f).OnComplete([this] {
        background->sprite = std::exchange(backgroundNext->sprite, {});
        background->color = {};
        backgroundNext->node->SetActive(false);
    });
}

/*
 * Plays the unfolding and folding of the title's panels as vertical scale motions, and switches a
 * panel's node off once it is folded.
 */
#include "flow/title/TitleMenus.h"

#include "engine/scene/Node.h"

COMPONENT(TitleSubMenu)
COMPONENT(InheritedMenu)
COMPONENT(CooperationMenu)

void TitleMenu::Open(float seconds) {
    isOpen = true;
    node->SetScale({1, 0, 1});
    node->SetActive(true);
    motion.Kill();
    motion = ScaleTo(node, 1, seconds).With(engine::Ease::OutBack);
}

void TitleMenu::Close(float seconds) {
    motion.Kill();
    // The panel stays active and counts as open until the motion has ended, so that the folding
    // can be seen.
    motion = ScaleTo(node, {1, 0, 1}, seconds).OnComplete([this] {
        isOpen = false;
        node->SetActive(false);
    });
}

/*
 * Builds the views of characters, pairs, target markers and focus rings through one shared helper,
 * which copies a template or else creates a node with the plain twin. A marker must exist before
 * its focus rings, which are placed below it.
 */
#include "battle/views/PlayerViews.h"

#include "battle/kernel/BattleResource.h"
#include "battle/kernel/PlainViews.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/plain/PlainPlayerCharaView.h"
#include "battle/views/plain/PlainPlayerPairView.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace Battle {

namespace {

template <class View, class Twin>
View& Make(std::string_view path, engine::Node* parent) {
    const engine::Node* original = UsePlainViews() ? nullptr : engine::FindTemplate(path);
    // A template whose root lacks the wanted view counts as missing.
    if (original && original->Get<View>())
        return *engine::Instantiate(*original, parent).template Get<View>();
    // The node is named after the last part of the path, here "PlayerCharaView" or
    // "PlayerPairView"; a path without a slash is kept whole.
    return engine::CreateNode(path.substr(path.rfind('/') + 1), parent).Add<Twin>();
}

}  // namespace

IPlayerCharaView& PlayerViews::MakeChara(PlayerChara& chara) {
    return Make<IPlayerCharaView, PlainPlayerCharaView>(CharaTemplate, chara.CharaSpriteRenderRoot.get());
}

IPlayerPairView& PlayerViews::MakePair(PlayerPair& pair) {
    return Make<IPlayerPairView, PlainPlayerPairView>(PairTemplate, pair.node);
}

IMoveTargetView& PlayerViews::MakeMoveTarget(PlayerPair& pair) {
    auto& marker = Make<IMoveTargetView, PlainMoveTargetView>(BattleResource::TEMPLATE_PLAYER_MOVE_TARGET,
                                                              pair.node->Parent());
    // As a sibling the marker does not inherit the pair's place, so it is set here.
    NodeOf(marker).SetWorldPosition(pair.Position());
    return marker;
}

ICharaFocusView& PlayerViews::MakeFocus(IMoveTargetView& marker) {
    return Make<ICharaFocusView, PlainCharaFocusView>(BattleResource::TEMPLATE_PLAYER_CHARA_FOCUS,
                                                      &NodeOf(marker));
}

engine::Node& PlayerViews::NodeOf(IMoveTargetView& marker) {
    // The interface knows no node, so this casts across to the component; a marker that is none
    // would throw.
    return *dynamic_cast<engine::Component&>(marker).node;
}

}  // namespace Battle

#pragma once

#include <string>

#include "data/master/BaseMasterData.h"
#include "engine/scene/Node.h"

// What CreateThumbnail has found and made.
struct Thumbnail {
    N7::Data::Row<N7::Data::BaseMasterData> record;
    std::string name, description;
    engine::Ref<engine::Node> node;  // empty for the categories that have no picture
};

// Shows any reward below `parent`, as large as fits its rectangle:
//
//     label->text = CreateThumbnail(reward.category, reward.id, iconPlace).name;
//
// It takes no touches, and adds to what is there: a row that is filled again destroys `node` first. An id
// that the tables don't know shows a question mark.
Thumbnail CreateThumbnail(N7::Data::ItemCategory category, int64_t masterId, engine::Node* parent);

// Scales a thumbnail of any kind so that its picture fills its parent; a card's level then hangs below.
void FitThumbnail(engine::Node& thumbnail);

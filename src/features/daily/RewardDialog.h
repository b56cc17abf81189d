#pragma once

#include "data/player/LoginBonusData.h"
#include "engine/scene/Node.h"
#include "engine/scene/Streams.h"
#include "ui/widgets/ExText.h"

// What today's login bonus has brought.
class RewardDialog : public engine::Component {
public:
    engine::Ref<N7::UI::ExText> title;
    engine::Ref<engine::Text> itemName, words;
    engine::Ref<engine::Node> iconSlot;
    std::map<N7::Data::BonusCategory, N7::Utils::TextData::IDs> idDictionary;  // the titles
    MEMBERS(RewardDialog, Component, required(title, itemName, words, iconSlot), idDictionary)

    engine::Value<std::string> FormatConnector;  // for a title with a live parameter

    void Setup(const N7::Data::LoginBonusData& bonus);
};

/*
 * Holds the address of a regulation text, which comes in as a member or through an action and is
 * read by OpenRegulation.
 */
#pragma once

#include "engine/scene/Component.h"

namespace N7::Regulation {

// On no screen yet.
class AgreeDialog : public engine::Component {
public:
    std::string regulationURL;
    MEMBERS(AgreeDialog, Component, regulationURL)
    ACTIONS(SetRegulationURL, OpenRegulation)

    void SetRegulationURL(const std::string& url) { regulationURL = url; }
    void OpenRegulation();
};

}  // namespace N7::Regulation

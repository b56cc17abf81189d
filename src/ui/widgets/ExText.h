#pragma once

#include <string>
#include <vector>

#include "app/text/TextData.h"
#include "engine/draw/Text.h"
#include "engine/scene/Streams.h"

namespace N7::UI {

// A component that gives a text one of its parameters, and each change of it.
struct ParamCallback {
    virtual ~ParamCallback() = default;
    virtual engine::Stream<std::string> Param() = 0;
};

// A text of the text table, with its placeholders filled.
class ExText : public engine::Text {
public:
    using IDs = Utils::TextData::IDs;

    IDs textDataId{};
    std::vector<IDs> formatParams;  // whose texts fill {0}, {1}, ...
    std::vector<engine::Ref<ParamCallback>> formatVariable;
    MEMBERS(ExText, Text, textDataId, formatParams, formatVariable)

    // With its placeholders as they are, until Format is called.
    void SetTextDataId(IDs id);
    void SetFormatParams(std::vector<IDs> ids);
    void SetFormatVariable(std::vector<engine::Ref<ParamCallback>> variables);

    void Format();
    template <class... Arguments>
    const std::string& Format(const Arguments&... arguments) {
        return text = Utils::TextData::Format(textDataId, arguments...);
    }
    // Follows the live parameters from now on; those without a value yet are empty.
    void FormatV();

    void OnCreate() override;

private:
    std::vector<std::string> propertyItems;
    std::vector<engine::Subscription> following;
};

// The same for a text that stands elsewhere. On no screen yet.
class ExTextHelper : public engine::Component {
public:
    using IDs = Utils::TextData::IDs;

    IDs textDataId{};
    std::vector<IDs> formatParams;
    engine::Ref<engine::Text> text;
    MEMBERS(ExTextHelper, Component, textDataId, formatParams, text)

    void SetTextDataId(IDs id);
    void SetFormatParams(std::vector<IDs> ids);

    void Format();
    template <class... Arguments>
    std::string Format(const Arguments&... arguments) {
        return text ? text->text = Utils::TextData::Format(textDataId, arguments...) : "";
    }
    void Setup();

    void OnCreate() override { Setup(); }
};

}  // namespace N7::UI

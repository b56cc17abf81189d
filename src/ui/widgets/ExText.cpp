/*
 * Fills texts from the text table by id, with the texts of other ids or with live parameters in
 * their placeholders. Each setter stores what it gets and rewrites the text at once. On creation
 * live parameters go before ids, and the bare text comes last.
 */
#include "ui/widgets/ExText.h"

#include "app/text/TextIds.h"

namespace N7::UI {

using Utils::TextData;

COMPONENT(ExText)
COMPONENT(ExTextHelper)

void ExText::OnCreate() {
    Text::OnCreate();
    if (!formatVariable.empty())
        FormatV();
    else if (!formatParams.empty())
        Format();
    else if (textDataId != IDs::Empty && text.empty())  // a hidden one may have been filled in already
        SetTextDataId(textDataId);
}

void ExText::SetTextDataId(IDs id) {
    textDataId = id;
    text = TextData::Get(id).text;
}

void ExText::SetFormatParams(std::vector<IDs> ids) {
    formatParams = std::move(ids);
    Format();
}

void ExText::SetFormatVariable(std::vector<engine::Ref<ParamCallback>> variables) {
    formatVariable = std::move(variables);
    FormatV();
}

void ExText::Format() {
    text = TextData::Format(textDataId, formatParams);
}

void ExText::FormatV() {
    // The old callbacks write into propertyItems by index, so they end before it gets a new size,
    // which may be smaller.
    for (auto& subscription : following)
        subscription.End();
    following.clear();
    propertyItems.assign(formatVariable.size(), "");
    for (size_t i = 0; i < formatVariable.size(); ++i)
        following.push_back(formatVariable[i]->Param().Subscribe(this, [this, i](const std::string& value) {
            propertyItems[i] = value;
            Format(propertyItems);
        }));
}

void ExTextHelper::SetTextDataId(IDs id) {
    textDataId = id;
    if (text)
        text->text = TextData::Get(id).text;
}

void ExTextHelper::SetFormatParams(std::vector<IDs> ids) {
    formatParams = std::move(ids);
    Format();
}

void ExTextHelper::Format() {
    // The list goes as one argument to the template overload, so this does not call itself.
    Format(formatParams);
}

void ExTextHelper::Setup() {
    // Unlike ExText on creation, this also overwrites a text that already has words in it.
    if (!formatParams.empty())
        Format();
    else if (textDataId != IDs::Empty)
        SetTextDataId(textDataId);
}

}  // namespace N7::UI

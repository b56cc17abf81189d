#pragma once

#include <optional>

#include "engine/controls/ScrollView.h"
#include "ui/overlays/UILoading.h"
#include "ui/widgets/ExText.h"

namespace N7::Utils {

// Says in the middle of a scroll view that there is nothing in it, once it has been loaded.
class EmptyScrollPlaceholder : public engine::Component {
public:
    using IDs = TextData::IDs;

    MEMBERS(EmptyScrollPlaceholder, Component)

    EmptyScrollPlaceholder();
    // So many rows are no content, such as the entry that removes.
    void Setup(std::optional<IDs> id = {}, int entries = 0);

    void OnStart() override;

private:
    void CheckChild();
    void Show(bool show);

    engine::Ref<engine::ScrollView> scroll;
    engine::Ref<UILoading> loading;
    engine::Ref<UI::ExText> emptyItem;
    engine::Subject<> trigger;
    IDs warningId;
    int entriesBesides = 0;
};

struct EmptyScrollPlaceholderExtension {
    static void SetupPlaceHolder(engine::ScrollView& scroll, std::optional<TextData::IDs> id = {},
                                 int entries = 0);
};

}  // namespace N7::Utils

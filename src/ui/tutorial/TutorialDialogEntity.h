#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Members.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"

namespace N7::Tutorial {

struct PageData {
    std::optional<std::string> title;       // a page that has one stands in the dialog with pictures
    std::optional<std::string> image_path;  // the number of a tutorial picture
    std::string description;
    RECORD(PageData, title, image_path, description)

    engine::Sprite Picture() const;
    std::string ToString() const;
};

struct DialogData {
    std::vector<PageData> pages;
    RECORD(DialogData, pages)
};

// All that the tutorial explains, by the number of the step.
struct TutorialDialogEntity {
    engine::OrderedMap<int32_t, DialogData> dialogs;
    DialogData dialog_update;
    RECORD(TutorialDialogEntity, dialogs, dialog_update)
};

}  // namespace N7::Tutorial

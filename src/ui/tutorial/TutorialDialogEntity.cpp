#include "ui/tutorial/TutorialDialogEntity.h"

#include "app/text/Format.h"

namespace N7::Tutorial {

std::string PageData::ToString() const {
    return Format("[PageData title={0} image_path={1} description={2}]", title.value_or(""),
                  image_path.value_or(""), description);
}

}  // namespace N7::Tutorial

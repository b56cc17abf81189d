/*
 * Finds the sprite for a tutorial page's picture and writes a page out as text.
 */
#include "ui/tutorial/TutorialDialogEntity.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"

namespace N7::Tutorial {

engine::Sprite PageData::Picture() const {
    int64_t picture = 0;
    // A missing path, or one that can't be read as a number, gives an empty sprite, and the dialog
    // then hides its image.
    const bool hasPicture = image_path && engine::ReadText(picture, *image_path);
    return hasPicture ? GameResourceManager::Instance()->GetTutorialImage(picture) : engine::Sprite();
}

std::string PageData::ToString() const {
    return Format("[PageData title={0} image_path={1} description={2}]", title.value_or(""),
                  image_path.value_or(""), description);
}

}  // namespace N7::Tutorial

/*
 * Joins the word lists of the seven families into one by copying, message words first and picture
 * words last.
 */
#include "scenario/words/Vocabulary.h"

namespace pemmit::Scenario::Command {

Words AllWords() {
    Words all;
    for (const Words& family : {MessageWords(), SoundWords(), SystemWords(), ActorWords(), EntityWords(),
                                CameraWords(), PictureWords()})
        all.insert(all.end(), family.begin(), family.end());
    return all;
}

}  // namespace pemmit::Scenario::Command

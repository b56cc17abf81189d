/*
 * Reads the animation, scene and template files of the game and reports those that fail to load.
 * For layouts it goes further: it walks the animators in the loaded tree and checks that the
 * paths, components and methods named in their clips exist there, which loading an animation alone
 * can't tell. Failures are collected per file, so one run lists them together. A last test checks
 * that the play helper rejects steps it can't carry out.
 */
#include <gtest/gtest.h>

#include "engine/base/Content.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Layout.h"
#include "tests/play/Play.h"

namespace {

// A call without a component name may be taken by any component of the node that has such an
// action; a named one needs exactly that type.
bool Takes(const engine::Node& node, const engine::AnimationClip::Call& call) {
    for (const engine::Component* component : node.Components()) {
        const auto* type = engine::ComponentType::Of(*component);
        if (type && (call.component.empty() || type == engine::ComponentType::Find(call.component)) &&
            type->info().FindAction(call.method))
            return true;
    }
    return false;
}

// Whether every clip finds what it moves and whom it calls.
void CheckAnimators(const std::string& file, const engine::Node& top) {
    for (const engine::Animator* animator : top.GetAllInChildren<engine::Animator>(true)) {
        if (!animator->animation)
            continue;
        const auto at = [&](const std::string& path) {
            // An empty path means the animator's own node, other paths start from it.
            return path.empty() ? animator->node : animator->node->Child(path);
        };
        for (const auto& clip : animator->animation->clips) {
            const std::string place = file + " " + animator->node->Path() + ": clip " + clip->name + ": ";
            for (const auto& curve : clip->curves) {
                const engine::Node* node = at(curve.path);
                // A curve without a component moves the node itself, so the node is enough.
                // Otherwise a component of exactly the curve's type must sit on it; a missing node
                // has an empty list and stays not found.
                bool found = node && !curve.value.component;
                for (const engine::Component* component :
                     node ? node->Components() : std::span<engine::Component* const>())
                    found |= engine::ComponentType::Of(*component) == curve.value.component;
                EXPECT_TRUE(found) << place << curve.path << " " << curve.name;
            }
            for (const auto& call : clip->calls) {
                const engine::Node* node = at(call.path);
                EXPECT_TRUE(node && Takes(*node, call)) << place << call.path << " " << call.method;
            }
        }
    }
}

}  // namespace

TEST(Content, EveryAnimationLoads) {
    Play play;
    for (const auto& file : engine::Content::List("animations", ".xml")) {
        const std::string text = engine::Content::Read(file);
        // Caught here, inside the loop, so that a broken file doesn't hide the ones after it.
        try {
            if (text.find("<animator") != std::string::npos)
                engine::AnimationSet::Read(text, file);
            else
                engine::AnimationClip::Read(text, file);
        } catch (const std::exception& error) {
            ADD_FAILURE() << error.what();
        }
    }
}

TEST(Content, EveryLayoutLoads) {
    Play play;
    int count = 0;
    for (const std::string folder : {"scenes", "templates"})
        for (const auto& file : engine::Content::List(folder, ".xml")) {
            const std::string text = engine::Content::Read(file);
            // Files of the folder with another kind of content are passed over and not counted.
            if (text.find(folder == "scenes" ? "<scene" : "<template") == std::string::npos)
                continue;
            ++count;
            try {
                if (folder == "scenes")
                    for (const auto& root : engine::Layout::ReadScene(text, file))
                        CheckAnimators(file, *root);
                else
                    CheckAnimators(file, *engine::Layout::ReadTemplate(text, file));
            } catch (const std::exception& error) {
                ADD_FAILURE() << error.what();
            }
        }
    // Without this, an empty listing would pass as a success.
    EXPECT_GT(count, 0);
}

TEST(Play, TouchesWhatAPersonSees) {
    Play play;
    play.Open("Debug/Controls");
    EXPECT_THROW(play.Tap("Nowhere"), play::StepError);
    EXPECT_THROW(play.Run("fly 3"), play::StepError);
    // A valid step still runs after the two rejected ones.
    play.Run("until /Canvas 1");
}

/*
 * Loads all scene and template layouts of the content and plays a few steps in a debug scene,
 * including two that must fail.
 */
#include <gtest/gtest.h>

#include "engine/Content.h"
#include "engine/Layout.h"
#include "tests/play/Play.h"

TEST(Content, EveryLayoutLoads) {
    Play play;
    int count = 0;
    for (const std::string folder : {"scenes", "templates", "resources"})
        for (const auto& file : engine::Content::List(folder, ".xml")) {
            const std::string text = engine::Content::Read(file);
            // Not every XML file in these folders is a layout; those without the expected tag are
            // passed over.
            if (text.find(folder == "scenes" ? "<scene" : "<template") == std::string::npos)
                continue;
            ++count;
            try {
                if (folder == "scenes")
                    engine::Layout::ReadScene(text, file);
                else
                    engine::Layout::ReadTemplate(text, file);
            } catch (const std::exception& error) {
                // Records the failure and goes on, so one run names all broken layouts.
                ADD_FAILURE() << error.what();
            }
        }
    // Without this, an empty or misplaced content folder would pass.
    EXPECT_GT(count, 0);
}

TEST(Play, TouchesWhatAPersonSees) {
    Play play;
    play.Open("Debug/Controls");
    EXPECT_THROW(play.Tap("/Canvas/Nowhere"), play::StepError);
    EXPECT_THROW(play.Run("fly 3"), play::StepError);
    play.Run("until /Canvas 1");
}

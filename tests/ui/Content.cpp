#include "engine/base/Content.h"

#include <gtest/gtest.h>

namespace {

// Templates name pictures, which only the built content has.
struct BuiltContent : testing::Environment {
    void SetUp() override { engine::Content::SetRoots({BUILT_CONTENT, "content"}); }
};
[[maybe_unused]] const auto* const built = testing::AddGlobalTestEnvironment(new BuiltContent);

}  // namespace

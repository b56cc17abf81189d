/*
 * Fails a finished test for each logged error that has none of the expected words in it.
 * Expectations are cleared after every test, and one that was not met is no failure.
 */
#include "tests/Errors.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

#include "engine/base/LoggedErrors.h"

namespace {

std::vector<std::string> expected;

class ErrorCheck : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& error : engine::TakeLoggedErrors())
            if (std::ranges::none_of(expected, [&](auto& words) { return error.find(words) != error.npos; }))
                ADD_FAILURE() << "logged: " << error;
        expected.clear();
    }
};

// Setting up this constant adds the listener, so linking the file is enough; the list owns it from
// then on.
[[maybe_unused]] const bool isListening =
    (testing::UnitTest::GetInstance()->listeners().Append(new ErrorCheck), true);

}  // namespace

void ExpectErrors(std::string words) {
    expected.push_back(std::move(words));
}

#pragma once

#include <string>

// A logged error fails the test that is running, unless the test has said that it expects errors with these
// words in them.
void ExpectErrors(std::string words);

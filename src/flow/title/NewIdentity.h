#pragma once

#include <string>

// What a device calls itself when it asks for an account: 64 lowercase hexadecimal digits that nobody can
// guess.
std::string NewIdentity();

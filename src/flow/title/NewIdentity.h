#pragma once

#include <string>

// What a device calls itself when it asks for an account: 64 lowercase hexadecimal digits that nobody can
// guess.
std::string NewIdentity();

// Another account from now on, also after the next start. Throws when it can't be stored.
void TakeIdentity(const std::string& uuid, const std::string& userCode);

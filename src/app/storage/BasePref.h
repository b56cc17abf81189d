#pragma once

#include <string_view>

#include "engine/base/Members.h"

namespace N7::Preferences {

// One enciphered file of settings for each class, named after it, in the persistent folder.
struct PrefFile {
    static void Save(std::string_view className, const engine::Type& type, const void* settings);
    static bool Load(std::string_view className, const engine::Type& type, void* settings);
    static void Clear(std::string_view className);
};

// Base of a settings class, which lists what is stored: struct Volume : BasePref<Volume> { ... RECORD(...) }.
template <class T>
class BasePref {
public:
    // Throws when the settings can't be enciphered or written; the file then keeps its old content.
    void SavePref() const {
        PrefFile::Save(engine::FullNameOf<T>(), engine::TypeOf<T>(), static_cast<const T*>(this));
    }
    // The stored settings, or new ones when there are none or they cannot be read.
    static T LoadPref() {
        T loaded;
        return PrefFile::Load(engine::FullNameOf<T>(), engine::TypeOf<T>(), &loaded) ? loaded : T();
    }
    static void ClearPref() { PrefFile::Clear(engine::FullNameOf<T>()); }
};

}  // namespace N7::Preferences

#pragma once

#include <any>
#include <map>
#include <string>

#include "engine/base/Json.h"

namespace server {

// The records that features keep of one player, by their keys. Each stays text until somebody asks for it.
class Parts {
public:
    using Texts = std::map<std::string, std::string>;

    template <class T>
    T& Get() {
        Slot& slot = slots[T::key];
        if (!slot.value.has_value()) {
            T value{};
            if (!slot.text.empty())
                Read(T::key, slot.text, engine::TypeOf<T>(), &value);
            slot.value = std::move(value);
            slot.write = [](const std::any& value) { return engine::ToJson(std::any_cast<const T&>(value)); };
        }
        return std::any_cast<T&>(slot.value);  // throws when two records share a key
    }

    void Load(const std::string& key, std::string text) { slots[key] = {.text = std::move(text)}; }
    // Those that differ from what was loaded.
    Texts Changed() const;

private:
    struct Slot {
        std::string text;
        std::any value;
        std::string (*write)(const std::any&) = nullptr;
    };

    static void Read(const std::string& key, const std::string& text, const engine::Type& type, void* value);

    std::map<std::string, Slot> slots;
};

}  // namespace server

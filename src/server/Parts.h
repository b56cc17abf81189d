#pragma once

#include <any>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Json.h"

namespace server {

// The records that features keep of one player, by their keys. Each stays text until somebody asks for it.
class Parts {
public:
    using Texts = std::map<std::string, std::string>;

    template <class T>
    T& Get() {
        [[maybe_unused]] const bool* const listed = &isListed<T>;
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

    // The classes of all features' records, by their keys.
    struct Record {
        const engine::Type& (*type)();
        std::shared_ptr<void> (*make)();
    };
    static std::map<std::string, Record>& All();

private:
    template <class T>
    static std::shared_ptr<void> Make() {
        return std::make_shared<T>();
    }
    template <class T>
    static inline const bool isListed = All().emplace(T::key, Record{&engine::TypeOf<T>, &Make<T>}).second;

    struct Slot {
        std::string text;
        std::any value;
        std::string (*write)(const std::any&) = nullptr;
    };

    static void Read(const std::string& key, const std::string& text, const engine::Type& type, void* value);

    std::map<std::string, Slot> slots;
};

}  // namespace server

#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

namespace engine {

// A map that keeps the order in which its keys first came, so that "the first one" means the same as in the
// file or reply it was read from.
template <class Key, class Value>
class OrderedMap {
public:
    using value_type = std::pair<Key, Value>;
    using iterator = typename std::vector<value_type>::iterator;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries)
            (*this)[key] = value;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    void reserve(size_t count) {
        entries.reserve(count);
        if (slots.size() < count * 2)
            Index(std::bit_ceil(count * 2));
    }
    void clear() {
        entries.clear();
        slots.clear();
    }

    Value& operator[](const Key& key) {
        if (slots.size() < (entries.size() + 1) * 2)
            Index(std::max<size_t>(8, slots.size() * 2));
        uint32_t& place = slots[SlotOf(key)];
        if (!place) {
            entries.emplace_back(key, Value{});
            place = static_cast<uint32_t>(entries.size());
        }
        return entries[place - 1].second;
    }
    iterator find(const Key& key) { return entries.begin() + PlaceOf(key); }
    const_iterator find(const Key& key) const { return entries.begin() + PlaceOf(key); }
    bool contains(const Key& key) const { return find(key) != end(); }
    const Value& at(const Key& key) const {
        auto entry = find(key);
        if (entry == end())
            throw std::out_of_range("no such key");
        return entry->second;
    }
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }

    // Keeps the order of the others; costs a walk over them.
    bool erase(const Key& key) {
        auto entry = find(key);
        if (entry == end())
            return false;
        entries.erase(entry);
        Index(slots.size());
        return true;
    }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    void Index(size_t size) {
        slots.assign(size, 0);
        for (uint32_t place = 0; place < entries.size(); ++place)
            slots[SlotOf(entries[place].first)] = place + 1;
    }
    // The slot that tells the key's place, or the free one where it belongs.
    size_t SlotOf(const Key& key) const {
        const size_t last = slots.size() - 1;
        // Spreads hashes that are the numbers themselves.
        size_t slot = (std::hash<Key>()(key) * 0x9E3779B97F4A7C15 >> 32) & last;
        while (slots[slot] && entries[slots[slot] - 1].first != key)
            slot = (slot + 1) & last;
        return slot;
    }
    size_t PlaceOf(const Key& key) const {
        const uint32_t place = slots.empty() ? 0 : slots[SlotOf(key)];
        return place ? place - 1 : entries.size();
    }

    std::vector<value_type> entries;
    std::vector<uint32_t> slots;  // by hash: the place of an entry plus one, 0 where free; half of them are
};

}  // namespace engine

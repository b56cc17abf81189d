/*
 * Keeps the entries in a vector, in order of insertion, and beside it a hash map from each key to
 * its index there. Lookups by key go through the hash map, iteration through the vector. Both must
 * change together, as operator[], erase and clear do. The iterators also give access to an entry's
 * key, which callers must leave alone, or the hash map no longer matches.
 */
#pragma once

#include <algorithm>
#include <stdexcept>
#include <unordered_map>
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
        // A repeated key keeps its first place and takes the later value: {a,1}, {b,2}, {a,3}
        // becomes a=3, b=2.
        for (const auto& [key, value] : entries)
            (*this)[key] = value;
    }

    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }
    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    void clear() {
        entries.clear();
        places.clear();
    }

    Value& operator[](const Key& key) {
        // A new key gets the present size, which is the index that its entry takes next. Adding
        // may move the vector, so earlier references and iterators don't outlast it.
        auto [place, added] = places.try_emplace(key, entries.size());
        if (added)
            entries.emplace_back(key, Value{});
        return entries[place->second].second;
    }
    iterator find(const Key& key) {
        auto place = places.find(key);
        return place == places.end() ? entries.end() : entries.begin() + place->second;
    }
    const_iterator find(const Key& key) const {
        auto place = places.find(key);
        return place == places.end() ? entries.end() : entries.begin() + place->second;
    }
    bool contains(const Key& key) const { return places.contains(key); }
    const Value& at(const Key& key) const {
        auto entry = find(key);
        if (entry == end())
            throw std::out_of_range("no such key");
        return entry->second;
    }
    // The cast only takes back the const that as_const added for the shared search.
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }

    // Keeps the order of the others; costs a walk over them.
    bool erase(const Key& key) {
        auto place = places.find(key);
        if (place == places.end())
            return false;
        // Copied out, since erasing the place ends its iterator while the loop still needs the
        // index.
        size_t index = place->second;
        entries.erase(entries.begin() + index);
        places.erase(place);
        // What lay behind the gap has moved up by one: after index 1 of four goes, 2 and 3 become
        // 1 and 2.
        for (auto& [other, at] : places)
            if (at > index)
                --at;
        return true;
    }

    // Order counts: the same pairs added in another order are not equal.
    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    std::vector<value_type> entries;
    std::unordered_map<Key, size_t> places;
};

}  // namespace engine

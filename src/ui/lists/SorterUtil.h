#pragma once

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <vector>

#include "engine/scene/Node.h"

namespace N7::Utils {

// Cells that know their order under each way of sorting: below 0 when this one comes before the other.
template <class T, class E>
struct ISorter {
    virtual ~ISorter() = default;
    virtual int CompareTo(const T& item, E enumType) const = 0;
};

template <class T>
struct FunctionalComparer {
    std::function<int(const T&, const T&)> comparer;

    static FunctionalComparer Create(std::function<int(const T&, const T&)> comparer) {
        return {std::move(comparer)};
    }
    int Compare(const T& x, const T& y) const { return comparer(x, y); }
    bool operator()(const T& x, const T& y) const { return Compare(x, y) < 0; }  // for maps and sorting
};

// Never finds two keys equal.
template <class TKey>
struct DuplicateKeyComparer {
    int Compare(const TKey& x, const TKey& y) const { return x < y ? -1 : 1; }
};

struct SorterUtil {
    // A new list, by a key of each item; empty items come first. Items with the same key keep their order
    // when it descends, and turn it around when it ascends.
    template <class T, class Selector, class Comparer>
    static std::vector<T> Sort(const std::vector<T>& listing, const Selector& selector, bool acsending,
                               const Comparer& duplicateSort) {
        using Key = std::remove_cvref_t<decltype(selector(listing.front()))>;
        std::vector<std::pair<Key, T>> sorted;
        for (const T& item : listing) {
            if (!item)
                continue;
            Key key = selector(item);
            const auto place = std::ranges::partition_point(sorted, [&](const auto& stored) {
                const int order = duplicateSort.Compare(stored.first, key);
                if (order == 0)
                    throw std::invalid_argument("two items have the same key");
                return order < 0;
            });
            sorted.insert(place, {std::move(key), item});
        }
        if (!acsending)
            std::ranges::reverse(sorted);
        std::vector<T> result(listing.size() - sorted.size());
        for (auto& entry : sorted)
            result.push_back(std::move(entry.second));
        return result;
    }
    template <class T, class Selector>
    static std::vector<T> Sort(const std::vector<T>& listing, const Selector& selector, bool acsending) {
        using Key = std::remove_cvref_t<decltype(selector(listing.front()))>;
        return Sort(listing, selector, acsending, DuplicateKeyComparer<Key>());
    }

    // Puts the cells below a node in order, and shows those that the predicate accepts.
    template <class T, class E>
    static std::vector<T*> Sorter(const engine::Node& content, E enumType, bool ascending,
                                  const std::function<bool(const T&)>& predicate = {}) {
        std::vector<T*> cells = content.GetAllInChildren<T>(true);
        std::ranges::stable_sort(cells, [=](const T* x, const T* y) {
            return ascending ? x->CompareTo(*y, enumType) < 0 : y->CompareTo(*x, enumType) < 0;
        });
        for (size_t i = 0; i < cells.size(); ++i) {
            cells[i]->node->SetSiblingIndex(static_cast<int>(i));
            cells[i]->node->SetActive(!predicate || predicate(*cells[i]));
        }
        return cells;
    }
};

}  // namespace N7::Utils

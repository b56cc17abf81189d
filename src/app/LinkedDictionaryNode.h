#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "app/text/TextData.h"

// The text identifiers as a tree for picking one: Menu_Profile_Edit is the leaf Edit in "* Menu", "*
// Profile".
class LinkedDictionaryNode {
public:
    using Data = std::pair<N7::Utils::TextData::IDs, N7::Utils::TextData::Param>;
    using LinkedDictionary = engine::OrderedMap<std::string, std::shared_ptr<LinkedDictionaryNode>>;
    using CollectionDictionary = engine::OrderedMap<std::string, Data>;

    static LinkedDictionaryNode Of(const N7::Utils::TextData& table);

    // Files the data under the last name of the category, below nodes for those before it.
    void CreateLink(const std::vector<std::string>& category, const Data& data);

    // "Please select", the categories, the leaves. The other calls take a place in this list.
    const std::vector<std::string>& GetStrings();
    bool IsNode(int idx) const { return static_cast<int>(link_.size()) >= idx; }
    LinkedDictionaryNode& GetNode(int idx) const { return *link_.at(Keys.at(idx)); }
    const Data& GetData(int idx) const { return collection.at(Keys.at(idx)); }
    // The place of each part of the identifier's name, from this node down; -1 for a part that is not there.
    std::vector<int> FindKey(std::string_view id);

    std::vector<std::string> Keys;
    LinkedDictionary link_;
    CollectionDictionary collection;
};

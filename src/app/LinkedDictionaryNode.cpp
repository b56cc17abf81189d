/*
 * Turns a flat table of identifiers into a tree, cut at each underscore, and finds the way back
 * from an identifier to its places in the lists. CreateLink has to be done with a node before
 * GetStrings is first called on it, because the list is built once and then kept.
 */
#include "app/LinkedDictionaryNode.h"

#include "engine/base/Strings.h"

LinkedDictionaryNode LinkedDictionaryNode::Of(const N7::Utils::TextData& table) {
    LinkedDictionaryNode root;
    for (const auto& [id, param] : table.paramDictionary)
        root.CreateLink(engine::SplitAt(param.id, '_'), {id, param});
    return root;
}

void LinkedDictionaryNode::CreateLink(const std::vector<std::string>& category, const Data& data) {
    LinkedDictionaryNode* node = this;
    for (size_t i = 0; i + 1 < category.size(); ++i) {
        // The mark keeps a category apart from a leaf of the same name: "Menu" and "Menu_Edit"
        // give the leaf "Menu" and the node "* Menu".
        auto& child = node->link_["* " + category[i]];
        if (!child)
            child = std::make_shared<LinkedDictionaryNode>();
        node = child.get();
    }
    node->collection[category.back()] = data;
}

const std::vector<std::string>& LinkedDictionaryNode::GetStrings() {
    if (Keys.empty()) {
        Keys.push_back("Please select");
        // Categories must come before leaves, since IsNode tells them apart by place alone: with
        // two categories and three leaves, places 1 and 2 are nodes and 3 to 5 are leaves.
        for (const auto& [name, node] : link_)
            Keys.push_back(name);
        for (const auto& [name, data] : collection)
            Keys.push_back(name);
    }
    return Keys;
}

std::vector<int> LinkedDictionaryNode::FindKey(std::string_view id) {
    std::vector<int> places;
    LinkedDictionaryNode* node = this;
    const auto parts = engine::SplitAt(id, '_');
    for (size_t i = 0; i < parts.size(); ++i) {
        // Each part but the last names a category and is looked up with its mark.
        const std::string name = i + 1 < parts.size() ? "* " + parts[i] : parts[i];
        const auto& names = node->GetStrings();
        const auto place = std::find(names.begin(), names.end(), name);
        places.push_back(place == names.end() ? -1 : static_cast<int>(place - names.begin()));
        if (node->IsNode(places.back()))
            node = node->link_.at(name).get();
    }
    return places;
}

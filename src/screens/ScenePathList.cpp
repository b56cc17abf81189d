/*
 * Translates short cuts and keys of the server into scene names, display names and parameters.
 * Both tables are searched or indexed here: `places` by the value of a short cut, apiSceneMap by
 * key. GetSceneInfo first turns a key into a short cut and then asks the other methods for the
 * names. Scenes themselves are compared by index.
 */
#include "screens/ScenePathList.h"

#include "app/text/TextIds.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {
namespace {

using Utils::TextData;
using IDs = TextData::IDs;
using ShortCuts = ScenePathList::ShortCuts;

struct Place {
    std::string_view path;
    IDs displayName;
};

// By the value of the short cut. The last two have none and are only found by their paths.
constexpr Place places[] = {
    {"", IDs::Empty},
    {ScenePathList::Home, IDs::Home},
    {ScenePathList::Story, IDs::Story},
    {ScenePathList::Card, IDs::Hero},
    {ScenePathList::Room, IDs::Room},
    {ScenePathList::Accessory, IDs::Accessory},
    {ScenePathList::Gacha, IDs::Gacha},
    {ScenePathList::Shop, IDs::Shop},
    {ScenePathList::Menu, IDs::Menu},
    {ScenePathList::Item, IDs::Item},
    {ScenePathList::StoryAlbum, IDs::Rm_PhotoAlbum},
    {ScenePathList::CardEnhancement, IDs::Enhancement},
    {ScenePathList::CardEvolution, IDs::Evolution},
    {ScenePathList::CardList, IDs::Card},
    {ScenePathList::Mission, IDs::Mission},
    {ScenePathList::ClubWorking, IDs::Cl_Title},
    {ScenePathList::CardDeck, IDs::Deck},
    {ScenePathList::Story_Sub, IDs::Story},
    {"", IDs::Empty},
    {ScenePathList::FamiliarityList, IDs::Familiarity},
    {ScenePathList::Story_Deck, IDs::Story},
    {ScenePathList::Cartoon, IDs::Bingo},
    {ScenePathList::Story_Friend, IDs::Story},
};

constexpr std::pair<std::string_view, ShortCuts> apiSceneMap[] = {
    {"", ShortCuts::Home},
    {"story", ShortCuts::Story},
    {"gacha", ShortCuts::Gacha},
    {"card", ShortCuts::Card},
    {"card/enhancement", ShortCuts::CardEnhancement},
    {"card/evolution", ShortCuts::CardEvolution},
    {"accessory", ShortCuts::Accessory},
    {"club", ShortCuts::ClubWorking},
    {"friend", ShortCuts::Menu},
    {"shop", ShortCuts::Shop},
};

std::string NameOf(const Place& place) {
    return place.displayName == IDs::Empty ? "" : TextData::Get(place.displayName).text;
}

const ShortCuts* FindKey(std::string_view key) {
    for (const auto& [own, target] : apiSceneMap)
        if (own == key)
            return &target;
    return nullptr;
}

}  // namespace

std::string ScenePathList::GetScenePath(ShortCuts target) {
    if (target == ShortCuts::Back)
        return "";
    std::string_view path = places[static_cast<int>(target)].path;
    // "Assets/App/Scenes/Card/CardScene.scene" is cut to "CardScene.scene" and then to
    // "CardScene". An empty path stays empty: rfind gives npos, and npos + 1 is 0.
    path = path.substr(path.rfind('/') + 1);
    return std::string(path.substr(0, path.find('.')));
}

std::string ScenePathList::GetDisplayName(ShortCuts target) {
    return target == ShortCuts::Back ? "" : NameOf(places[static_cast<int>(target)]);
}

std::string ScenePathList::GetDisplayName() {
    const std::string current = SceneTransfer::LatestScenePath();
    // An empty name would be found in the first path, hence the check. The first match wins: Home
    // and Room share HomeScene, so that scene gets the name of Home.
    if (!current.empty())
        for (const Place& place : places)
            if (place.path.find(current) != std::string_view::npos)
                return NameOf(place);
    return "";
}

APISceneInfo ScenePathList::GetSceneInfo(std::string_view kind) {
    if (kind.empty())
        return {};
    // The whole key is tried first, so "card/enhancement" leads to its own screen and not to Card
    // with a parameter. "gacha/12/3" is no key, so its first part leads to Gacha, with "12" as the
    // parameter and the rest dropped.
    const ShortCuts* target = FindKey(kind);
    std::string_view parameter;
    if (!target) {
        const size_t slash = kind.find('/');
        target = FindKey(kind.substr(0, slash));
        // A key such as "/x" has an empty first part, which the table would take for Home; it
        // counts as unknown instead.
        if (!target || slash == 0)
            return {};
        if (slash != std::string_view::npos) {
            parameter = kind.substr(slash + 1);
            parameter = parameter.substr(0, parameter.find('/'));
        }
    }
    return {GetDisplayName(*target), GetScenePath(*target), std::string(parameter)};
}

bool ScenePathList::IsEqualScene(const engine::Scene* scene, std::string_view scenePath) {
    const int wanted = engine::Scenes::IndexOf(scenePath), own = scene ? scene->index : -1;
    engine::LogDebug(std::to_string(wanted) + " " + std::to_string(own));
    // A null scene has index -1 and equals nothing, not even a path that is unknown as well.
    return own >= 0 && own == wanted;
}

}  // namespace N7::Scene

/*
 * Turns ids and names into pictures and templates by working out a bundle and an asset name,
 * mostly through ArtId or Format. Look and LookTemplate do the search: the bundle is loaded and
 * asked first, then the built-in assets. Picture and Template put the logging on top, and Picture
 * also the placeholder; Copy builds a node from whatever was found. Getters that call Look
 * directly have a fallback of their own, or hand an empty sprite to the caller. The small figures
 * are kept in sdImages, which Clean empties together with the downloader.
 */
#include "assets/GameResourceManager.h"

#include <set>

#include "app/device/Platform.h"
#include "app/text/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "engine/scene/Layout.h"

using engine::Node;
using engine::Sprite;

COMPONENT(N7::GameResourceManager)

namespace N7 {
namespace {

constexpr std::string_view notFound = "ui/not_found";
// Exactly 1100 megabytes no longer counts as low, since the comparison is strict.
constexpr int lowMemoryMegabytes = 1100;

// Called after a search has failed, when the bundle has had its chance to load. So a bundle that
// is loaded by now lacks the asset, and one that is not could not be had at all; the two cases get
// different messages.
void Missing(const std::string& bundle, const std::string& asset) {
    if (GameResourceManager::Downloader().Loaded(bundle))
        engine::LogWarning(Format("AssetBundleImage NotFound : {0}", asset));
    else
        engine::LogWarning(Format("AssetBundleFile NotFound : {0}", bundle));
}

// Unlike Picture this logs nothing, for pictures whose absence is no error worth a warning.
Sprite OrNotFound(const Sprite& found) {
    return found ? found : Sprite::Find(notFound);
}

// The clips of an animator "..._con" lie in "..._ani".
std::string AnimationOf(const std::string& animator) {
    return engine::Replaced(animator, "_con", "_ani");
}

// Which bundles an effect needs besides its own.
struct SkillResourceDependInfo {
    // Names as the effect's list spells them, without the "battle/" folder and perhaps with
    // capitals; LoadDependencies adds the one and lowers the other.
    std::vector<std::string> materials;
    RECORD(SkillResourceDependInfo, materials)
};

}  // namespace

std::string GameResourceManager::ResourceSuffix() {
    const bool isLow = Platform::Current().MemoryMegabytes() < lowMemoryMegabytes;
    return std::string(isLow ? pemmit::ABControl::AssetManager::LowSuffix : "");
}

void GameResourceManager::UnloadAllAssetBundles() {
    // SharedIfMade, so that unloading does not create a downloader just to find it has nothing
    // loaded.
    if (auto* downloader = Download::DownloadManager::SharedIfMade(ResourceType::Game))
        downloader->UnloadAllAssetBundles();
}

void GameResourceManager::Clean() {
    Downloader().Clean();
    CleanSDImages();
}

// The list is taken by value because the routine outlives the call: a reference could dangle once
// it has been suspended.
engine::Routine GameResourceManager::ReadAhead(std::vector<ArtId> all) {
    constexpr double longestWait = 0.5;  // then whoever needs them reads them
    // A set, because several pictures can lie in the same bundle, which then needs to be read only
    // once.
    std::set<std::string> bundles;
    for (const ArtId& art : all)
        bundles.insert(art.Bundle());
    std::vector<engine::Routine> readings;
    for (const std::string& bundle : bundles)
        readings.push_back(Downloader().ReadBundle(bundle));
    const engine::RoutineRef reading = Start(engine::All(std::move(readings)));
    const double end = engine::Time::real + longestWait;
    // Ends at whichever comes first, the last reading or half a second of real time. Running out
    // of time only ends the wait; nothing here stops the readings.
    co_await engine::Until([=] { return !reading || engine::Time::real >= end; });
}

// --- Looking things up

Sprite GameResourceManager::Look(const std::string& bundle, const std::string& asset) {
    // An empty answer from LoadAssetBundle means that there is no bundle to ask, so the search
    // goes straight to the built-in pictures.
    if (!LoadAssetBundle(bundle).empty())
        if (const Sprite found = GetResource<Sprite>(bundle, asset))
            return found;
    // Keeps the bundle's first folder only: bundle "ui/icon_0012" with asset "icon_0012" gives
    // "ui/icon_0012". Without a slash, npos + 1 wraps round to 0 and the asset's name stands
    // alone.
    return Sprite::Find(bundle.substr(0, bundle.find('/') + 1) + asset);
}

// Look with a warning and the placeholder for a failure. Callers that have something else to try
// should use Look, or each attempt would be logged as missing.
Sprite GameResourceManager::Picture(const std::string& bundle, const std::string& asset) {
    const Sprite found = Look(bundle, asset);
    if (found)
        return found;
    Missing(bundle, asset);
    return Sprite::Find(notFound);
}

Sprite GameResourceManager::GetPicture(const ArtId& art) {
    return Picture(art.Bundle(), art.Name());
}

Node* GameResourceManager::LookTemplate(const std::string& bundle, const std::string& asset) {
    if (!LoadAssetBundle(bundle).empty())
        if (Node* found = GetResource<Node>(bundle, asset))
            return found;
    try {
        // Here the whole bundle name stays in front of the asset, while Look keeps just its first
        // folder.
        return engine::FindTemplate(bundle + "/" + asset);
    } catch (const engine::DataError& error) {
        // A template with broken data is logged and then treated like a missing one, so callers
        // need to check for null alone.
        engine::LogError(bundle + ": " + error.what());
        return nullptr;
    }
}

Node* GameResourceManager::Template(const std::string& bundle, const std::string& asset) {
    Node* found = LookTemplate(bundle, asset);
    if (!found)
        Missing(bundle, asset);
    return found;
}

// An asset may be a template or a plain picture. LookTemplate is asked instead of Template so that
// a plain picture is not logged as missing; it is put into a copy of the common picture node. The
// caller therefore gets a node in either case, at worst one that shows the placeholder.
Node& GameResourceManager::Copy(const std::string& bundle, const std::string& asset, Node* parent) {
    if (Node* original = LookTemplate(bundle, asset))
        return engine::Instantiate(*original, parent);
    Node& copy = engine::Instantiate(engine::LoadTemplate("Common/Picture"), parent);
    auto& image = *copy.Get<engine::Image>();
    image.sprite = Picture(bundle, asset);
    // Real pictures set the size of the node; the placeholder leaves it as the common template has
    // it.
    if (image.sprite->name != notFound)
        image.SetNativeSize();
    return copy;
}

Node& GameResourceManager::Fill(Node& copy, Node* parent) {
    // The width check keeps the division from zero. A copy without a parent or a width keeps its
    // scale.
    if (parent && copy.Size().x > 0) {
        // One factor for both axes keeps the proportions: a copy 200 wide in a parent 300 wide is
        // scaled by 1.5 in height as well.
        const float factor = parent->Size().x / copy.Size().x;
        copy.SetScale({factor, factor, 1});
    }
    return copy;
}

// --- Cards and charms

Sprite GameResourceManager::GetCardIcon(int64_t id) {
    return GetPicture({Art::CardIcon, id});
}
Sprite GameResourceManager::GetCardCharacterImage(int64_t id) {
    return GetPicture({Art::CardCharacter, id});
}
Sprite GameResourceManager::GetCardStrikeImage(int64_t id) {
    const ArtId figure{Art::CardCharacter, id};
    // The attacking figure shares the bundle of the ordinary one, for card 12 as
    // "card_strike_0012". Look keeps quiet when it is absent, since many a card may do without.
    const Sprite striking = Look(figure.Bundle(), Format("card_strike_{0:0000}", id));
    return striking ? striking : GetPicture(figure);
}
Sprite GameResourceManager::GetCardFullSizeImage(int64_t id) {
    return GetPicture({Art::CardFullSize, id});
}
Sprite GameResourceManager::GetZoomCardFullSizeImage(int64_t id) {
    return GetPicture({Art::CardZoom, id});
}
Sprite GameResourceManager::GetCardPortrait(int64_t id, int64_t character) {
    // Tries the card's own cut-in first, then the character's built-in bust, for character 3
    // "chara/03/bust_normal", and last the placeholder. None of these steps logs a warning.
    const Sprite dressed =
        Look(ArtId{Art::CardCharacter, id}.Bundle(), Format("card_cutin_{0:0000}_normal", id));
    return dressed ? dressed : OrNotFound(Sprite::Find(Format("chara/{0:00}/bust_normal", character)));
}
Node& GameResourceManager::GetCardBustup(int64_t id, Node* parent) {
    const ArtId bust{Art::CardBustup, id};
    return Copy(bust.Bundle(), bust.Name(), parent);
}

// What all charms share lies in a bundle of its own, when there is any.
std::string GameResourceManager::AccessoryBundle(int64_t id) {
    const std::string bundle = ArtId{Art::AccessoryCrop, id}.Bundle();
    if (!LoadAssetBundle(bundle).empty())
        Downloader().Loaded(bundle)->DependOn("accessory/accessory_common");
    return bundle;
}
Sprite GameResourceManager::GetAccessoryCropedImage(int64_t id) {
    // Called for its effect alone: the shared bundle must be tied on before the picture is taken
    // out. GetPicture works out the same bundle name again.
    AccessoryBundle(id);
    return GetPicture({Art::AccessoryCrop, id});
}
Sprite GameResourceManager::GetAccessoryBattleImage(int64_t id) {
    return Picture(AccessoryBundle(id), Format("accessory_battle_{0:0000}", id));
}
Node& GameResourceManager::GetAccessoryIcon(int64_t id, Node* parent) {
    return Fill(Copy(AccessoryBundle(id), Format("accessory_icon_{0:0000}", id), parent), parent);
}
Node& GameResourceManager::GetAccessoryImage(int64_t id, Node* parent) {
    return Fill(Copy(AccessoryBundle(id), Format("accessory_image_{0:0000}", id), parent), parent);
}

// --- Items

Sprite GameResourceManager::GetItemImage(int64_t id) {
    return GetPicture({Art::Item, id});
}
Sprite GameResourceManager::GetEventItemParts(int64_t id, int64_t image_id) {
    // The event's id picks the bundle and image_id the picture in it: 5 and 2 give "icon_2" in
    // "ui/5". The two variants below differ only in the asset's name.
    return OrNotFound(Look(Format("ui/{0}", id), Format("icon_{0}", image_id)));
}
Sprite GameResourceManager::GetEventItemPartsfuchi(int64_t id, int64_t image_id) {
    return OrNotFound(Look(Format("ui/{0}", id), Format("icon_fuchi_{0}", image_id)));
}
Sprite GameResourceManager::GetEventItemPartsResultEnd(int64_t id, int64_t image_id) {
    return OrNotFound(Look(Format("ui/{0}", id), Format("icon_ResultEnd_{0}", image_id)));
}

// --- Banners and stories

Sprite GameResourceManager::GetGachaBannerImage(int64_t id) {
    return GetPicture({Art::GachaBanner, id});
}
Sprite GameResourceManager::GetEventBannerImage(int64_t id) {
    return GetPicture({Art::EventBanner, id});
}
Sprite GameResourceManager::GetStoryBannerImage(int64_t id) {
    return GetPicture({Art::StoryBanner, id});
}
Sprite GameResourceManager::GetStoryBackgroundImage(int64_t id) {
    return GetPicture({Art::StoryBackground, id});
}
Sprite GameResourceManager::GetStoryIconImage(int64_t id, const std::string& iconName) {
    // For story 12 the name ends in "_0012", and the second attempt in "_0000". The placeholder
    // comes in only when both are absent.
    const Sprite own = GetStoryPartTitleImage(id, iconName);
    return OrNotFound(own ? own : GetStoryPartTitleImage(0, iconName));
}
Sprite GameResourceManager::GetStoryPartTitleImage(int64_t id, const std::string& iconName) {
    const std::string name = Format("{0}_{1:0000}", iconName, id);
    // The bundle and its one picture share a name. Nothing is logged and an empty sprite is
    // returned as it is, which GetStoryIconImage needs to try its second choice.
    return Look("ui/" + name, name);
}

Sprite GameResourceManager::GetCartoonChapterInfoImage(int64_t chapterId) {
    return GetPicture({Art::CartoonChapter, chapterId});
}
Sprite GameResourceManager::GetCartoonFrameImage(int64_t chapterId, int64_t cartoonId) {
    // Chapters are padded to four digits and frames to seven: chapter 3, cartoon 12 is
    // "frame_0000012" in "cartoon/chapter_0003". The thumbnails lie in the same bundle.
    return Picture(Format("cartoon/chapter_{0:0000}", chapterId), Format("frame_{0:0000000}", cartoonId));
}
Sprite GameResourceManager::GetCartoonFrameThumbImage(int64_t chapterId, int64_t cartoonId) {
    return Picture(Format("cartoon/chapter_{0:0000}", chapterId),
                   Format("frame_thumb_{0:0000000}", cartoonId));
}
Sprite GameResourceManager::GetCartoonFrameThumbLockedImage(int64_t chapterId, int64_t cartoonId) {
    return Picture(Format("cartoon/chapter_{0:0000}", chapterId),
                   Format("frame_thumb_locked_{0:0000000}", cartoonId));
}

// --- What the player is greeted with

Node* GameResourceManager::GetLoginBonus(const std::string& id) {
    return Template("loginbonus/" + id, "Omikuji");
}
Sprite GameResourceManager::GetLoginBonusImage(const std::string& id, const std::string& spriteName) {
    // Look and Missing instead of Picture: the absence is logged, but the caller gets an empty
    // sprite and no placeholder.
    const Sprite found = Look("loginbonus/" + id, spriteName);
    if (!found)
        Missing("loginbonus/" + id, spriteName);
    return found;
}
Sprite GameResourceManager::GetLoginPopupImage(int64_t id) {
    return GetPicture({Art::LoginPopup, id});
}
Sprite GameResourceManager::GetTutorialImage(int64_t id) {
    return GetPicture({Art::Tutorial, id});
}
Sprite GameResourceManager::GetRecordTitleBoardImage(int64_t id) {
    return GetPicture({Art::TitleBoard, id});
}
Sprite GameResourceManager::GetRecordTitleTextImage(int64_t id) {
    return GetPicture({Art::TitleText, id});
}
Sprite GameResourceManager::GetNavigatorImage(int64_t id) {
    return GetPicture({Art::Navigator, id});
}
Sprite GameResourceManager::GetSDCharacterImage(int64_t id) {
    if (const auto known = sdImages.find(id); known != sdImages.end())
        return known->second;
    const Sprite own = Sprite::Find(Format("chara/{0:00}/small_idle", id));
    return sdImages[id] = own ? own : Sprite::Find("chara/01/small_idle");
}

// --- Battle

Node* GameResourceManager::GetCharacterModel(int64_t id) {
    const ArtId model{Art::CharacterModel, id};
    return Template(model.Bundle(), model.Name());
}
Node* GameResourceManager::GetUrCutin(int64_t id) {
    const std::string name = Format("Battle_Screen_URCutscene_{0:000}", id);
    Node* const builtIn = engine::FindTemplate("Effects/Prefabs/" + name);
    const std::string bundle = Format("battle/urcutscene_{0:00}", id);
    // A built-in cutscene is used only when its bundle can't be loaded; a loaded bundle wins.
    // Without a built-in one Template does the loading itself, and logs a failure. Bundle and
    // asset pad differently: id 7 is "urcutscene_07" but "URCutscene_007".
    return builtIn && LoadAssetBundle(bundle).empty() ? builtIn : Template(bundle, name);
}
Node* GameResourceManager::GetUrUniqueCutin(const std::string& bundleName) {
    int64_t number = 0;
    for (const char c : bundleName)
        if (c >= '0' && c <= '9')
            number = (number * 10 + (c - '0')) % 1'000'000'000;
    return Template("battle/" + engine::Lowered(bundleName),
                    Format("Battle_Screen_URCutscene_Unique_{0:000}", number));
}
Node* GameResourceManager::GetBattleAttackCommonEffect(const std::string& bundleName) {
    const std::string bundle = "battle/" + bundleName;
    // An effect whose bundle is there but whose list can't be read is given up, as it would lack
    // its materials. Without a bundle there is no list to read, and Template goes on to the
    // built-in ones. Dependencies come first, before the template is taken out.
    if (!LoadAssetBundle(bundle).empty() && !LoadDependencies(bundleName))
        return nullptr;
    return Template(bundle, bundleName);
}
// The effect's own bundle must be loaded before this is called: its list is read from there, and
// Loaded is dereferenced for each material.
bool GameResourceManager::LoadDependencies(const std::string& effect) {
    const std::string bundle = "battle/" + effect;
    const auto load = [&](const std::string& material) {
        const std::string needed = "battle/" + engine::Lowered(material);
        LoadAssetBundle(needed);
        // Tied to the effect's bundle whether or not the load succeeded; its result is not looked
        // at.
        Downloader().Loaded(bundle)->DependOn(needed);
    };
    try {
        const auto list = GetResource<std::string>(bundle, effect + "_depends");
        for (const std::string& material :
             engine::FromJson<SkillResourceDependInfo>(list.value_or("")).materials) {
            // An animator needs its clips too, and they go first: "Fire_con" loads
            // "battle/fire_ani" and then "battle/fire_con".
            if (material.ends_with("_con"))
                load(AnimationOf(material));
            load(material);
        }
        return true;
    } catch (const engine::DataError&) {
        engine::LogError(Format("depends load failed : {0}_depends", effect));
        return false;
    }
}
Node* GameResourceManager::GetBattleCommonUnit(const std::string& id) {
    return Template("battle/" + id, id);
}
Sprite GameResourceManager::GetEnemyCutinImage(int64_t enemyTypeId) {
    // Only the bundle carries the suffix for low memory, the picture inside has the same name in
    // both: enemy 7 is "0007" in "battle/enemy_0007", with or without it.
    return Picture(Format("battle/enemy_{0:0000}", enemyTypeId) + ResourceSuffix(),
                   Format("{0:0000}", enemyTypeId));
}

}  // namespace N7

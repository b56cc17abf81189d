#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/Singleton.h"
#include "assets/ArtId.h"
#include "assets/DownloadManager.h"
#include "assets/NavigatorTextureContainer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Routine.h"

namespace N7 {

// Every picture and template that rows and replies name by number: GetCardIcon(100010). Each lies in a
// bundle, or among the built-in pictures under the same name ("item/item_30001"). What is missing is logged
// and shown as a question mark.
//
// Templates are for the caller to copy, and null when they are missing.
class GameResourceManager : public pemmit::Utils::SingletonComponent<GameResourceManager> {
public:
    engine::Sprite GetPicture(const ArtId& art);
    engine::Sprite GetCardIcon(int64_t id);
    engine::Sprite GetCardCharacterImage(int64_t id);  // the figure alone
    engine::Sprite GetCardStrikeImage(int64_t id);     // as she attacks, if the card has such a figure
    engine::Sprite GetCardFullSizeImage(int64_t id);
    engine::Sprite GetZoomCardFullSizeImage(int64_t id);
    // To the hips, in the card's clothes: everybody's face at the same height, however tall she is.
    engine::Sprite GetCardPortrait(int64_t id, int64_t character);
    engine::Node& GetCardBustup(int64_t id, engine::Node* parent);  // a copy

    engine::Sprite GetAccessoryCropedImage(int64_t id);
    engine::Sprite GetAccessoryBattleImage(int64_t id);
    // Copies that fill the width of their parent.
    engine::Node& GetAccessoryIcon(int64_t id, engine::Node* parent);
    engine::Node& GetAccessoryImage(int64_t id, engine::Node* parent);

    engine::Sprite GetItemImage(int64_t id);
    engine::Sprite GetEventItemParts(int64_t id, int64_t image_id);
    engine::Sprite GetEventItemPartsfuchi(int64_t id, int64_t image_id);  // with a rim
    engine::Sprite GetEventItemPartsResultEnd(int64_t id, int64_t image_id);

    engine::Sprite GetGachaBannerImage(int64_t id);
    engine::Sprite GetEventBannerImage(int64_t id);
    engine::Sprite GetStoryBannerImage(int64_t id);
    engine::Sprite GetStoryBackgroundImage(int64_t id);
    engine::Sprite GetStoryIconImage(int64_t id, const std::string& iconName);       // or the one of number 0
    engine::Sprite GetStoryPartTitleImage(int64_t id, const std::string& iconName);  // may be empty

    engine::Sprite GetCartoonChapterInfoImage(int64_t chapterId);
    engine::Sprite GetCartoonFrameImage(int64_t chapterId, int64_t cartoonId);
    engine::Sprite GetCartoonFrameThumbImage(int64_t chapterId, int64_t cartoonId);
    engine::Sprite GetCartoonFrameThumbLockedImage(int64_t chapterId, int64_t cartoonId);

    engine::Node* GetLoginBonus(const std::string& id);
    engine::Sprite GetLoginBonusImage(const std::string& id, const std::string& spriteName);  // may be empty
    engine::Sprite GetLoginPopupImage(int64_t id);
    engine::Sprite GetTutorialImage(int64_t id);
    engine::Sprite GetRecordTitleBoardImage(int64_t id);
    engine::Sprite GetRecordTitleTextImage(int64_t id);
    // The small figure of a character; the first one's for those without pictures. Kept until CleanSDImages.
    engine::Sprite GetSDCharacterImage(int64_t id);
    void CleanSDImages() { sdImages.clear(); }
    engine::Sprite GetNavigatorImage(int64_t id);
    // One of those who stand beside such a screen, chosen by chance.
    engine::Sprite GetNaviCharacterImage(Utils::NavigatorTextureContainer::NAVI_CATEGORY category) {
        return Utils::NavigatorTextureContainer::GetNaviCharacterImage(category);
    }

    engine::Node* GetCharacterModel(int64_t id);
    engine::Node* GetUrCutin(int64_t id);
    engine::Node* GetUrUniqueCutin(const std::string& bundleName);
    // With the bundles that it depends on.
    engine::Node* GetBattleAttackCommonEffect(const std::string& bundleName);
    engine::Node* GetBattleCommonUnit(const std::string& id);
    engine::Sprite GetEnemyCutinImage(int64_t enemyTypeId);

    // Behind the names of the battle's bundles: "_low" on devices with little memory.
    static std::string ResourceSuffix();

    // Workers read the bundles of all these, so that the frame that shows them need not.
    engine::Routine ReadAhead(std::vector<ArtId> all);

    // --- The files behind it all: DownloadManager tells what these do.
    static Download::DownloadManager& Downloader() {
        return Download::DownloadManager::Shared(ResourceType::Game);
    }
    void ReLoadLocalManifest() { Downloader().LoadLocalManifest(); }
    bool IsLoadLocalManifest() { return Downloader().IsLoadLocalManifest(); }
    std::string LoadAssetBundle(const std::string& bundleName) {
        return Downloader().LoadAssetBundle(bundleName);
    }
    void LoadAssetBundleAsync(const std::string& bundleName,
                              std::function<void(const std::string&)> callback) {
        Downloader().LoadAssetBundleAsync(bundleName, std::move(callback));
    }
    template <class T>
    pemmit::ABControl::AssetOf<T> GetResource(const std::string& bundleName, std::string_view resourceName) {
        return Downloader().GetResource<T>(bundleName, resourceName);
    }
    template <class T>
    void GetResourceAsync(const std::string& bundleName, const std::string& resourceName,
                          std::function<void(pemmit::ABControl::AssetOf<T>)> cb) {
        Downloader().GetResourceAsync<T>(bundleName, resourceName, std::move(cb));
    }
    // The bundles' templates end here; copies, and pictures that are still in use, stay.
    void UnloadAssetBundle(const std::string& bundleName) { Downloader().UnloadAssetBundle(bundleName); }
    void UnloadAllAssetBundles();
    // After the player has deleted what was downloaded.
    void Clean();

private:
    engine::Sprite Look(const std::string& bundle, const std::string& asset);
    engine::Sprite Picture(const std::string& bundle, const std::string& asset);
    engine::Node* LookTemplate(const std::string& bundle, const std::string& asset);
    engine::Node* Template(const std::string& bundle, const std::string& asset);
    engine::Node& Copy(const std::string& bundle, const std::string& asset, engine::Node* parent);
    engine::Node& Fill(engine::Node& copy, engine::Node* parent);

    bool LoadDependencies(const std::string& effect);
    std::string AccessoryBundle(int64_t id);

    std::map<int64_t, engine::Sprite> sdImages;
};

}  // namespace N7

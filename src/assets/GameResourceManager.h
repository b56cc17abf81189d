#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/Singleton.h"
#include "assets/DownloadManager.h"
#include "engine/draw/Sprite.h"

namespace N7 {

// Every picture and template that rows and replies name by number: GetCardIcon(100010). Each lies in a
// bundle, or among the built-in pictures under the same name ("item/item_30001"). What is missing is logged
// and shown as a question mark.
//
// Templates are for the caller to copy, and null when they are missing.
class GameResourceManager : public pemmit::Utils::SingletonComponent<GameResourceManager> {
public:
    engine::Sprite GetCardIcon(int64_t id);
    engine::Sprite GetCardCharacterImage(int64_t id);  // the figure alone
    engine::Sprite GetCardFullSizeImage(int64_t id);
    engine::Sprite GetZoomCardFullSizeImage(int64_t id);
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
    // The small figure of a character; the first one's for those without pictures.
    engine::Sprite GetSDCharacterImage(int64_t id);
    engine::Sprite GetNavigatorImage(int64_t id);

    engine::Node* GetCharacterModel(int64_t id);
    engine::Node* GetUrCutin(int64_t id);
    engine::Node* GetUrUniqueCutin(const std::string& bundleName);
    // With the bundles that it depends on.
    engine::Node* GetBattleAttackCommonEffect(const std::string& bundleName);
    engine::Node* GetBattleCommonUnit(const std::string& id);
    engine::Sprite GetEnemyCutinImage(int64_t enemyTypeId);

    // The files behind it all.
    Download::DownloadManager& Downloader();
    // Call it when a screen ends that showed many pictures; those still in use stay.
    void UnloadAllAssetBundles() {
        if (downloader)
            downloader->UnloadAllAssetBundles();
    }
    // After the player has deleted what was downloaded.
    void Clean() { Downloader().Clean(); }

private:
    engine::Sprite Look(const std::string& bundle, const std::string& asset);
    engine::Sprite Picture(const std::string& bundle, const std::string& asset);
    engine::Node* LookTemplate(const std::string& bundle, const std::string& asset);
    engine::Node* Template(const std::string& bundle, const std::string& asset);
    engine::Node& Copy(const std::string& bundle, const std::string& asset, engine::Node* parent);
    engine::Node& Fill(engine::Node& copy, engine::Node* parent);

    engine::Ref<Download::DownloadManager> downloader;
};

}  // namespace N7

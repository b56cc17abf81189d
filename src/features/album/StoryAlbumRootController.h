#pragma once

#include <optional>

#include "data/player/BingoData.h"
#include "engine/draw/Canvas.h"
#include "features/album/AlbumTree.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::StoryAlbum {

// The album: its calls, what they have told during this visit, and the way back to the list from which a
// story was started. Opened with 1 it goes on to the memories, with 5 to the cartoons.
class StoryAlbumRootController : public GlobalNavSceneRootController, public Scene::ICacheable {
public:
    enum class ChangeType { None, ToMemories, ToEvent, ToStage, ToCharacter, ToCartoon, ToBirthday };
    // Outlives the scene while a story is played.
    struct Bookmark {
        std::optional<size_t> scenarioIndex;
        std::optional<int64_t> selectChapterId;
        std::optional<float> storiesAt;  // how far their list was scrolled
    };
    using Sheets = std::vector<engine::Shared<Data::BingoSheetData>>;
    MEMBERS(StoryAlbumRootController, GlobalNavSceneRootController)

    ChangeType changeType = ChangeType::None;  // where the top page goes on to
    ChangeType opened = ChangeType::None;      // where it went last

    // Both ask once in a visit.
    engine::Routine LoadAlbumList();
    engine::Routine LoadBingoSheets();
    // New stories may have come since the badges were read at home.
    static engine::Routine RenewBadges();
    const AlbumTree& Tree() const { return tree; }
    const Sheets& BingoSheets() const { return *bingoSheetCache; }

    static bool IsNew(const ScenarioData& scenario);
    static bool HasNew(AdventureCategory category);
    // Tells the server and the footer that the player has seen it; -1 stands for all of the category.
    engine::Routine ShowStoryBadge(int32_t categoryId, int32_t subCategoryId);
    // Leaves for the story, and for those that follow it in `advs`.
    void ShowScenario(const Adv& adv, const Advs& advs);

    static Bookmark& Position();
    void ClearIdCache();

    std::string OwnScene() const override;
    // Under the path by which a story comes back. The footer's door goes by the bare name, and begins anew.
    Scene::CacheObject Cache() override { return {.value = opened, .key = OwnScene()}; }
    void OnRestore(const Scene::CacheObject& cache) override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return Left{GetPageStacksAndHistory(), opened, Position()}; }
    void OnDestroy() override;

private:
    struct Left {
        View::StringCollectionDictionary pages;
        ChangeType opened;
        Bookmark position;
    };

    bool hasBooks = false;
    AlbumTree tree;
    std::optional<Sheets> bingoSheetCache;
    bool notClearChaptersCache = false;
};

}  // namespace N7::StoryAlbum

#pragma once

#include "data/player/BingoData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Data {
struct MasterCardData;
}

namespace N7::Cartoon {

// The four frames of a story.
class CartoonModal : public engine::Component {
public:
    engine::Ref<engine::Text> titleText;
    std::vector<engine::Ref<engine::Image>> cartoonImages;
    MEMBERS(CartoonModal, Component, required(titleText, cartoonImages))

    void Show(const Data::MasterCartoonStoryData& storyData);
};

// A square: the item that opens it, or its frame, which is dim until the whole row is open.
class BingoCellView : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> cartoonImage, lockedBgImage, itemImage;
    engine::Ref<engine::Image> veiledImage;  // what the closed square hides, out of focus
    engine::Ref<engine::Text> priceText;     // how many of the item it takes
    engine::Ref<engine::Node> lockedObj;
    std::vector<engine::Sprite> lockBgSprites;  // by row
    MEMBERS(BingoCellView, Component,
            required(button, cartoonImage, lockedBgImage, itemImage, veiledImage, priceText, lockedObj,
                     lockBgSprites))

    // What the last exchange changed, changes before the player's eyes.
    void SetData(const engine::Shared<Data::BingoSquareData>& data);

private:
    engine::Routine SetupView(engine::Shared<Data::BingoSquareData> data);
    void UpdateView(const Data::MasterBingoSquareData& square, bool cellOpened, bool storyUnlocked);
};

// Presents the card that a full sheet gives.
class BingoCardGetAnimationController : public engine::Component {
public:
    engine::Ref<engine::Image> cardImage, charaName;
    engine::Ref<engine::Node> icon;
    MEMBERS(BingoCardGetAnimationController, Component, required(cardImage, charaName, icon))

    // Hides again at the first tap after three seconds. Whoever is new says hello.
    void Show(int64_t cardId, bool isNew);

    void OnStart() override;
    void OnDisable() override;

private:
    engine::Routine SetFullScreenTap();
    void ShowThumbnail(const Data::MasterCardData& card);

    engine::Ref<engine::Node> thumbnail;
    bool catchesTaps = false, mayClose = false;
};

// The page of one sheet.
class BingoBoxView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Text>> storyTitleTexts;
    engine::Ref<engine::Node> cellViewContainer, cellViewPrefab;
    engine::Ref<engine::Image> chapterImage;
    engine::Ref<engine::Node> stateCompleteOn, stateCompleteOff, progressContainer, contents, loadingItem,
        reloadItem;
    engine::Ref<engine::Text> againText, itemNumText, brushText;  // the last one before the first full sheet
    engine::Ref<engine::Image> itemNumProgressBar;
    MEMBERS(BingoBoxView, Component,
            required(storyTitleTexts, cellViewContainer, cellViewPrefab, chapterImage, stateCompleteOn,
                     stateCompleteOff, progressContainer, contents, loadingItem, reloadItem, againText,
                     itemNumText, brushText, itemNumProgressBar))

    void ShowLoading(bool show);
    // Offers to try again.
    void ShowFailure();
    // Ends when the squares have opened and the prize was seen.
    engine::Routine ShowContents(engine::Shared<Data::BingoSheetData> data,
                                 engine::Ref<BingoCardGetAnimationController> cardGet);

private:
    void UpdateChapterView(const Data::BingoSheetData& data);
    void UpdateStoryTitles(const Data::BingoSheetData& data);
    void CreateCellList(const Data::BingoSheetData& data);
};

}  // namespace N7::Cartoon

#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "flow/download/DownloadOmbrelController.h"

class TipsBackscreenManager;

// One tip: a waykeeper, introduced in a few lines. Snacks for the little stray lie on them.
class TipsBackscreenController : public engine::Component {
public:
    float outTime = 30;  // seconds in view
    int64_t characterID = 1;
    engine::Ref<engine::Image> character;
    engine::Ref<engine::Text> name, message;
    engine::Ref<engine::Node> board;  // behind the texts
    MEMBERS(TipsBackscreenController, Component, outTime, characterID, character, name, message, board)

    // Before its first frame: whom it presents. Its picture and texts are those of its layout.
    void SetInfo(int64_t id) { characterID = id; }
    void Top() { top = true; }  // from now on its time runs
    void Slide();               // into view, or out of it and away

    void OnStart() override;
    void OnUpdate() override;

private:
    void SetJerkyCollision(bool enable);
    void OnComplete();

    float elapsedTime = 0;
    bool top = false;
};

// Shows the tips one after the other, around and around: one in view, the next one waiting on the right.
class TipsBackscreenManager : public engine::Component {
public:
    static constexpr int64_t SLIDE_SIZE = 19;

    engine::Ref<TipsBackscreenController> topSlide, nextSlide;
    // Originals, inactive in the layout.
    engine::Ref<TipsBackscreenController> tipBSTemplate;
    engine::Ref<engine::Node> jerky3Word, jerky5Word, jerky7Word;
    engine::Ref<DownloadOmbrelController> ombrel;
    MEMBERS(TipsBackscreenManager, Component, topSlide, nextSlide, tipBSTemplate, jerky3Word, jerky5Word,
            jerky7Word, ombrel)

    void SlideNext();

    void OnStart() override;

private:
    void PlaceJerkies(TipsBackscreenController& slide);
};

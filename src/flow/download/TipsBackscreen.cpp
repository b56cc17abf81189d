/*
 * Runs an endless row of tips. The slide in view counts its time, then moves itself out and calls
 * SlideNext, which moves the waiting slide in and builds the one after it off screen. Both moves
 * end in OnComplete, where top tells them apart: the slide that had it is destroyed, the arriving
 * one gets it and starts its own clock.
 */
#include "flow/download/TipsBackscreen.h"

#include <cmath>

#include "app/text/Format.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "flow/download/Jerky.h"
#include "flow/download/TipsTextData.h"
#include "ui/figures/SDCharacter.h"

using engine::Vec2;
using engine::Vec3;
using PosType = TipsTextData::PosType;

COMPONENT(TipsBackscreenController)
COMPONENT(TipsBackscreenManager)

// --- A slide

void TipsBackscreenController::OnStart() {
    // characterID decides the picture, name and layout here, so SetInfo has to come before this.
    const auto place = [this](engine::Node& part, PosType type) {
        part.SetAt(TipsTextData::GetPosition(characterID, type));
    };
    character->sprite =
        engine::Sprite::Find("chara/" + SDCharacterName::GetCharacterShortName(characterID) + "/small_idle");
    name->text = TipsTextData::GetCharacterName(characterID);
    place(*character->node, PosType::ImagePos);
    place(*name->node, PosType::NamePos);
    place(*message->node, PosType::MessagePos);
    board->SetAt({message->node->At().x, board->At().y});
}

void TipsBackscreenController::OnUpdate() {
    if (!top)
        return;
    elapsedTime += engine::Time::delta;
    if (elapsedTime < outTime)
        return;
    // top stays set while the slide leaves, so the clock runs on from 0; outTime must be longer
    // than the move, or this would fire again.
    elapsedTime = 0;
    Slide();
    node->GetInParents<TipsBackscreenManager>()->SlideNext();
}

void TipsBackscreenController::Slide() {
    constexpr float distance = 2000;
    engine::SlideXTo(node, node->At().x - distance, 1)
        .OnStart([this] { SetJerkyCollision(false); })
        .OnComplete([this] { OnComplete(); });
}

void TipsBackscreenController::OnComplete() {
    SetJerkyCollision(true);
    if (top)
        engine::Destroy(node);
    else
        top = true;
}

// Nothing can be eaten on the way.
void TipsBackscreenController::SetJerkyCollision(bool enable) {
    for (engine::Node* piece : message->node->Children())
        if (auto* area = piece->Get<engine::Area>())
            area->SetEnabled(enable);
}

// --- All of them

void TipsBackscreenManager::OnStart() {
    PlaceJerkies(*topSlide);
    PlaceJerkies(*nextSlide);
    topSlide->Top();
}

void TipsBackscreenManager::SlideNext() {
    ombrel->Stop();
    // Read before Slide starts to move it, as the new slide takes over this place.
    const Vec2 waiting = nextSlide->node->At();
    // After 18 comes 19, after 19 comes 1 again.
    const int64_t id = nextSlide->characterID < SLIDE_SIZE ? nextSlide->characterID + 1 : 1;
    nextSlide->Slide();
    topSlide = nextSlide;

    nextSlide = engine::Instantiate(tipBSTemplate, node);
    nextSlide->node->name = Format("tipBS#{0}", id);
    nextSlide->node->SetAt(waiting);
    nextSlide->SetInfo(id);
    PlaceJerkies(*nextSlide);
    nextSlide->node->SetActive(true);
}

// A snack covers whole letters: it lies on those that are nearest to its place.
void TipsBackscreenManager::PlaceJerkies(TipsBackscreenController& slide) {
    using enum JerkyData::JerkyType;
    // The text must be set before the snacks, which are placed by its characters.
    slide.message->text = TipsTextData::GetChacatrerMessage(slide.characterID);
    const float letter = slide.message->size, lineStart = slide.message->node->LocalRect().min.x;
    for (const auto& [position, type] : JerkyData::GetJerkies(slide.characterID)) {
        const auto& original = type == Word7 ? jerky7Word : type == Word5 ? jerky5Word : jerky3Word;
        engine::Node& piece = engine::Instantiate(*original, slide.message->node);
        const float start = position.x - piece.Size().x / 2 - lineStart;
        const float baseline = slide.message->PlaceOf(slide.message->CharacterAt(position)).y;
        // Snaps the left edge to a multiple of the letter size from the line's start. With letter
        // 20, lineStart -300, width 60 and position.x 53, start is 323, rounded to 16 letters or
        // 320, so x becomes 50.
        piece.SetAt({position.x + std::round(start / letter) * letter - start, baseline + letter * 0.38f});
        piece.SetActive(true);
    }
}

/*
 * Gathers the pictures of a deck, steps through the pictures of one slide, and runs a slide show
 * that turns by itself. The show goes in a loop: OnChangePage fades a page in and books the next
 * turn, the turn ends by setting a page, and the subscription leads back to OnChangePage. The
 * tween wait holds the booked turn and scroll the movement.
 */
#include "features/home/HomeImages.h"

#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/World.h"

namespace N7::Home {

COMPONENT(HomeImageStocker)
COMPONENT(StillImageChanger)
COMPONENT(ImageScroll)

using engine::Ease;

void HomeImageStocker::SetDeckData(const Data::DeckData& deck) {
    const auto add = [this](const Data::MasterCardData& master) {
        StillImages.push_back(GameResourceManager::Instance()->GetCardFullSizeImage(master.image_id));
    };
    for (const auto& card : deck.cards) {
        // Places without a card have no master record to look up.
        if (card->master_id <= 0)
            continue;
        const auto master = card->MasterData();
        add(*master);
        if (master->evolution_level >= 2)
            add(*Data::MasterDataStore::GetCardData(master->base_card_id));
    }
}

void StillImageChanger::OnCreate() {
    switchButton->interactable = false;
    switchButton->Clicked().Subscribe(this, [this] {
        // A slide without an entry gets an empty one here, and the check keeps the remainder below
        // from dividing by zero.
        const Sprites& others = imageDict[currentIndex];
        if (others.empty())
            return;
        StopAutoChangeImage();
        ChangeTargetImage(others[imageIndex++ % others.size()]);
    });
}

void StillImageChanger::ValueChange(int index) {
    BaseImageChanger::ValueChange(index);
    // Picture 0 counts as the one in view, so with three pictures the clicks bring 1, 2, 0 and
    // then 1 again.
    imageIndex = 1;
    switchButton->interactable = imageDict[index].size() > 1;
}

void StillImageChanger::SetIgnorelayout(bool ignored) {
    for (const auto& dot : toggles)
        dot->node->GetOrAdd<engine::LayoutElement>().ignored = ignored;
}

void ImageScroll::OnStart() {
    nextButton->Clicked().Subscribe(this, [this] { NextPage(pageScroll->CurrentPage(), 0); });
    prevButton->Clicked().Subscribe(this, [this] { PrevPage(pageScroll->CurrentPage(), 0); });
}

void ImageScroll::SetImages(const std::vector<engine::Sprite>& sp) {
    // The old subscription and the booked turn would otherwise go on working with images that
    // CreateImages replaces.
    following.End();
    wait.Kill();
    CreateImages(sp);
    nextButton->node->SetActive(sp.size() > 1);
    prevButton->node->SetActive(sp.size() > 1);
    if (sp.size() == 1)
        FadeTo(images.front(), 1, 0.3f);
    if (sp.size() < 2)
        return;
    pageScroll->SetPage(0, true);
    following = pageScroll->CurrentPage().Subscribe(this, [this](int page) { OnChangePage(page); });
}

void ImageScroll::CreateImages(const std::vector<engine::Sprite>& sp) {
    for (const auto& old : std::exchange(images, {}))
        engine::Destroy(old->node);
    for (const engine::Sprite& sprite : sp) {
        const auto& image =
            images.emplace_back(Instantiate(charaImageTemplate, charaImageTemplate->node->Parent()));
        image->sprite = sprite;
        // Invisible until OnChangePage or, for a single picture, SetImages fades it in.
        image->color.a = 0;
        image->node->SetActive(true);
    }
}

void ImageScroll::OnChangePage(int page) {
    if (page < 0 || page >= std::ssize(images))
        return;
    for (const auto& image : images)
        image->color.a = 0;
    FadeTo(images[page], 1, fadeSeconds).With(Ease::Linear);
    NextPage(page, staySeconds);
}

void ImageScroll::Turn(int page, int way, float delay) {
    const auto count = static_cast<int>(images.size());
    wait.Kill();
    // With the default times the old picture fades during the first 0.3 s after the delay and the
    // slide starts at 0.5 s; at 0.6 s it is cut short and the page is set.
    wait = engine::Sequence(this)
               .Interval(delay)
               .Append([=, this] { ScrollMotion(page, slideWay * static_cast<float>(way)); })
               .Interval(changeSeconds)
               .Append([=, this] {
                   scroll.Kill();
                   // Adding count keeps the remainder from going negative: back from page 0 of 3
                   // gives (0 - 1 + 3) % 3 = 2.
                   pageScroll->SetPage((page + way + count) % count, true);
               });
}

void ImageScroll::ScrollMotion(int from, float deltaX) {
    scroll.Kill();
    scroll = engine::Sequence(this)
                 .Insert(0, FadeTo(images[from], 0, fadeSeconds).With(Ease::Linear))
                 .Insert(slideDelay,
                         MoveBy(pageScroll->GetContent(), {deltaX, 0, 0}, slideSeconds).With(Ease::InSine));
}

void ImageScroll::OnBeginDrag(const engine::PointerEvent&) {
    // OnEndDrag starts the wait anew through OnChangePage.
    wait.Kill();
    scroll.Kill();
}

void ImageScroll::OnPointerClick(const engine::PointerEvent& event) {
    if (!event.dragging)
        Sound::SoundUtil::Speak(Sound::VoiceList::title);
}

}  // namespace N7::Home

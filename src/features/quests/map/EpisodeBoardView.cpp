/*
 * Fills the map's signboard with an event ornament, a chapter and episode title, and element
 * icons. OnCreate must run first, because it notes the title's start and the board's plain size,
 * from which the later methods reckon. SetData may then widen the board and shift that start, and
 * SetEpisodeTitle types from wherever the start now is.
 */
#include "features/quests/map/EpisodeBoardView.h"

#include "app/MotionUtil.h"
#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/rules/GameConstants.h"
#include "features/quests/map/MapNames.h"

using N7::Utils::TextData;

COMPONENT(EpisodeBoardView)

namespace {

constexpr float OrnamentWidth = 20, WidestStillTitle = 640;

}  // namespace

void EpisodeBoardView::OnCreate() {
    eventPartLeft->node->SetActive(false);
    initPos = episodeTitle->node->At();
    boarSize = boardBackGround->Size();
}

void EpisodeBoardView::SetData(std::optional<int64_t> layoutId) {
    // An active ornament means the board has been widened already, so a second call can't push the
    // title's start another 20 to the right.
    if (!layoutId || eventPartLeft->node->IsActive())
        return;
    eventPartLeft->sprite =
        N7::GameResourceManager::Instance()->GetStoryPartTitleImage(*layoutId, MapNames::StoryPartTitleLeft);
    if (!eventPartLeft->sprite)
        return;
    eventPartLeft->node->SetActive(true);
    boardBackGround->SetSize(boarSize + engine::Vec2{OrnamentWidth, 0});
    initPos.x += OrnamentWidth;
}

void EpisodeBoardView::SetEpisodeTitle(const std::string& chapter, const std::string& episode) {
    const std::string message =
        Format(TextData::Get(TextData::IDs::STORY_CHAPTER_FORMAT).text, chapter, episode);
    // Stores the new title and compares the old one in one step, so the same title again leaves a
    // running animation alone.
    if (std::exchange(currentTitle, message) == message)
        return;
    // The old animation writes to the same text and moves the same node, so it has to stop before
    // either is touched.
    sequence.Kill();
    engine::Node* title = episodeTitle->node;
    // The whole text is set just long enough to be measured, then cleared for the typing.
    episodeTitle->text = message;
    const float width = episodeTitle->PreferredSize().x;
    episodeTitle->text.clear();
    title->SetSize({width, title->Size().y});
    title->SetAt(initPos);

    engine::Sequence typing = N7::Utils::MotionUtil::DeleteAndInputText(episodeTitle.get(), message, 0, 0.5f);
    // A title 700 wide rests after typing, slides to x = -700, and jumps back to its start; one of
    // 640 stays still.
    if (width > WidestStillTitle)
        typing.Interval(3)
            .Append(SlideXTo(title, -width, 8).With(engine::Ease::Linear))
            .Interval(1)
            .Append([this] { episodeTitle->node->SetAt(initPos); })
            .Looped();
    sequence = typing;
}

void EpisodeBoardView::SetEnemyElement(int element, const std::set<int32_t>& found) {
    enemyElementSlot->SetActive(element >= 0);
    enemyElement->node->SetActive(element >= 0);
    enemyElement->SetIndex(element);
    auto next = found.begin();
    for (const auto& icon : manyElements) {
        // With element -1 and found {2, 5}, the first two icons show 2 and 5 and the others are
        // hidden. Found elements beyond the number of icons are left out.
        const bool isShown = element < 0 && next != found.end();
        icon->node->SetActive(isShown);
        if (isShown)
            icon->SetIndex(*next++);
    }
    enemyElementBackground->color = enemyElementText->color =
        element < 0 ? N7::Data::ColorPreset::GrayPink : engine::Color{};
    enemyElementText->color.a = 1;  // readable on the dark board
}

/*
 * Builds the tiles of the chapter list and the part they share with the event banners.
 * ChapterView::Show fills picture, name, guide, stamina bar and time left; StageComponent adds the
 * marks for new, completed and locked. A null `progress` means a locked chapter throughout, and
 * its tile then names the episode that has to be cleared. That text stays hidden until
 * ShowRequirementText flashes it.
 */
#include "features/quests/map/ChapterTiles.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/GameResourceManager.h"
#include "data/master/MasterDataStore.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/quests/map/MapNames.h"

using namespace N7::Data;
using N7::Utils::TextData;

COMPONENT(StageComponent)
COMPONENT(BannerComponent)

std::vector<N7::ArtId> ChapterView::PicturesOf(const MasterChapterData& chapter) {
    // A banner id of 0 means there is none, and the chapter's image is used instead.
    std::vector<N7::ArtId> pictures{{chapter.is_event ? N7::Art::EventBanner : N7::Art::StoryBanner,
                                     chapter.banner_id != 0 ? chapter.banner_id : chapter.image_id}};
    const auto first = MasterDataStore::GetEpisodeDataByChapter(chapter.id, chapter.is_event);
    // The guide comes from the chapter's first episode. The result has one or two entries with the
    // background in front, and Show relies on that when it takes front and back.
    if (first && first->episode_navi_id > 0)
        pictures.push_back({N7::Art::Navigator, first->episode_navi_id});
    return pictures;
}

void ChapterView::Show(const MasterChapterData& chapter, int64_t endAt) {
    chapterId = chapter.id;
    const std::vector<N7::ArtId> pictures = PicturesOf(chapter);
    const bool hasGuide = pictures.size() > 1;
    background->sprite = N7::GameResourceManager::Instance()->GetPicture(pictures.front());
    title->text = chapter.name.value_or("");
    guide->node->SetActive(hasGuide);
    if (hasGuide)
        guide->sprite = N7::GameResourceManager::Instance()->GetPicture(pictures.back());
    bar->node->SetActive(chapter.EventType() == StoryEventType::DailyDungeon);
    // An end of 0 means no time limit, so the whole field is hidden.
    leftTimeBase->SetActive(endAt != 0);
    leftTimeText->text =
        "あと" + N7::Utils::TimeUtil::ConvertFuzzyRemainingTime(endAt, "", "", "F08300FF", true, false);
}

StageComponent& StageComponent::CreateItem(engine::Node& parent, const ChapterNode* progress,
                                           const MasterChapterData& master) {
    // The template must carry a StageComponent, as the result is used unchecked.
    engine::Node& item = engine::Instantiate(engine::LoadTemplate(MapNames::TemplateName), &parent);
    item.name = Format("Chapter{0}", master.id);
    StageComponent& tile = *item.Get<StageComponent>();
    tile.SetupWithData(progress, master);
    return tile;
}

void StageComponent::SetupWithData(const ChapterNode* progress, const MasterChapterData& master) {
    Show(master, progress ? progress->Data.end_at : 0);
    newItem->SetActive(progress && progress->Data.new_released);
    completeItem->SetActive(progress && progress->Data.completed);
    requirementItem->SetActive(!progress);
    // Ends a flash that may still run and hides the labels, for open and locked chapters alike.
    ShowRequirementText(false);
    if (progress)
        return;
    // A locked chapter may be hidden altogether; otherwise its tile stays and names the condition.
    node->SetActive(!master.chapter_hide());
    NameRequirement(master.finish_episode_id().value_or(0));
}

void StageComponent::NameRequirement(int64_t episodeId) {
    const auto episode = MasterDataStore::GetEpisodeData(episodeId, false);
    // Without a known episode the labels keep their text.
    if (!episode)
        return;
    const auto chapter = MasterDataStore::GetChapterData(episode->chapter_id.value_or(0), false);
    requirementLabel.at(0)->text = chapter ? chapter->name.value_or("") : "";
    requirementLabel.at(1)->text =
        Format(TextData::Get(TextData::IDs::Stage_Requirement).text, episode->name.value_or(""));
}

void StageComponent::ShowRequirementText(bool show) {
    // Stops the running flashes and empties the list in one step. Otherwise an old sequence could
    // hide the labels in the middle of a new flash.
    for (const engine::Tween& flash : std::exchange(reqLabelTween, {}))
        flash.Kill();
    for (const auto& label : requirementLabel) {
        label->node->SetActive(show);
        if (!show)
            continue;
        // Starts transparent, so the fade begins from nothing. The label fades in for 0.5 seconds,
        // stays for 1, fades out for 1 and is switched off after 2.5 in all.
        label->color = {1, 1, 1, 0};
        reqLabelTween.push_back(engine::Sequence(label)
                                    .Append(FadeTo(label, 1, 0.5f))
                                    .Interval(1)
                                    .Append(FadeTo(label, 0, 1))
                                    .Append([label] { label->node->SetActive(false); }));
    }
}

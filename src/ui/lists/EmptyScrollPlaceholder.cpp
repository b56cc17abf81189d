/*
 * Shows a text over a scroll view without rows. Setup, a resize and the end of loading each lead
 * to CheckChild at the end of the frame, which counts the active rows and has Show switch the
 * text.
 */
#include "ui/lists/EmptyScrollPlaceholder.h"

#include "app/text/TextIds.h"
#include "data/rules/GameConstants.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

namespace N7::Utils {

COMPONENT(EmptyScrollPlaceholder)

EmptyScrollPlaceholder::EmptyScrollPlaceholder() : warningId(IDs::NothingToShowDefault) {}

void EmptyScrollPlaceholder::OnStart() {
    scroll = node->Get<engine::ScrollView>();
    if (!scroll || !scroll->content || !scroll->Viewport())
        return;
    engine::Merge(scroll->Resized(), engine::Stream<>(trigger)).AtEndOfFrame().Subscribe(this, [this] {
        CheckChild();
    });
    // A Setup before this point had no subscriber to reach, so the first check is asked for here.
    trigger.Send();
}

void EmptyScrollPlaceholder::Setup(std::optional<IDs> id, int entries) {
    entriesBesides = entries;
    warningId = id.value_or(warningId);
    if (emptyItem)
        emptyItem->SetTextDataId(warningId);
    trigger.Send();
}

void EmptyScrollPlaceholder::CheckChild() {
    // The loading overlay may be added later, so it is looked for until found, and then subscribed
    // to once.
    if (!loading && (loading = node->Get<UILoading>()))
        loading->OnActiveChanged().Subscribe(
            this, [this](bool isShown) { isShown ? Show(false) : trigger.Send(); });
    // With one entry besides, a single active row still counts as empty: 1 <= 1.
    const auto rows = scroll->content->Children();
    Show(!(loading && loading->IsActive()) &&
         std::ranges::count_if(rows, &engine::Node::IsActive) <= entriesBesides);
}

void EmptyScrollPlaceholder::Show(bool show) {
    if (!emptyItem) {
        // The text is made only when first needed, so hiding before that has nothing to do.
        if (!show)
            return;
        engine::Node& made = engine::CreateNode("empty[auto]", scroll->Viewport());
        made.FillParent();
        emptyItem = &made.Add<UI::ExText>();
        emptyItem->size = 32;
        emptyItem->color = N7::Data::ColorPreset::Black;
        emptyItem->SetTextDataId(warningId);
        if (made.Size().y >= 600)
            engine::Instantiate(engine::LoadTemplate("Common/Tobble"), &made).SetAt({0, 170});
    }
    emptyItem->node->SetActive(show);
}

void EmptyScrollPlaceholderExtension::SetupPlaceHolder(engine::ScrollView& scroll,
                                                       std::optional<TextData::IDs> id, int entries) {
    scroll.node->GetOrAdd<EmptyScrollPlaceholder>().Setup(id, entries);
}

}  // namespace N7::Utils

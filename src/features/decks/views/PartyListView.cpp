/*
 * Lays the pairs of a deck out over the page's slots and passes their button touches on. OnCreate
 * ties four streams of each pair view to the page's four subjects, which send the view instead of
 * the number it emitted. SetData decides which slot a pair gets, and GetLeader later reads the
 * answer back from the views' leader flags.
 */
#include "features/decks/views/PartyListView.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7;
using Deck::CharacterOf;

COMPONENT(PartyListView)

namespace {

void Fill(Deck::DeckPairView& view, const Data::CardDataWithSupport& pair, bool leads) {
    view.SetData(pair);
    view.SetLeaderFlag(leads);
    // During the tutorial no attack restrictions are set.
    if (Tutorial::TutorialRootController::Tutee())
        return;
    const Data::DeckCardData ids(pair);
    // Only the leader's assist comes along.
    view.SetIsAttackRestrictions(CharacterOf(ids.user_card_id), CharacterOf(ids.support_user_card_id),
                                 leads ? CharacterOf(ids.assist_user_card_id) : 0);
}

}  // namespace

void PartyListView::OnCreate() {
    for (const PairView& pair : slots) {
        Relay(pair->AsDeckButtonObservable(), pair, OnClickDeckObservable);
        Relay(pair->AsSupporterButtonObservable(), pair, OnClickSupporterObservable);
        Relay(pair->AsAssistButtonObservable(), pair, OnClickAssistObservable);
        Relay(pair->AsSupportHelperButtonObservable(), pair, OnClickSupportHelperObservable);
    }
}

void PartyListView::Relay(const engine::Stream<int64_t>& touches, const PairView& pair,
                          const engine::Subject<PairView>& to) {
    // `to` is held by reference, so it must be a subject that lives as long as the subscription,
    // as the page's own members do.
    touches.Subscribe(this, [pair, &to] {
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
        to.Send(pair);
    });
}

void PartyListView::SetData(const Data::DeckData& item) {
    const auto leader = Deck::DeckConstants::GetLeader(item);
    size_t outer = 0;
    for (const auto& pair : item.cards) {
        if (pair == leader) {
            Fill(*slots.at(1), *pair, true);
        } else if (outer < slots.size()) {
            Fill(*slots[outer], *pair, false);
            // Steps over the middle: the others take slots 0 and 2, then `outer` is 4 and further
            // pairs are dropped. Slots without a pair keep what they showed.
            outer += 2;
        }
    }
}

std::optional<Data::DeckCardData> PartyListView::GetLeader() const {
    for (const PairView& pair : slots)
        if (pair->IsLeader())
            return pair->GetData(-1);
    return std::nullopt;
}

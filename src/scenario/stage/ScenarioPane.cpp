/*
 * Carries out the script's commands on one pane. Handlers fetch or make an entity with Put, then
 * set its scale, order and visibility; messages go to the window, the speaker and his voice
 * together. Init has to come first, as it registers the originals that Put copies from. A handler
 * with a callback also answers it when there is nothing to do, so that whoever waits goes on.
 * Callbacks of the message window pass through owed, from which Delete calls those still open.
 */
#include "scenario/stage/ScenarioPane.h"

#include "engine/base/Log.h"
#include "scenario/files/DataLoader.h"
#include "scenario/player/ActorNameView.h"
#include "scenario/player/MessageView.h"
#include "scenario/player/WindowTextView.h"

namespace pemmit::Scenario::Common {

using namespace Entity;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// Has to be set before the first CreatePane, which copies it.
engine::Global<Ref<ScenarioPane>> paneOriginal;

}  // namespace

COMPONENT(ScenarioPane)

// --- The pane itself

Ref<ScenarioPane>& ScenarioPane::PaneOriginal() {
    return *paneOriginal;
}

ScenarioPane* ScenarioPane::CreatePane(const std::string& name, IAudioManager* audio) {
    ScenarioPane* const pane = engine::Instantiate(PaneOriginal(), PaneOriginal()->node->Parent());
    pane->Init(name);
    // Needed before the first actor appears, because GiveVoice hands it to each new voice.
    pane->audioManager = audio;
    return pane;
}

void ScenarioPane::Init(const std::string& name) {
    SetName(name);
    InitViewObject();
    const Ref<BaseEntity> originals[] = {
        actorOriginal, bgOriginal,      bgEffectOriginal,          spOriginal,
        stillOriginal, captionOriginal, animationTemplateOriginal, transTemplateOriginal};
    for (const Ref<BaseEntity>& original : originals)
        container.RegisterOriginalEntity(&*original);
    SetupOrder(order);
}

void ScenarioPane::InitViewObject() {
    // Actors measure in units of the world; this brings them back to those of the canvas they stand on.
    const float perUnit = 1 / ScenarioConfig::Instance()->CanvasScale;
    actorView->node->Parent()->SetScale({perUnit, perUnit, perUnit});
    actorNameView->SetName("");
    messageViewText->SetText("", nullptr, nullptr, nullptr);
}

void ScenarioPane::SetName(const std::string& name) {
    node->name = "Pane: " + name;
}

void ScenarioPane::SetupOrder(int layer) {
    // The cameras of a pane reach from base to base + 4, so PANE_ORDER_OFFSET must be more than 4
    // to keep neighbouring layers from mixing.
    const float base =
        static_cast<float>(layer) * ScenarioConstant::PANE_ORDER_OFFSET + ScenarioConstant::PANE_ORDER_BASE;
    bgCamera->depth = base;
    bgEffectCamera->depth = base + 1;
    actorCamera->depth = base + 2;
    frontCamera->depth = base + 4;
}

void ScenarioPane::SetActive(bool flg) {
    for (engine::Node* part : {node, bgCanvas->node, messageCanvas->node, spriteView->node, stillView->node})
        part->SetActive(flg);
}

// Stops only the drawing; unlike with SetActive, the nodes stay active.
void ScenarioPane::SetActiveCamera(bool flg) {
    for (const auto& camera : {frontCamera, bgCamera, bgEffectCamera, actorCamera})
        camera->SetEnabled(flg);
}

void ScenarioPane::SetScale(float scale, float duration) {
    scalerView->SetScale(scale, duration);
}

// The entities go first, then the open callbacks of effects and messages are answered, and the
// node goes last. One of those callbacks may already have destroyed the pane, hence the question
// to IsAlive.
void ScenarioPane::Delete() {
    const Ref<Effect::EffectController> effects = effectController;
    container.Delete();
    if (effects)
        effects->CallAllBack();
    owed.CallAll();
    if (IsAlive())
        engine::Destroy(node);
}

// --- Entities

// Finds or makes the entity and puts it on the view of an original. Null when another kind has the alias.
template <class T>
T* ScenarioPane::Put(const std::string& name, const std::string& alias, const BaseEntity& beside, Vec2 at) {
    // An alias in use by the same kind gives that entity back, moved to the new place. Its
    // resource is not loaded again: name counts only for a new one.
    T* entity = container.FindEntity<T>(alias);
    if (!entity)
        entity = container.CreateEntity<T>(name, alias);
    if (!entity)
        return nullptr;
    // Counts the uses of this entity, so that LeavingAfter can tell whether it was put up again
    // during its fade.
    ++entity->shown;
    GiveVoice(entity);
    // beside lends only its parent and its z; which original is copied depends on T. A reused
    // entity returns to this parent as well.
    entity->SetParent(beside.GetParent());
    entity->SetPosition({at, beside.GetPosition().z});
    return entity;
}

// A stray does, and so does an effect on it, such as `stray_light`.
void ScenarioPane::StandLikePeople(BaseEntity& entity) {
    if (!entity.InstanceName.starts_with("stray"))
        return;
    // Read before the change of parent and set again after it, so that the same numbers count on
    // groundView.
    const Vec3 place = entity.GetPosition();
    entity.SetParent(groundView->node);
    entity.SetPosition(place);
}

void ScenarioPane::GiveVoice(BaseEntity* entity) {
    // Entities that are no actors, and null, fail the cast and are left alone. Messages and
    // StopAllVoice use Voice without asking, so each actor must pass through here.
    if (auto* actor = dynamic_cast<ActorEntity*>(entity); actor && !actor->Voice)
        actor->Voice = std::make_shared<VoiceData>(audioManager);
}

BaseEntity* ScenarioPane::CloneEntity(BaseEntity* entity, const std::string& alias,
                                      const std::string& newName) {
    // Mind the order: alias becomes the name of the instance, while newName is the resource to
    // load.
    BaseEntity* const copy = entity ? container.CloneEntity(*entity, newName, alias) : nullptr;
    GiveVoice(copy);
    return copy;
}

void ScenarioPane::RenameEntity(const std::string& alias, const std::string& newAlias) {
    container.RenameEntity(alias, newAlias);
}

void ScenarioPane::HandOver(const BaseEntity* old, BaseEntity* next) {
    // A successor that is null or no background leaves currentBG empty, and later moves of the
    // background then only call back.
    if (currentBG.get() == old)
        currentBG = dynamic_cast<BGEntity*>(next);
}

namespace {

void Show(BaseEntity& entity, float scale, int layer) {
    entity.SetScale(scale);
    // Comes after the position set by Put, since a layered actor's order overwrites z.
    entity.SetOrder(layer);
    entity.SetShow(true, 0, nullptr);
}

}  // namespace

Callback ScenarioPane::LeavingAfter(BaseEntity& entity, Callback onFinish) {
    // Holds references instead of bare pointers, as pane and entity may be gone by the end of the
    // fade. If shown was 1 at the start and a new Put made it 2, the entity stays. onFinish runs
    // before the comparison, so it can still save the entity by putting it up again.
    return [pane = Ref<ScenarioPane>(this), leaving = Ref<BaseEntity>(&entity), shown = entity.shown,
            onFinish = std::move(onFinish)] {
        Call(onFinish);
        if (pane && leaving && leaving->shown == shown)
            pane->DeleteEntity(leaving.get());
    };
}

void ScenarioPane::OnBGHandle(const std::string& name, const std::string& alias, int layer, float x, float y,
                              float scale) {
    auto* const background = Put<BGEntity>(name, alias, *bgOriginal, {x, y});
    if (!background)
        return;
    Show(*background, scale, layer);
    // The background shown last is the one that OnBGMoveHandle moves. When the alias belongs to
    // another kind, the former one stays current.
    currentBG = background;
}

void ScenarioPane::OnBGHideHandle(const std::string& alias) {
    // The typed search gives null for another kind, so a sprite with this alias is not deleted.
    DeleteEntity(container.FindEntity<BGEntity>(alias));
}

void ScenarioPane::OnBGMoveHandle(float x, float y, float scale, float duration, Callback onFinish) {
    if (!currentBG)
        return Call(onFinish);
    currentBG->MovePosition({x, y}, scale, duration, ScenarioConstant::DEFAULT_EASE, std::move(onFinish));
}

void ScenarioPane::OnSpriteHandle(const std::string& name, const std::string& alias, int layer, float x,
                                  float y, float scale, float duration, float alpha, Callback cb) {
    auto* const sprite = Put<SpriteEntity>(name, alias, *spOriginal, {x, y});
    if (!sprite)
        return Call(cb);
    // Needed on each call, because Put has just moved the sprite back to the parent of its
    // original.
    StandLikePeople(*sprite);
    Show(*sprite, scale, layer);
    // Show has made it visible at once; the fade then takes it from 0 up to alpha.
    sprite->DoFade(0, alpha, duration, std::move(cb));
}

void ScenarioPane::OnStillHandle(const std::string& name, const std::string& alias, int layer, float x,
                                 float y, float scale) {
    if (auto* const still = Put<StillEntity>(name, alias, *spOriginal, {x, y}))
        Show(*still, scale, layer);
}

void ScenarioPane::OnAnimationTemplateHandle(const std::string& name, const std::string& alias, float x,
                                             float y, float scale, Callback cb) {
    if (auto* const animation =
            Put<AnimationTemplateEntity>(name, alias, *animationTemplateOriginal, {x, y})) {
        StandLikePeople(*animation);
        // Hands the entity its own order back, so the one it came with is kept.
        Show(*animation, scale, animation->GetOrder());
    }
    // Comes right after the start and does not wait for the animation to end.
    Call(cb);
}

void ScenarioPane::OnBgEffectTemplateHandle(const std::string& name, const std::string& alias, float x,
                                            float y, float scale, Callback cb) {
    if (auto* const effect = Put<BgEffectTemplateEntity>(name, alias, *bgEffectOriginal, {x, y}))
        Show(*effect, scale, effect->GetOrder());
    Call(cb);
}

void ScenarioPane::OnTransAnimationHandle(const std::string& name, const std::string& alias, int id,
                                          Callback cb) {
    if (auto* const transformation = Put<TransAnimationEntity>(name, alias, *animationTemplateOriginal, {})) {
        // The character is set up before the entity becomes visible.
        transformation->SetupTransCharacter(id);
        transformation->SetShow(true, 0, nullptr);
    }
    Call(cb);
}

void ScenarioPane::OnCaptionHandle(const std::string& name, const std::string& text, int fontSize,
                                   float duration, float x, float y, Callback onFinish) {
    // The name serves as resource and alias alike, so a second caption of that name reuses the
    // first and replaces its text.
    auto* const caption = Put<CaptionEntity>(name, name, *captionOriginal, {x, y});
    if (!caption)
        return Call(onFinish);
    caption->SetText(text);
    caption->SetFontSize(fontSize);
    Show(*caption, 1, caption->GetOrder());
    // The goal is the alpha of the original, not 1: with an original at 0.8 the caption stops at
    // 0.8.
    caption->DoFade(0, captionOriginal->GetAlpha(), duration, std::move(onFinish));
}

void ScenarioPane::OnCaptionHideHandle(const std::string& name, float duration, Callback onFinish) {
    const Ref<CaptionEntity> caption = container.FindEntity<CaptionEntity>(name);
    if (!caption)
        return Call(onFinish);
    // Starts from the present alpha, so hiding in the middle of a fade-in does not jump.
    caption->DoFade(caption->GetAlpha(), 0, duration, LeavingAfter(*caption, std::move(onFinish)));
}

// --- Actors

void ScenarioPane::OnActorHandle(const std::string& name, const std::string& alias, int layer, float x,
                                 float y, float scale, const std::string& animName) {
    auto* const actor = Put<Layered2DActorEntity>(name, alias, *actorOriginal, {x, y});
    if (!actor)
        return;
    Show(*actor, scale, layer);
    if (!animName.empty())
        actor->SetAnimation(animName, false);
}

void ScenarioPane::OnActorSetupHandle(const std::string& name, const std::string& alias, float x) {
    // Only x comes from the script and is scaled: with a factor of 100, x = 3 stands at 300. The
    // height is that of the original.
    const Vec2 at{x * ScenarioConfig::Instance()->PositionNormalize.x, actorOriginal->GetPosition().y};
    auto* const actor = Put<Layered2DActorEntity>(name, alias, *actorOriginal, at);
    if (!actor)
        return;
    actor->SetScale(1);
    // In front of all actors: with orders 1 and 3 this one gets 4, and the lowest result is 1. It
    // is not shown here; that is left to OnActorShowHandle.
    actor->SetOrder(container.GetHighOrder<Layered2DActorEntity>() + 1);
}

void ScenarioPane::OnActorShowHandle(const std::string& alias, bool isShow, float duration,
                                     Callback onFinish) {
    const Ref<Layered2DActorEntity> actor = container.FindEntity<Layered2DActorEntity>(alias);
    if (!actor)
        return Call(onFinish);
    if (isShow || !ActorAutoDelete)
        return actor->SetShow(isShow, duration, std::move(onFinish));
    // SetShow calls back even when a later show has overtaken the hide, so IsLeaving is asked
    // again at the end. Since onFinish runs first, a show from there keeps the actor too.
    actor->SetShow(false, duration, [pane = Ref<ScenarioPane>(this), actor, onFinish] {
        Call(onFinish);
        if (pane && actor && actor->IsLeaving())
            pane->DeleteEntity(actor.get());
    });
}

void ScenarioPane::OnActorMoveHandle(const std::string& alias, float x, float duration, Callback onFinish) {
    auto* const actor = container.FindEntity<Layered2DActorEntity>(alias);
    if (!actor) {
        engine::LogError("not actor: " + alias);
        return Call(onFinish);
    }
    // Only x changes; height and scale are passed on as they are. Here x is taken unscaled, unlike
    // in OnActorSetupHandle.
    actor->SetPosition({x, actor->GetPosition().y}, actor->GetScale(), duration,
                       ScenarioConstant::DEFAULT_EASE, std::move(onFinish));
}

// --- Messages

void ScenarioPane::OnMessageHandle(ActorEntity* actor, const std::string& displayName,
                                   const std::string& message, Callback onComplete, Callback onFinish) {
    // A line without an actor clears currentActor, so the next speaker has nobody who spoke before
    // and turns to the nearest.
    if (const engine::Ref<ActorEntity> last = std::exchange(currentActor, actor); actor)
        LookAtSpeaker(*actor, last.get());
    // A voice that was already played is not started again by a further line of the same actor.
    const VoicePtr voice = actor && !actor->Voice->Played() ? actor->Voice : nullptr;
    if (voice)
        voice->Play();
    actorNameView->SetName(displayName);
    if (std::exchange(windowComesWithLine, false))
        messageCanvas->Show(true);
    if (const auto panel = std::exchange(panelOfNextLine, {}))
        messageView->ChangePanel(*panel);

    // Each of the two can be called from the window, from lineEnded when the next line comes, or
    // by Delete through owed.
    const Callback whole = owed.Owe(std::move(onComplete)), gone = owed.Owe(std::move(onFinish));
    // The ending of the former line is taken out here but called only at the very end, when the
    // new line already stands in the window.
    const Callback replaced = std::exchange(lineEnded, [whole, gone] {
        whole();
        gone();
    });
    // The voices fall silent before the script hears that the line is gone and may start the next
    // one.
    const auto dismissed = [this, gone] {
        StopAllVoice();
        gone();
    };
    messageViewText->SetText(message, whole, dismissed, voice);
    Call(replaced);
}

// The speaker looks at who spoke before, or at the nearest. One who is alone looks at the reader.
void ScenarioPane::LookAtSpeaker(const ActorEntity& speaker, const ActorEntity* last) {
    const auto placeOf = [](const ActorEntity& actor) { return actor.GetPosition().x; };
    const auto distance = [&](const ActorEntity* actor) {
        return std::abs(placeOf(*actor) - placeOf(speaker));
    };
    std::vector<Layered2DActorEntity*> others = AllEntity<Layered2DActorEntity>();
    // Nobody looks for himself, for a hidden actor or for one who is fading out.
    std::erase_if(others,
                  [&](auto* actor) { return actor == &speaker || !actor->IsShow() || actor->IsLeaving(); });
    // Whoever spoke before counts only while still among the others; null matches none of them.
    const ActorEntity* listener = std::ranges::count(others, last) ? last : nullptr;
    // With the speaker at 0 and others at -300 and 200, the one at 200 is chosen: the speaker
    // looks right (1), the one at -300 looks right and the one at 200 left (-1).
    if (!listener && !others.empty())
        listener = *std::ranges::min_element(others, {}, distance);

    const auto look = [&](Layered2DActorEntity& actor, const ActorEntity* at) {
        // Nobody to look at, or one at the very same x, gives 0, which is straight ahead.
        const float way = at ? placeOf(*at) - placeOf(actor) : 0;
        actor.LookAside(way > 0 ? 1.f : way < 0 ? -1.f : 0.f);
    };
    for (Layered2DActorEntity* actor : AllEntity<Layered2DActorEntity>())
        look(*actor, actor == &speaker ? listener : &speaker);
}

void ScenarioPane::AddMessageLog(MessageLog log) {
    // log is a copy, so the caller's message keeps its tags.
    log.ClearAllTag();
    messageLog.push_back(std::move(log));
}

void ScenarioPane::StopAllVoice() {
    // Goes through all layered actors and not just the speaker, as voices of earlier lines may
    // still be running.
    for (Layered2DActorEntity* actor : AllEntity<Layered2DActorEntity>()) {
        actor->Voice->Stop();
        actor->ClearLipSyncRelation();
    }
}

void ScenarioPane::ChangeFont(const std::string& name) {
    // When no font can be loaded under the name, the window goes back to its default one.
    if (const std::string font = DataLoader::LoadFont(name, false); !font.empty())
        messageViewText->SetNextFont(font);
    else
        messageViewText->ResetFont();
}

void ScenarioPane::SetActiveMessageWindow(bool flag) {
    // An explicit order cancels a window that was still to come with the next line.
    windowComesWithLine = false;
    messageCanvas->Show(flag);
}

void ScenarioPane::BringBackMessageWindow() {
    // A line that is waiting brings the window back at once. Otherwise the window stays away until
    // OnMessageHandle has the next line for it, and does not come up with an old text.
    windowComesWithLine = !messageViewText->IsWaiting();
    if (!windowComesWithLine)
        messageCanvas->Show(true);
}

void ScenarioPane::OnShowMessageName(bool flag) {
    messageView->ShowNameLabel(flag);
}

void ScenarioPane::OnChangePane(int index) {
    panelOfNextLine.reset();
    // The panel changes at once under a waiting line or an empty window. In between, the index is
    // kept for the next line; a newer call replaces it.
    if (messageViewText->IsWaiting() || messageViewText->uiText->text.empty())
        messageView->ChangePanel(index);
    else
        panelOfNextLine = index;
}

void ScenarioPane::OnChangePaneColor(float r, float g, float b, float a, float duration, Callback cb) {
    // Through owed, so that the callback also comes when the pane is deleted during the change of
    // colour.
    messageView->ChangePanelColor(r, g, b, a, duration, owed.Owe(std::move(cb)));
}

// --- The player's buttons

void ScenarioPane::SetAutoMode(bool flg) {
    // Kept in the shared config and not in the pane, so the mode outlasts this pane.
    ScenarioConfig::Instance()->auto_ = flg;
    if (flg)
        messageViewText->StartAutoNextRoutine();
    else
        messageViewText->StopAutoNextRoutine();
}

void ScenarioPane::OnToggleAutoMode() {
    SetAutoMode(!ScenarioConfig::Instance()->auto_);
}

void ScenarioPane::OnToggleMessageWindow() {
    // Hiding also drops a window that is still to come, while showing may have to wait for the
    // next line.
    if (messageCanvas->IsShow())
        SetActiveMessageWindow(false);
    else
        BringBackMessageWindow();
}

void ScenarioPane::OnNextAction() {
    // Goes the same way as a tap on the text.
    messageViewText->OnTap();
}

}  // namespace pemmit::Scenario::Common

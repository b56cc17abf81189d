#pragma once

#include "engine/draw/Camera.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/stage/CaptionEntity.h"
#include "scenario/stage/EffectController.h"
#include "scenario/stage/Layered2DActorEntity.h"
#include "scenario/stage/MessageLog.h"
#include "scenario/stage/PaneContainer.h"
#include "scenario/stage/PictureEntities.h"
#include "scenario/stage/TemplateEntities.h"

namespace pemmit::Scenario::UI {
class ActorNameView;
class MessageView;
class WindowTextView;
}  // namespace pemmit::Scenario::UI

namespace pemmit::Scenario::Common {

// One whole stage: four cameras, what stands before them, a message window and its backlog.
//
// The handlers that show something take the resource `name` and the instance name `alias`; an entity of that
// kind and alias that is there already is used again, with its first resource. Every callback comes exactly
// once: at once when the target is missing or the alias is held by another kind.
class ScenarioPane : public engine::Component {
public:
    engine::Ref<engine::Camera> actorCamera, bgCamera, bgEffectCamera, frontCamera;
    engine::Ref<UI::BGView> bgCanvas;
    engine::Ref<UI::ActorView> actorView;
    engine::Ref<UI::SpriteView> spriteView;
    engine::Ref<UI::GroundView> groundView;
    engine::Ref<UI::StillView> stillView;
    engine::Ref<UI::ScenarioBaseView> scalerView;
    engine::Ref<UI::MessageView> messageCanvas, messageView;
    engine::Ref<UI::WindowTextView> messageViewText;
    engine::Ref<UI::ActorNameView> actorNameView;
    engine::Ref<Entity::BGEntity> bgOriginal;
    engine::Ref<Entity::BgEffectTemplateEntity> bgEffectOriginal;
    engine::Ref<Entity::SpriteEntity> spOriginal;
    engine::Ref<Entity::StillEntity> stillOriginal;
    engine::Ref<Entity::Layered2DActorEntity> actorOriginal;
    engine::Ref<Entity::CaptionEntity> captionOriginal;
    engine::Ref<Entity::AnimationTemplateEntity> animationTemplateOriginal;
    engine::Ref<Entity::TransAnimationEntity> transTemplateOriginal;
    int order = ScenarioConstant::PANE_ORDER_BASE;  // the layer of a new pane: over all that were given one
    engine::Ref<Effect::EffectController> effectController;
    MEMBERS(ScenarioPane, Component, actorCamera, bgCamera, bgEffectCamera, frontCamera, bgCanvas, actorView,
            spriteView, groundView, stillView, scalerView, messageCanvas, messageView, messageViewText,
            actorNameView, bgOriginal, bgEffectOriginal, spOriginal, stillOriginal, actorOriginal,
            captionOriginal, animationTemplateOriginal, transTemplateOriginal, order, effectController)
    ACTIONS(OnToggleAutoMode, OnToggleMessageWindow, OnNextAction)

    IAudioManager* audioManager = nullptr;
    bool ActorAutoDelete = false;  // an actor who is hidden is deleted
    bool Current = false;
    Container::PaneContainer container;
    std::vector<MessageLog> messageLog;  // oldest first
    engine::Ref<Entity::ActorEntity> currentActor;

    // --- The pane itself
    static engine::Ref<ScenarioPane>& PaneOriginal();
    // A copy of the original beside it, as active as that is.
    static ScenarioPane* CreatePane(const std::string& name, IAudioManager* audio);
    void Init(const std::string& name);
    void SetName(const std::string& name);
    void SetupOrder(int layer);
    void SetActive(bool flg);
    void SetActiveCamera(bool flg);
    void SetScale(float scale, float duration);
    void Delete();  // callbacks that are still owed come from inside
    Effect::EffectController& EffectCtr() const { return *effectController; }

    // --- Entities
    Entity::BaseEntity* FindEntity(const std::string& alias) const { return container.FindEntity(alias); }
    template <class T>
    std::vector<T*> AllEntity() const {
        return container.AllEntity<T>();
    }
    // newName: the resource of the copy. Null when the alias is taken.
    Entity::BaseEntity* CloneEntity(Entity::BaseEntity* entity, const std::string& alias,
                                    const std::string& newName);
    void RenameEntity(const std::string& alias, const std::string& newAlias);
    // What was asked of the background shown last is asked of the new one from now on.
    void HandOver(const Entity::BaseEntity* old, Entity::BaseEntity* next);
    void DeleteEntity(Entity::BaseEntity* entity) { container.DeleteEntity(entity); }
    // For the end of a fade: calls `onFinish`, and deletes what was not shown again meanwhile.
    Callback LeavingAfter(Entity::BaseEntity& entity, Callback onFinish);

    void OnBGHandle(const std::string& name, const std::string& alias, int layer, float x, float y,
                    float scale);
    void OnBGHideHandle(const std::string& alias);
    // The background shown last, by (x, y).
    void OnBGMoveHandle(float x, float y, float scale, float duration, Callback onFinish);
    void OnSpriteHandle(const std::string& name, const std::string& alias, int layer, float x, float y,
                        float scale, float duration, float alpha, Callback cb);
    void OnStillHandle(const std::string& name, const std::string& alias, int layer, float x, float y,
                       float scale);
    void OnAnimationTemplateHandle(const std::string& name, const std::string& alias, float x, float y,
                                   float scale, Callback cb);
    void OnBgEffectTemplateHandle(const std::string& name, const std::string& alias, float x, float y,
                                  float scale, Callback cb);
    void OnTransAnimationHandle(const std::string& name, const std::string& alias, int id, Callback cb);
    // (0, 0) is the middle of the stage.
    void OnCaptionHandle(const std::string& name, const std::string& text, int fontSize, float duration,
                         float x, float y, Callback onFinish);
    void OnCaptionHideHandle(const std::string& name, float duration, Callback onFinish);

    void OnActorHandle(const std::string& name, const std::string& alias, int layer, float x, float y,
                       float scale, const std::string& animName);
    // In front of the others, not yet shown. x counts slots of 320 units from the middle.
    void OnActorSetupHandle(const std::string& name, const std::string& alias, float x);
    void OnActorShowHandle(const std::string& alias, bool isShow, float duration, Callback onFinish);
    // x in units of the stage.
    void OnActorMoveHandle(const std::string& alias, float x, float duration, Callback onFinish);

    // --- Messages
    // Plays the actor's voice, unless that was played before. actor may be null. Whoever dismisses the line
    // silences the pane's voices; a line that is replaced calls back too, and leaves the voices to the new
    // one.
    void OnMessageHandle(Entity::ActorEntity* actor, const std::string& displayName,
                         const std::string& message, Callback onComplete, Callback onFinish);
    void AddMessageLog(MessageLog log);
    void StopAllVoice();
    void ChangeFont(const std::string& name);
    void SetActiveMessageWindow(bool flag);
    // For a reader who wants to see it again: at once when a line waits in it, else with the next one.
    void BringBackMessageWindow();
    void OnShowMessageName(bool flag);
    // While dismissed words still stand in the window, the new panel comes with the next line.
    void OnChangePane(int index);
    void OnChangePaneColor(float r, float g, float b, float a, float duration, Callback cb);

    // --- The player's buttons
    void SetAutoMode(bool flg);
    void OnToggleAutoMode();
    void OnToggleMessageWindow();
    void OnNextAction();

private:
    void InitViewObject();
    void StandLikePeople(Entity::BaseEntity& entity);
    template <class T>
    T* Put(const std::string& name, const std::string& alias, const Entity::BaseEntity& beside,
           engine::Vec2 at);
    void GiveVoice(Entity::BaseEntity* entity);
    void LookAtSpeaker(const Entity::ActorEntity& speaker, const Entity::ActorEntity* last);

    engine::Ref<Entity::BGEntity> currentBG;
    Callback lineEnded;                // of the latest line
    bool windowComesWithLine = false;  // the next one
    std::optional<int> panelOfNextLine;
    OwedCallbacks owed;
};

}  // namespace pemmit::Scenario::Common

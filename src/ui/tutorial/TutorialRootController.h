#pragma once

#include "app/Singleton.h"
#include "data/api/Title.h"
#include "engine/scene/Streams.h"

namespace N7::Tutorial {

struct TutorialSendData;

// The steps of the tutorial, by the numbers in which the server keeps the progress. Compare them as numbers:
// a progress may lie between two of them.
enum class TutorialState : int32_t {
    None = 0,
    RegulationAgree = 100,
    InputName = 200,
    ADV = 300,
    Battle = 400,
    Battle1_1 = 410,
    Battle1_2 = 420,
    Battle1_Result = 421,
    Battle1_Terminator = 422,
    Home = 500,
    Card = 501,
    Enhancement = 600,
    EnhancementResult = 610,
    Evolution = 700,
    EvolutionResult = 710,
    Gacha = 800,
    GachaResult = 810,
    Deck = 900,
    SupportSetting = 910,
    Story = 911,
    Stage = 1000
};

// How far a new player has come. A tutee is one who has not finished the tutorial; the server decides that.
class TutorialRootController : public pemmit::Utils::SingletonComponent<TutorialRootController> {
public:
    using Entity = Entities::TutorialProgressEntity;

    static bool Tutee() { return Instance()->tutee; }
    static TutorialState CurrentState() { return Instance()->currentState; }
    static TutorialState StartState() { return Instance()->startState; }  // at the last login
    // The server has let the player off in the middle of the road. What leads him goes, unheard.
    static const engine::Subject<>& OnReleased() { return Instance()->onReleased; }
    // A step's report is on its way. A new session would have it refused, so the login waits for it.
    static bool IsReporting() { return !Instance()->report.expired(); }

    void ProcessGetState(Entity::Success onComplete, Entity::Failed errorCallback,
                         Entity::Timeout timeoutCallback);
    // Counts at once, before the server knows. Does nothing, and calls nobody, for a player who is no tutee.
    // Of several answers, only the one to the latest report decides who is a tutee.
    void ProcessUpdateState(TutorialState state, Entity::Success onComplete = {},
                            Entity::Failed errorCallback = {}, Entity::Timeout timeoutCallback = {});

    // Takes the back key and the buttons of header and footer from the player, or gives them back.
    static void Setup(bool isTutee);

    // To the screen of the present step, or of the opening story for one who has not come so far.
    void MoveTo();
    // The screen that is reached records its own step. Steps after the story's have no screen.
    void MoveTo(TutorialState state);
    static std::optional<TutorialSendData> GetScenePath(TutorialState state);
    void AddCueSheet();
    void Destory();  // for the rest of the run

    // The battle registers how its sounds are let through again.
    static inline std::function<void()> openBattleSound;

private:
    void Take(bool isTutee);

    engine::Subject<> onReleased;
    std::weak_ptr<const bool> report;  // the latest one, as long as it is on its way
    TutorialState startState = TutorialState::None;
    TutorialState currentState = TutorialState::None;
    bool tutee = false;
    bool isAdded = false;
};

}  // namespace N7::Tutorial

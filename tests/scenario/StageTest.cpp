/*
 * Plays the stage directly: tests call a pane's handlers, entities and camera effects, let frames
 * pass and compare positions, opacities, model parameters and callbacks. Say makes a callback that
 * appends its word to the log, and Taken hands the log out and empties it, so a check sees the
 * words since the last one, in order. Entities are held by Ref, which turns false when its target
 * is deleted. Tests that resize the screen put the old size back, as the size outlives them.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "scenario/stage/EffectParts.h"
#include "scenario/stage/TweenUtil.h"
#include "tests/Errors.h"
#include "tests/scenario/Stage.h"

using namespace pemmit::Scenario;
using namespace pemmit::Scenario::Entity;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

struct StoryStage : testing::Test, BareStage {
    Callback Say(std::string word) {
        return [this, word] { log += word; };
    }
    std::string Taken() { return std::exchange(log, ""); }
    Ref<BaseEntity> Sprite(const std::string& alias) {
        pane->OnSpriteHandle("ui/glow", alias, 0, 0, 0, 1, 0, 1, nullptr);
        return pane->FindEntity(alias);
    }
    Ref<Layered2DActorEntity> Actor(const std::string& alias, const std::string& model = "chara01") {
        pane->OnActorHandle(model, alias, 0, 0, 0, 1, "");
        return pane->container.FindEntity<Layered2DActorEntity>(alias);
    }
    static float Value(const Ref<Layered2DActorEntity>& actor, std::string_view parameter) {
        return actor->figure->model.Get(parameter);
    }
    Vec2 Background() const { return pane->bgCanvas->node->Position().XY(); }

    std::string log;
};

}  // namespace

TEST_F(StoryStage, ANameHasOneEntityWhateverItsKind) {
    const Ref<BaseEntity> first = Sprite("a");
    EXPECT_EQ(Sprite("a"), first);
    ExpectErrors("Existing Entity: a / SpriteEntity");
    // A caption may not take the name of a sprite, but its callback still runs, so whoever waits
    // for it goes on.
    pane->OnCaptionHandle("a", "ことば", 0, 1, 0, 0, Say("refused"));
    EXPECT_EQ(Taken(), "refused");
    EXPECT_EQ(pane->container.FindEntity<BGEntity>("a"), nullptr);

    first->SetPosition(Vec3(30, 40));
    first->SetScale(2);
    first->SetShow(false, 0, nullptr);
    const Ref<BaseEntity> copy = pane->CloneEntity(first.get(), "b", "ui/coin");
    EXPECT_EQ(copy->GetPosition(), Vec3(30, 40));
    EXPECT_EQ(copy->GetScale(), 2);
    EXPECT_FALSE(copy->IsShow());

    pane->RenameEntity("a", "b");
    EXPECT_EQ(pane->FindEntity("b"), copy.get());
    pane->RenameEntity("a", "c");
    EXPECT_EQ(pane->FindEntity("c"), first.get());
    pane->DeleteEntity(first.get());
    EXPECT_FALSE(first || pane->container.ContainsEntity("a") || pane->container.ContainsEntity("c"));
}

TEST_F(StoryStage, PanesStackByLayerAndTakeTheirEntitiesAlong) {
    const Ref<ScenarioPane> second = ScenarioPane::CreatePane("second", &audio);
    const auto depths = [&] {
        return std::vector{second->bgCamera->depth, second->bgEffectCamera->depth, second->actorCamera->depth,
                           second->frontCamera->depth};
    };
    EXPECT_EQ(depths(), (std::vector<float>{320, 321, 322, 324}));
    // The cameras keep their offsets 0, 1, 2 and 4 while the base drops from 320 to 83.
    second->SetupOrder(1);
    EXPECT_EQ(depths(), (std::vector<float>{83, 84, 85, 87}));

    second->OnSpriteHandle("ui/glow", "a", 0, 0, 0, 1, 0, 1, nullptr);
    const Ref<BaseEntity> theirs = second->FindEntity("a"), ours = Sprite("a");
    // A pane leaves an entity of another pane alone, and deleting the pane takes only its own
    // along.
    second->DeleteEntity(ours.get());
    EXPECT_TRUE(theirs && ours);
    second->Delete();
    EXPECT_FALSE(theirs);
    EXPECT_TRUE(ours && ScenarioPane::PaneOriginal()->spOriginal);
}

TEST_F(StoryStage, EveryOperationCallsBackOnceWhateverBecomesOfIt) {
    ExpectErrors("not actor: nobody");
    ExpectErrors("bundle not found");
    ExpectErrors("Not found Layered2D model");
    ExpectErrors("NotFound Prefab. [Scenario/None]");
    ExpectErrors("CrossFade after object missmatch");
    auto& effects = pane->EffectCtr();
    // None of these can do its work, for want of an entity, a model, a template or a shake, yet
    // each calls back at once and in order, before a single frame has passed.
    pane->OnActorMoveHandle("nobody", 0, 1, Say("a"));
    pane->OnActorShowHandle("nobody", true, 1, Say("b"));
    pane->OnCaptionHideHandle("nobody", 1, Say("c"));
    pane->OnBGMoveHandle(0, 0, 1, 1, Say("d"));
    Actor("ghost", "chara99")->SetShow(true, 1, Say("e"));
    pane->OnAnimationTemplateHandle("Scenario/None", "none", 0, 0, 1, Say("f"));
    pane->FindEntity("none")->DoFade(1, 0, 1, Say("g"));
    Sprite("a")->DoCrossFade(nullptr, 1, Say("h"));
    effects.ShakeCameraEnd(1, Say("i"));
    EXPECT_EQ(Taken(), "abcdefghi");

    Sprite("a")->SetRotateAnimation(90, 1, "", true, -1, Say("stopped "));
    Sprite("a")->StopRotateAnimation();
    Sprite("a")->SetRotate(90, 9, "", Say("deleted "));
    pane->DeleteEntity(pane->FindEntity("a"));
    effects.FadeIn(9, Say("overtaken "));
    effects.FadeOut(0, nullptr);
    // The second start replaces the first, whose callback runs now. Word 2 stays pending until the
    // pane is deleted below, where it comes between 1 and 3.
    effects.ShakeCameraStart(9, 20, Say("replaced "));
    effects.ShakeCameraStart(9, 20, Say("2"));
    EXPECT_EQ(Taken(), "stopped deleted overtaken replaced ");

    Sprite("b")->SetColor(0, 0, 0, 1, 9, "", Say("1"));
    pane->OnChangePaneColor(0, 0, 0, 1, 9, Say("3"));
    Pass(0.1);
    pane->Delete();
    Pass(10);
    EXPECT_EQ(Taken(), "123");
}

TEST_F(StoryStage, MovesAddUpAndLoopsComeHome) {
    const Ref<BaseEntity> sprite = Sprite("a");
    // At half time inquad has covered a quarter of the way, so x is 25. The two turns overlap and
    // add up: 90 and 630 make 720.
    sprite->MovePosition({100, 0}, 1, 1, "inquad", Say("there"));
    sprite->SetRotate(90, 1, "", nullptr);
    sprite->SetRotate(630, 1, "", nullptr);
    Pass(0.5);
    EXPECT_NEAR(sprite->GetPosition().x, 25, 0.01);
    Pass(0.5);
    EXPECT_EQ(Taken(), "there");
    EXPECT_NEAR(sprite->node->Rotation().z, 720, 0.01);

    // One way takes a second and the way back another, and two repeats make three rounds or 6
    // seconds. At 5 seconds the third round stands at its peak of 2. The move has just ended at
    // 150 by then, and goes home to 100 afterwards.
    sprite->SetScaleAnimation(2, 2, 1, "linear", true, 2, Say("thrice"));
    sprite->MovePositionAnimation({50, 0}, 5, "linear", false, 0, Say("once "));
    Pass(5);
    EXPECT_NEAR(sprite->GetScale(), 2, 0.01);
    EXPECT_EQ(sprite->GetPosition().x, 150);
    EXPECT_EQ(Taken(), "once ");
    Pass(5);
    EXPECT_EQ(Taken(), "thrice");
    EXPECT_EQ(sprite->GetPosition().x, 100);

    // Without a rotation the shift runs along the axes. The picture is 256 wide, 128 at half
    // scale, so moving the pivot from centre to corner shifts it by 64 each way.
    sprite->node->SetRotation({});
    sprite->SetScale(0.5f);
    sprite->SetPivot(0, 0);
    EXPECT_EQ(sprite->GetPosition().XY(), Vec2(100 - 64, -64));
    EXPECT_EQ(Common::TweenUtil::GetEase("OutQuad"), engine::Ease::Linear);
}

TEST_F(StoryStage, PicturesAndCaptionsFitAndFade) {
    pane->OnSpriteHandle("ui/glow", "a", 0, 0, 0, 1, 0.5f, 0.8f, Say("shown"));
    EXPECT_EQ(pane->FindEntity("a")->GetAlpha(), 0);
    Pass(0.5);
    EXPECT_EQ(Taken(), "shown");
    EXPECT_FLOAT_EQ(pane->FindEntity("a")->GetAlpha(), 0.8f);

    pane->OnBGHandle("bg/home", "bg", 0, 0, 0, 2);
    const Ref<BaseEntity> old = pane->FindEntity("bg");
    // Scale 1 fits the picture to a height of 1080, so 2 gives 2160 whatever the picture measures;
    // the copy works out its own factor for a height of 256.
    EXPECT_FLOAT_EQ(old->node->Scale().y * old->node->Size().y, 2160);
    const Ref<BaseEntity> next = pane->CloneEntity(old.get(), "next", "ui/glow");
    EXPECT_FLOAT_EQ(next->node->Scale().y * 256, 2160);
    old->DoCrossFade(next.get(), 1, nullptr);
    Pass(0.2);
    EXPECT_NEAR(old->GetAlpha(), 0.8, 0.01);
    EXPECT_NEAR(next->GetAlpha(), 0.2, 0.01);

    CaptionEntity::Defaults().defaultFontSize = 40;
    pane->OnCaptionHandle("c", "灯の街道", 0, 0, 0, 0, nullptr);
    const Ref<CaptionEntity> caption = pane->container.FindEntity<CaptionEntity>("c");
    EXPECT_NEAR(caption->node->Size().x, 4 * 40 * 1.3, 4);
    pane->OnCaptionHideHandle("c", 0.1f, [&] { log += caption ? "still there" : "gone"; });
    Pass(0.2);
    EXPECT_EQ(Taken(), "still there");
    EXPECT_FALSE(caption);

    pane->OnCaptionHandle("c", "灯", 0, 0, 0, 0, nullptr);
    const Ref<BaseEntity> copy = pane->CloneEntity(pane->FindEntity("c"), "copy", "c");
    EXPECT_EQ(dynamic_cast<CaptionEntity&>(*copy).text->text, "灯");
    // A new caption takes the name 0.1 seconds into a fade of 0.5. The end of the old fade must
    // not remove or dim it.
    pane->OnCaptionHideHandle("c", 0.5f, nullptr);
    Pass(0.1);
    pane->OnCaptionHandle("c", "もういちど", 0, 0, 0, 0, nullptr);
    Pass(1);
    ASSERT_TRUE(pane->FindEntity("c"));
    EXPECT_EQ(pane->FindEntity("c")->GetAlpha(), 1);
}

TEST_F(StoryStage, PicturesAndWipesCoverEveryScreen) {
    const Vec2 usual = engine::Screen::Size();
    pane->OnBGHandle("bg/home", "background", 0, 0, 0, 1);
    pane->OnStillHandle("bg/home", "still", 0, 0, 0, 1);
    for (const std::string effect : {"Wipe/Blossom", "Wipe/Slide", "Effect/Rain"})
        pane->OnAnimationTemplateHandle("Scenario/" + effect, effect, 0, 0, 1, nullptr);
    pane->OnTransAnimationHandle("Scenario/Transformation", "transformation", 1, nullptr);
    Pass(0.75);
    // For each size two opposite corners and two edge centres must lie inside some part that
    // draws; a part without a graphic does not count.
    for (const Vec2 size : {Vec2(2520, 1080), Vec2(1600, 1080), Vec2(960, 1080), Vec2(1080, 2520)}) {
        engine::Screen::Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        Pass(0.02);
        for (const char* name :
             {"background", "still", "Wipe/Blossom", "Wipe/Slide", "Effect/Rain", "transformation"})
            for (const Vec2 point : {Vec2(1, 1), size - Vec2(1, 1), Vec2(size.x / 2, 1), Vec2(1, size.y / 2)})
                EXPECT_TRUE(engine::Visit(*pane->FindEntity(name)->node, false,
                                          [&](engine::Node& part) {
                                              return part.Get<engine::Graphic>() &&
                                                     part.LocalRect().Contains(ScreenToLocal(part, point));
                                          }))
                    << name << " at " << point.x << ", " << point.y << " of " << size.x << " x " << size.y;
    }
    engine::Screen::Resize(static_cast<int>(usual.x), static_cast<int>(usual.y));
}

TEST_F(StoryStage, TemplatesPlayOnceForEachShowAndTransformationsKnowTheirWaykeeper) {
    for (int i = 0; i < 2; ++i)
        pane->OnAnimationTemplateHandle("Scenario/Wipe/Blossom", "wipe", 0, 0, 1, nullptr);
    const Ref<engine::Node> copies = pane->container.FindEntity<AnimationTemplateEntity>("wipe")->anim;
    // One name keeps one entity, and each call adds its own copy below it, which disappears when
    // it has played.
    EXPECT_EQ(copies->Children().size(), 2u);

    for (const int id : {7, 18}) {
        const std::string alias = std::to_string(id);
        pane->OnTransAnimationHandle("Scenario/Transformation", alias, id, nullptr);
        const auto* effect =
            pane->FindEntity(alias)->node->GetInChildren<Effect::CharacterTransformController>();
        EXPECT_TRUE(effect->characterImage->sprite);
        EXPECT_EQ(effect->colorChangeBg->color == engine::Color(), id == 18);
    }
    Pass(3.2);
    EXPECT_TRUE(copies->Children().empty());
}

TEST_F(StoryStage, TheCameraMovesBothLayersAndComesToRestAfterShakes) {
    auto& effects = pane->EffectCtr();
    const Ref<Layered2DActorEntity> actor = Actor("a");
    // At scale 2 an actor at 200 moves the background to -400. For 600 that would be -1200, but
    // the camera is held at -960. The height -201 comes from 100 times 2 and the offset 1.
    for (const auto& [x, expected] : {std::pair(200.0f, -400.0f), std::pair(600.0f, -960.0f)}) {
        actor->SetPosition(Vec3(x, 100));
        effects.FocusActor(actor.get(), 0.1f, 2, 1, nullptr);
        Pass(0.1);
        EXPECT_NEAR((Background() - Vec2(expected, -201)).Length(), 0, 0.01);
        EXPECT_NEAR((pane->actorView->node->Position().XY() * 100 - Background()).Length(), 0, 0.01);
        EXPECT_EQ(pane->actorView->node->Scale().x, 2);
    }
    effects.LookAtCamera(100, 50, 1, 0, nullptr);
    Pass(0.02);
    effects.ShakeCamera(0.5f, 20, 10, Say("shaken"));
    Pass(0.06);
    // Rest is at -100 here, so this asks for a swing of more than 10; after the shake the position
    // must be met exactly.
    EXPECT_GT(Background().x, -90);
    Pass(0.5);
    EXPECT_EQ(Taken(), "shaken");
    EXPECT_EQ(Background(), Vec2(-100, -50));

    // A growth time of 0 gives full strength at once, so a swing of more than 18 is reached within
    // two frames.
    effects.ShakeCameraStart(0, 20, Say("full "));
    Pass(0.04);
    EXPECT_GT(Background().x, -82);
    effects.ShakeCameraEnd(1, Say("calm"));
    Pass(1.02);
    const Vec2 rest = Background();
    Pass(0.06);
    EXPECT_EQ(Background(), rest);
    EXPECT_NEAR(rest.x, -100, 1);
    EXPECT_EQ(Taken(), "full calm");
}

TEST_F(StoryStage, NobodySlidesOverTheGroundOfAnUprightScreen) {
    const Vec2 usual = engine::Screen::Size();
    engine::Screen::Resize(900, 1400);
    const Ref<Layered2DActorEntity> actor = Actor("a");
    actor->SetPosition(Vec3(320, 0));
    Pass(0.02);
    const auto feet = [&] { return engine::LocalToScreen(*actor->node, {}); };
    // The spot of the background under the actor's feet at the start. The helper below plays three
    // frames and tells how many pixels the two have drifted apart.
    const Vec2 ground = engine::ScreenToLocal(*pane->bgCanvas->node, feet());
    const auto slid = [&] {
        Pass(0.06);
        return (engine::LocalToScreen(*pane->bgCanvas->node, ground) - feet()).Length();
    };
    auto& effects = pane->EffectCtr();
    // The move takes 0.1 seconds, so the first check falls in its middle and the second after its
    // end. The actor then stands at 450, half of the width 900.
    effects.FocusActor(actor.get(), 0.1f, 1.4f, 160, nullptr);
    EXPECT_LT(slid(), 0.5f);
    EXPECT_LT(slid(), 0.5f);
    EXPECT_NEAR(feet().x, 450, 0.5f);
    effects.LookAtCamera(60, 170, 1.5f, 0.1f, nullptr);
    EXPECT_LT(slid(), 0.5f);
    effects.ShakeCamera(0.5f, 20, 10, nullptr);
    EXPECT_LT(slid(), 0.5f);
    engine::Screen::Resize(static_cast<int>(usual.x), static_cast<int>(usual.y));
}

TEST_F(StoryStage, OnUprightScreensStraysStandOnTheGroundAndWhatIsHeldStays) {
    const Vec2 usual = engine::Screen::Size();
    const auto resize = [&](int width, int height) {
        engine::Screen::Resize(width, height);
        Pass(0.04);
    };
    resize(1080, 1920);
    const Ref<BaseEntity> held = Sprite("ticket"), stray = Sprite("stray");
    pane->OnAnimationTemplateHandle("Scenario/Effect/Sparkle", "stray_light", 0, 0, 1, nullptr);
    // Plays a frame first so that the layout has settled, then compares with the ticket, which
    // keeps its place. Upright the strays stand 540 pixels from it, on a wide screen 0.
    const auto depth = [&](const Ref<BaseEntity>& entity) {
        Pass(0.02);
        return engine::LocalToScreen(*held->node, {}).y - engine::LocalToScreen(*entity->node, {}).y;
    };
    EXPECT_NEAR(depth(stray), 540, 0.5f);
    EXPECT_NEAR(depth(pane->FindEntity("stray_light")), 540, 0.5f);
    resize(1600, 1080);
    EXPECT_NEAR(depth(stray), 0, 0.5f);
    resize(static_cast<int>(usual.x), static_cast<int>(usual.y));
}

TEST_F(StoryStage, ALastingShakeGrowsBeforeItCallsBackAndOneEndStopsTwoStarts) {
    auto& effects = pane->EffectCtr();
    const auto widest = [&](int frames) {
        float x = 0;
        for (; frames > 0; --frames, Pass(0.02))
            x = std::max(x, std::abs(Background().x));
        return x;
    };
    effects.ShakeCameraStart(2, 20, Say("grown"));
    // Halfway through the 2 seconds the swing has reached about half of 20. At 1.9 seconds the
    // callback is still due.
    EXPECT_NEAR(widest(50), 9, 1);
    widest(45);
    EXPECT_EQ(Taken(), "");
    EXPECT_NEAR(widest(20), 19.5, 1);
    EXPECT_EQ(Taken(), "grown");

    // Takes the place of the grown shake, so the swing is 5 and not 25, and one end is enough to
    // still both.
    effects.ShakeCameraStart(0, 5, nullptr);
    Pass(0.02);
    EXPECT_NEAR(widest(20), 5, 0.5);
    effects.ShakeCameraEnd(0.5f, nullptr);
    Pass(0.6);
    EXPECT_LT(widest(20), 0.5);
}

TEST_F(StoryStage, ActorsLineUpFadeAndAHideThatIsOvertakenDoesNotHide) {
    pane->OnActorSetupHandle("chara01", "a", -1);
    pane->OnActorSetupHandle("chara02", "b", 2);
    const Ref<BaseEntity> actor = pane->FindEntity("b");
    EXPECT_EQ(actor->GetOrder(), 2);
    // Order 2 stands 640 canvas units to the side, which the scale of 0.01 turns into 6.4. A
    // higher order also gets a smaller z.
    EXPECT_NEAR(actor->node->Position().x, 6.4, 1e-4);
    EXPECT_LT(actor->node->WorldPosition().z, pane->FindEntity("a")->node->WorldPosition().z);
    EXPECT_FALSE(actor->IsShow());

    pane->ActorAutoDelete = true;
    pane->OnActorShowHandle("b", true, 0.2f, Say("in "));
    Pass(0.2);
    // This hide is overtaken after 0.2 seconds. Its callback still comes at its own end, after
    // that of the show, but it neither hides nor deletes the actor.
    pane->OnActorShowHandle("b", false, 1, Say("out "));
    Pass(0.2);
    pane->OnActorShowHandle("b", true, 0.2f, Say("back "));
    Pass(1);
    EXPECT_EQ(Taken(), "in back out ");
    EXPECT_TRUE(actor->IsShow());
    EXPECT_EQ(actor->GetAlpha(), 1);

    // Not overtaken, so the actor is deleted, though only after the callback has run.
    pane->OnActorShowHandle("b", false, 0.2f, [&] { log += actor ? "before" : "after"; });
    Pass(0.2);
    EXPECT_EQ(Taken(), "before");
    EXPECT_FALSE(actor);
}

TEST_F(StoryStage, ActorsBreatheBlinkAndIdleBetweenMotions) {
    const Ref<Layered2DActorEntity> actor = Actor("a");
    float deepest = 0, narrowest = 1;
    for (int frame = 0; frame < 500; ++frame) {
        Pass(0.02);
        deepest = std::max(deepest, Value(actor, "PARAM_BREATH"));
        narrowest = std::min(narrowest, Value(actor, "PARAM_EYE_L_OPEN"));
    }
    EXPECT_GT(deepest, 0.9);
    EXPECT_EQ(narrowest, 0);

    actor->SetAnimation("mtn_wave", false);
    actor->SetFace("face_sad");
    actor->SetEye("閉じ");
    // The second number, not the first, ends up in the horizontal eye parameter.
    actor->SetEyeAngle(0.3f, -0.5f, 0, nullptr);
    Pass(1);
    EXPECT_EQ(Value(actor, "arms:wave") + Value(actor, "eyes:sad"), 2);
    EXPECT_EQ(Value(actor, "PARAM_EYE_R_OPEN"), 0);
    EXPECT_EQ(Value(actor, "PARAM_EYE_BALL_X"), -0.5f);
    // The motion is played once and is over by now, while the face stays.
    Pass(2);
    EXPECT_EQ(Value(actor, "arms:wave"), 0);
    EXPECT_EQ(Value(actor, "eyes:sad"), 1);

    actor->SetAnimation("mtn_walk", true);
    actor->SetAngle(10, 0, 0, Say("turned"));
    EXPECT_EQ(Taken(), "turned");
    Pass(5);
    EXPECT_EQ(Value(actor, "PARAM_ANGLE_X"), 10);
    ExpectErrors("Not Found Motion: mtn_fly");
    actor->SetAnimation("mtn_fly", false);
}

TEST_F(StoryStage, ThoseWhoTalkLookAtEachOtherUnlessTheScriptTurnsThem) {
    const Ref<Layered2DActorEntity> left = Actor("a"), middle = Actor("b"), right = Actor("c");
    const std::array cast{left, middle, right};
    for (int place = 0; place < 3; ++place)
        cast[place]->SetPosition(Vec3(static_cast<float>(place) * 320 - 320, 0, 0));
    // Lets the speaker say a line, gives the eyes a second to move and writes one sign per actor
    // from left to right: an arrow for a look to that side, a dot for neither.
    const auto looks = [&](const Ref<Layered2DActorEntity>& speaker) {
        pane->OnMessageHandle(speaker.get(), "", "ねえ", nullptr, nullptr);
        Pass(1);
        std::string all;
        for (const auto& actor : cast) {
            const float side = Value(actor, "PARAM_EYE_BALL_X");
            all += side > 0.5f ? '>' : side < -0.5f ? '<' : '.';
        }
        return all;
    };
    EXPECT_EQ(looks(left), "><<");
    EXPECT_EQ(looks(right), ">><");
    EXPECT_EQ(looks(middle), ">><") << "at who spoke before";
    left->SetAngle(-10, 0, 0, nullptr);
    EXPECT_EQ(looks(right), ".><") << "the script's angle counts";
    middle->SetShow(false, 0, nullptr);
    left->SetShow(false, 0, nullptr);
    EXPECT_EQ(looks(right)[2], '.') << "at the reader";
}

TEST_F(StoryStage, LipsFollowTheOwnVoiceOrLaterThatOfAnother) {
    const Ref<Layered2DActorEntity> speaker = Actor("a"), follower = Actor("b");
    const auto mouths = [&] {
        return Vec2(Value(speaker, "PARAM_MOUTH_OPEN_Y"), Value(follower, "PARAM_MOUTH_OPEN_Y"));
    };
    speaker->Voice->Setup("line", 1, 0, false);
    speaker->SetLipSyncRelation(follower.get(), 0.2f);
    // The second call does not undo the first: the follower still lags by 0.2 seconds.
    speaker->SetLipSyncRelation(follower.get(), 0);
    pane->OnMessageHandle(speaker.get(), "ミオリ", "やあ", nullptr, nullptr);
    Pass(0.1);
    EXPECT_EQ(mouths(), Vec2(0.5f, 0));
    Pass(0.2);
    EXPECT_EQ(mouths(), Vec2(0.5f, 0.5f));
    // The speaker's mouth closes with the voice, while the follower still shows what sounded 0.2
    // seconds earlier.
    pane->StopAllVoice();
    Pass(0.1);
    EXPECT_EQ(mouths(), Vec2(0, 0.5f));
    EXPECT_TRUE(audio.playing.empty());

    // No new voice was set up, so the line that has ended does not start again. With the next
    // voice the follower no longer takes part.
    pane->OnMessageHandle(speaker.get(), "ミオリ", "また", nullptr, nullptr);
    EXPECT_EQ(audio.started, 1);
    speaker->Voice->Setup("next", 1, 0, false);
    speaker->Voice->Play();
    Pass(0.4);
    EXPECT_EQ(mouths(), Vec2(0.5f, 0));
}

TEST_F(StoryStage, TheLateEndOfALineAndTheBacklogLeaveTheNextLineAlone) {
    const auto voice = std::make_shared<Common::VoiceData>(&audio);
    voice->Setup("first", 1, 0.5f, false);
    voice->Play();
    // Begins a fade of 0.5 seconds whose end the test holds back, so the voice is not finished
    // yet.
    voice->Stop();
    EXPECT_FALSE(voice->Finished());
    // The clone keeps the log bound to the first line when the same object is set up for the
    // second.
    pane->AddMessageLog({"ミオリ", "@b{Hello} @c(red){there}", voice->Clone()});
    voice->Setup("second", 1, 0, false);
    voice->Play();
    // Reports the end of the first line only now; the second must go on playing.
    audio.faded();
    EXPECT_TRUE(voice->Playing());

    EXPECT_EQ(pane->messageLog[0].Message, "Hello there");
    pane->messageLog[0].Voices()[0]->LoadAndPlay();
    EXPECT_TRUE(audio.playing.contains("first"));
    EXPECT_TRUE(voice->Finished());
    EXPECT_EQ(voice->Name(), "second");
}

TEST_F(StoryStage, EveryFigureIsAnActorWhoseEveryFaceHasEyesAndMouth) {
    const auto figures = engine::Content::List("actors", "model.rig");
    // Guards against an empty list, with which the loop would check nothing.
    ASSERT_GT(figures.size(), 30u);
    for (const std::filesystem::path rig : figures) {
        const Ref<Layered2DActorEntity> actor = Actor("a", rig.parent_path().filename());
        Pass(0.04);
        EXPECT_GT(actor->figure->model.Pieces().size(), 12u) << rig;
        EXPECT_TRUE(actor->figure->textures.at(0)) << rig;
        pane->DeleteEntity(actor.get());
    }

    // A shape that names a drawing which the figures lack would leave a hole in the face.
    const auto data = Common::Layered2DModelData::Load("chara01");
    const auto rig = engine::FromJson<engine::LayeredRig>(data->mocData);
    for (const auto& group : engine::FromJson<engine::LayeredPose>(*data->poseData).groups)
        for (const std::string& shape : group.parameters)
            for (const float open : {0.0f, 0.1f, 0.4f, 0.7f, 1.0f})
                EXPECT_TRUE(std::ranges::any_of(
                    rig.parts,
                    [&](const auto& part) {
                        // A range includes its start but not its end, so one that ends at 0.4 does
                        // not cover 0.4 and another must begin there. A part without a range
                        // counts at any opening.
                        return part.opacity == shape && (part.shown.empty() || (open >= part.shown[0].from &&
                                                                                open < part.shown[0].to));
                    }))
                    << shape << " at " << open;
}

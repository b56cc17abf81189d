/*
 * Gives a scene's widgets sample values at the start and lets each action move some of them on.
 * The actions are independent and can run in any order after OnStart, which also subscribes to the
 * tap that ends CatchTaps.
 */
#include "debug/WidgetSheet.h"

#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "ui/figures/Cutscene.h"
#include "ui/overlays/FullScreenTap.h"
#include "ui/overlays/LoadingManager.h"
#include "ui/widgets/BaseImageChanger.h"

using N7::UI::FullScreenTap;

COMPONENT(WidgetSheet)

void WidgetSheet::OnStart() {
    for (const auto& bar : bars)
        bar->SetValue(0.3f);
    stamina->Show(58, 75);
    engine::Find<N7::Utils::BaseImageChanger>()->SetData(pictures);
    FullScreenTap::OnTapObservable().Subscribe(this, [] { FullScreenTap::OFF(); });
}

void WidgetSheet::Grow() {
    // Adds to the present value: the first press after OnStart asks for 0.3 + 2.4 = 2.7.
    for (const auto& bar : bars)
        bar->Progress(bar->Value() + 2.4f, 1.5f, true, true);
    stamina->Show(95, 75);
}

void WidgetSheet::Load() {
    LoadingManager::Instance()->Show();
    engine::AfterReal(3, this, [] { LoadingManager::Instance()->Hide(); });
}

void WidgetSheet::CatchTaps() {
    FullScreenTap::ON({0.1f, 0.15f, 0.3f, 0.6f}, true);
}

void WidgetSheet::Fade() {
    // The second fade starts from the callback of the first, so the two do not overlap.
    curtain->FadeIn(0.6f, [this] { curtain->FadeOut(0.6f, {}); });
}

void WidgetSheet::CutIn() {
    auto& effect = engine::Instantiate(engine::LoadTemplate("Effects/Prefabs/Battle_Screen_Cutscene_001"));
    auto* scene = effect.Get<SkillCutsceneController>();
    // Ids run from 1 to 31: a count of 0 gives 1, 30 gives 31, and 31 gives 1 again.
    scene->CharacterID = character++ % 31 + 1;
    scene->InstantiateCharaModel();
}

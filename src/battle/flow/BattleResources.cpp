#include "battle/flow/BattleResources.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceController.h"
#include "assets/ResourceUtil.h"
#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "battle/kernel/PlainViews.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Picture.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Layout.h"
#include "ui/figures/CharacterModel.h"

using namespace N7::Sound;
using engine::NextFrame;
using N7::Data::CardBaseInfo;

namespace Battle {
namespace {

constexpr int InOneFrame = 6;  // pictures that are decoded

N7::GameResourceManager& Catalogue() {
    return *N7::GameResourceManager::Instance();
}

void LoadEffects(std::string_view kind, int first, int last) {
    for (int number = first; number <= last; ++number)
        ResourceController::ResourcesLoad(Format("Effects/Prefabs/Battle_Common_{0}_{1:000}", kind, number));
}

void LoadCardImage(const CardBaseInfo& card) {
    try {
        Catalogue().GetCardCharacterImage(N7::Data::MasterDataStore::GetCardData(card.master_id)->image_id);
    } catch (const std::invalid_argument&) {
        engine::LogError("Card Data is null card_id:" + std::to_string(card.master_id));
    }
}

engine::Routine DecodeEffects() {
    int count = 0;
    for (const char* folder : {"battle/digits", "battle/words", "battle/fx", "battle/field", "battle/hud",
                               "battle/status", "battle/cutin"}) {
        for (const engine::Sprite& sprite : ResourceController::ResourcesLoadAll<engine::Sprite>(folder)) {
            sprite->picture->Preload();
            if (++count % InOneFrame == 0)
                co_await NextFrame{};
        }
    }
}

engine::Routine DecodeStrays(std::vector<BattleLoadList::Picture> strays) {
    for (const auto& [bundle, name] : strays) {
        if (const engine::Node* drawing = Catalogue().GetResource<engine::Node>(bundle, name))
            for (const auto* piece : drawing->GetAllInChildren<engine::SpriteRenderer>(true))
                piece->sprite->picture->Preload();
        co_await NextFrame{};
    }
}

void AddPicturesOf(const engine::Node* original, std::vector<engine::Sprite>& pictures) {
    if (!original)
        return;
    for (const auto* image : original->GetAllInChildren<engine::Image>(true))
        pictures.push_back(image->sprite);
    for (const auto* particles : original->GetAllInChildren<engine::Particles>(true))
        pictures.insert(pictures.end(), particles->sprites.begin(), particles->sprites.end());
    if (const auto* model = original->Get<CharacterModelMaterialController>())
        pictures.insert(pictures.end(), model->faces.begin(), model->faces.end());
}

std::vector<engine::Sprite> CutInPictures(const N7::Data::BattleDeck& deck) {
    std::vector<engine::Sprite> pictures;
    for (const char* layout : {"Effects/Prefabs/Battle_Screen_Common_001", "Battle/Hud/Hud",
                               "Battle/Hud/SAButton", "Battle/Hud/HpBar"})
        AddPicturesOf(engine::FindTemplate(layout), pictures);
    for (const auto& card : deck.cards) {
        const int character = static_cast<int>(card->base_info.character_type);
        const auto row = N7::Data::MasterDataStore::GetCardData(card->base_info.master_id);
        pictures.push_back(Catalogue().GetCardCharacterImage(row->image_id));
        AddPicturesOf(Catalogue().GetCharacterModel(character), pictures);
        AddPicturesOf(
            engine::FindTemplate(Format("Effects/Prefabs/Battle_Screen_Cutscene_{0:000}", character)),
            pictures);
    }
    std::erase(pictures, engine::Sprite());
    return pictures;
}

}  // namespace

void BattleResources::UnloadMenus() {
    Conductor::RemoveCueSheet("common_bgm");
    SoundUtil::RemoveSystemVoiceCueSheet();
    N7::Utils::ResourceUtil::UnloadAll();
    Catalogue().UnloadAllAssetBundles();
}

void BattleResources::AddCueSheets() {
    if (UsePlainViews())
        return;
    MenuItem::CreateSoundObject();
    Conductor::Initialize();
    for (const char* sheet : {"battle_bgm", "battle_se", "adv_bgm"})
        SoundUtil::AddCueSheet(sheet);
}

engine::Routine BattleResources::LoadBundles(std::vector<std::string> bundles) {
    for (const std::string& bundle : bundles) {
        if (!UsePlainViews() && Catalogue().LoadAssetBundle(bundle).empty())
            throw engine::DataError("unknown assetBundle. " + bundle);
        co_await NextFrame{};
    }
}

void BattleResources::VoiceSetting(const std::vector<std::string>& sheets) {
    if (UsePlainViews())
        return;
    for (const std::string& sheet : sheets)
        SoundUtil::AddCueSheet(sheet);
}

engine::Routine BattleResources::PreloadAssets(std::vector<BattleLoadList::Picture> sprites) {
    for (const auto& sprite : sprites) {
        if (!UsePlainViews())
            Catalogue().GetResource<engine::Sprite>(sprite.bundle, sprite.name);
        co_await NextFrame{};
    }
}

engine::Routine BattleResources::PreloadHeavyAssets(N7::Data::BattleDeck deck, BattleLoadList list) {
    if (UsePlainViews())
        co_return;
    LoadEffects("Common", 1, 4);
    co_await NextFrame{};
    LoadEffects("Common", 5, 11);
    co_await NextFrame{};
    LoadEffects("Hit", 1, 4);
    LoadEffects("Death", 2, 4);
    co_await NextFrame{};

    for (const auto& card : deck.cards) {
        LoadCardImage(card->base_info);
        if (card->assist && card->assist->base_info)
            LoadCardImage(*card->assist->base_info);
        co_await NextFrame{};
        Catalogue().GetCharacterModel(static_cast<int>(card->base_info.character_type));
        co_await NextFrame{};
    }
    for (const std::string& effect : list.effects) {
        if (Catalogue().LoadAssetBundle("battle/" + effect).empty())
            engine::LogError("battle/" + effect + " load failed");
        else if (Catalogue().GetBattleAttackCommonEffect(effect))
            co_await NextFrame{};
    }
    co_await DecodeEffects();
    co_await DecodeStrays(list.strays);
    const std::vector<engine::Sprite> cutIns = CutInPictures(deck);
    for (size_t done = 0; done < cutIns.size();) {
        cutIns[done]->picture->Preload();
        if (++done % InOneFrame == 0)
            co_await NextFrame{};
    }
    engine::LogDebug("finished PreloadHeavyAssets");
    co_await engine::Seconds(std::numeric_limits<float>::max());  // holds the pictures until the battle ends
}

}  // namespace Battle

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
#include "engine/draw/Picture.h"
#include "engine/draw/SpriteRenderer.h"

using namespace N7::Sound;
using engine::NextFrame;
using N7::Data::CardBaseInfo;

namespace Battle {
namespace {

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
    constexpr int InOneFrame = 6;
    int count = 0;
    for (const char* folder : {"battle/digits", "battle/words", "battle/fx", "battle/field"}) {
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
    engine::LogDebug("finished PreloadHeavyAssets");
}

}  // namespace Battle

/*
 * Writes short summaries of the battle test data to the log, one kind for each button. The two
 * tables are handed to their Tell functions through a callback, while the three replies are
 * fetched inside theirs. The number field edits the loader's ServerTestNumber directly, the same
 * value that BattleDummyController sets, so a change made here outlasts this screen's field.
 */
#include "debug/battle/TestDataSheet.h"

#include "app/text/Format.h"
#include "battle/testdata/ExternalDataLoader.h"

using Battle::BattleMain::ExternalDataLoader;
using engine::LogInfo;

COMPONENT(TestDataSheet)

namespace {

void TellWaves(const ExternalDataLoader::Timeline& timeline) {
    // Waves are counted from 1 in the log: index 0 is told as wave 1.
    for (size_t wave = 0; wave < timeline.size(); ++wave)
        LogInfo(Format("ウェーブ{0}: {1}体", wave + 1, timeline[wave].size()));
}

void TellEnemies(const ExternalDataLoader::Enemies& enemies) {
    for (const auto& [number, enemy] : enemies)
        LogInfo(Format("敵{0}: footing_point {1}", number, enemy.footing_point));
}

void TellSetUp() {
    const auto quest = ExternalDataLoader::GetDummyBattlePrepareEntity();
    // Counts the entries of the enemy table, not the enemies that appear in the waves.
    LogInfo(Format("ステージ{0}: 味方{1}組、敵{2}種", quest.stage.master_id, quest.deck.cards.size(),
                   quest.enemies.size()));
}

void TellSnapshot() {
    const auto snapshot = ExternalDataLoader::GetDummyContinueEntity();
    // The snapshot may be null, which is told as having no interrupted battle.
    LogInfo(snapshot ? Format("中断データ: ステージ{0}", snapshot->master_id) : "中断データはありません");
}

void TellResult() {
    const auto result = ExternalDataLoader::GetDummyBattleResultEntity();
    LogInfo(Format("結果: ステージ{0}、星{1}つ", result.stage.master_id, result.stage.StarCount()));
}

}  // namespace

void TestDataSheet::OnStart() {
    // Filled before the subscription, so setting the text does not write it back.
    number->SetText(ExternalDataLoader::ServerTestNumber());
    number->Changed().Subscribe(
        this, [](const std::string& text) { ExternalDataLoader::ServerTestNumber() = text; });
    Offer("ウェーブの表", [] { ExternalDataLoader::GetWaveTimeline(TellWaves); });
    Offer("敵の表", [] { ExternalDataLoader::GetEnemyCharInfos(TellEnemies); });
    Offer("開始の応答", TellSetUp);
    Offer("中断の記録", TellSnapshot);
    Offer("結果の応答", TellResult);
}

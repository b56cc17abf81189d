/*
 * Opens the master data store when the component starts and, a second later, times a thousand
 * lookups of one card in it, followed by a timer around nothing for comparison.
 */
#include "debug/samples/StorageSamples.h"

#include "app/device/SystemUtil.h"
#include "data/master/MasterDataStore.h"
#include "engine/scene/World.h"

using N7::Data::MasterDataStore;
using N7::Utils::ExecutionTimer;

COMPONENT(SqliteExample)
COMPONENT(test)
COMPONENT(SerializableDictionaryTest)

void SqliteExample::OnStart() {
    MasterDataStore::Init(false);
}

void test::OnStart() {
    SqliteExample::OnStart();
    engine::After(1, this, [this] {
        LookUp();
        const ExecutionTimer ofNothing("bbb");
    });
}

void test::LookUp() const {
    const ExecutionTimer timer("aaa");
    for (int i = 0; i < 1000; ++i)
        MasterDataStore::GetCardData(cardId);
}

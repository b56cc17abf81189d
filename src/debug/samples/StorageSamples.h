#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

class SqliteExample : public engine::Component {
public:
    MEMBERS(SqliteExample, Component)
    void OnStart() override;
};

// A thousand looks into a master table a second after the start, to watch with a profiler.
class test : public SqliteExample {
public:
    int64_t cardId = 200720;
    MEMBERS(test, SqliteExample, cardId)
    void OnStart() override;

private:
    void LookUp() const;
};

// Maps that a layout fills.
class SerializableDictionaryTest : public engine::Component {
public:
    using KeycodeIntDictionary = engine::OrderedMap<int32_t, int32_t>;
    using StringIntDictionary = engine::OrderedMap<std::string, int32_t>;

    KeycodeIntDictionary testDic;
    StringIntDictionary testDic2;
    MEMBERS(SerializableDictionaryTest, Component, testDic, testDic2)
};

#pragma once

#include <string>

#include "data/api/BaseEntity.h"
#include "data/api/Home.h"
#include "data/api/Quests.h"
#include "engine/base/Json.h"

namespace N7::Entities {

// A reply with the name of its class, for a developer to look at. Not for the log: some hold keys and
// passwords.
template <class T>
std::string ToString(const BaseEntity<T>& reply) {
    return "[" + std::string(engine::FullNameOf<T>()) + "] => " +
           engine::ToJson(static_cast<const T&>(reply)) + " ";
}

// The flags and times in one line, without the album's lists.
std::string ToString(const BadgeEntity& reply);

// A battle's requests tell their stage; that to go on with a battle tells its transaction.
std::string ToString(const QuestTransactionCreateEntity::Request& request);
std::string ToString(const EventTransactionCreateEntity::Request& request);
std::string ToString(const QuestTransactionRequest& request);
std::string ToString(const QuestResult::Request& request);
std::string ToString(const BattleContinueRequest& request);
std::string ToString(const ExchangeBooth::GetEventBonusEffectsEntity::Request& request);

}  // namespace N7::Entities

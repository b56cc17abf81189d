/*
 * Copies one field out of a statement, so the text outlives the statement; the index must not be
 * negative.
 */
#include "scenario/words/WordText.h"

#include "scenario/script/ScriptText.h"
#include "scenario/script/SequenceSource.h"

namespace pemmit::Scenario {

std::string WrittenField(const Tolvar::Statement& statement, int index) {
    return index < statement.Length() ? std::string(Tolvar::Trim(statement.args[index].arg)) : "";
}

}  // namespace pemmit::Scenario

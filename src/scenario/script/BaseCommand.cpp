/*
 * Gives commands the interpreter's statements; Bind must come first, as _intep starts null.
 */
#include "scenario/script/BaseCommand.h"

#include "scenario/script/IInterpreterAccessor.h"

namespace Tolvar::Command {

const SequenceSource& BaseCommand::src() const {
    return _intep->source();
}

}  // namespace Tolvar::Command

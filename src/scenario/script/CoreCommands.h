#pragma once

#include <memory>

namespace Tolvar {

class IInterpreterAccessor;
class Interpreter;

// The words that every interpreter knows.
void AddCoreCommands(Interpreter& interpreter, const std::shared_ptr<IInterpreterAccessor>& accessor);

}  // namespace Tolvar

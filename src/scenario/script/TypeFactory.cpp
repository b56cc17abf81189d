/*
 * Keeps the makers of script types by name and looks up the fields of host objects by their type
 * descriptions.
 */
#include "scenario/script/TypeFactory.h"

#include <map>
#include <stdexcept>

namespace Tolvar {
namespace {

std::map<std::string, TypeFactory::Maker, std::less<>>& Types() {
    // Built at first use, so types can be added even while other static objects are being
    // initialised. The transparent comparison finds a string_view without making a string.
    static std::map<std::string, TypeFactory::Maker, std::less<>> types;
    return types;
}

}  // namespace

std::string HostObject::ClassName() const {
    if (!type)
        return "null";
    switch (type->kind) {
        case engine::Kind::Record:
            return std::string(type->record().name);
        case engine::Kind::Text:
            return "text";
        case engine::Kind::Int:
            return "integer";
        case engine::Kind::Real:
            return "number";
        default:
            return "value";
    }
}

const engine::Member* HostObject::Find(std::string_view name) const {
    // An object with a value must also have a type, which is read here unchecked.
    if (!value || type->kind != engine::Kind::Record)
        return nullptr;
    const auto* member = type->record().Find(name);
    return member && member->type ? member : nullptr;
}

void TypeFactory::AddTypes(const std::string& name, Maker type) {
    if (!Types().try_emplace(name, type).second)
        throw std::invalid_argument("the script type " + name + " exists already");
}

void TypeFactory::ClearTypes() {
    Types().clear();
}

bool TypeFactory::Defined(std::string_view name) {
    return Types().contains(name);
}

TypeFactory::Maker TypeFactory::Get(std::string_view name) {
    // The name has to be known, so ask Defined first; for an unknown one this would dereference
    // the end iterator.
    return Types().find(name)->second;
}

}  // namespace Tolvar

#pragma once

#include "data/master/FormatterResolver.h"

namespace N7::Data {

// For programs that carry all tables as one MessagePack message (MasterDataContainer::Serialize).
// Knows the container, its tables, their records, the two sets of a skill and the enumerations in records.
// Their formatters need BuiltinResolver beside it, for texts, moments and numbers that may be absent.
struct GeneratedResolver : IFormatterResolver {
    static const GeneratedResolver Instance;
    GeneratedResolver() : IFormatterResolver("GeneratedResolver") {}
    const AnyFormatter* Find(const FormatterKey& key) const override;
};

}  // namespace N7::Data

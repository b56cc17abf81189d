#pragma once

#include "engine/base/Members.h"

namespace engine {

// The value as an XML document: elements are named after the class and its members. Absent values are left
// out.
std::string ToXml(const Type& type, const void* value);
// Elements without a member are skipped, members without an element keep their value. Throws DataError when
// the text is no XML, has another root or holds a value that does not fit its member.
void FromXml(std::string_view text, const Type& type, void* value);

template <class T>
std::string ToXml(const T& value) {
    return ToXml(TypeOf<T>(), &value);
}
template <class T>
void FromXml(std::string_view text, T& value) {
    FromXml(text, TypeOf<T>(), &value);
}

}  // namespace engine

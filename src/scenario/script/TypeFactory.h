#pragma once

#include <string>
#include <string_view>

#include "scenario/script/HostObject.h"

// The sample of a type that scripts may create.
struct testclass {
    int32_t hoge = 0;
    std::string hage = "hagemasen";
    RECORD(testclass, hoge, hage)
};

namespace Tolvar {

// The types that scripts may create by name.
class TypeFactory {
public:
    using Maker = HostObject (*)();

    template <class T>
    static void AddTypes(const std::string& name) {
        AddTypes(name, &HostObject::Make<T>);
    }
    static void AddTypes(const std::string& name, Maker type);
    static void ClearTypes();
    static bool Defined(std::string_view name);
    static Maker Get(std::string_view name);
};

}  // namespace Tolvar

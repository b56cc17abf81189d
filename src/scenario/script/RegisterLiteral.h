#pragma once

#include "scenario/script/HostObject.h"
#include "scenario/script/Token.h"

namespace Tolvar {

// A register by its name, or an object of the program. Naming an unknown register creates it: until something
// is assigned it holds its own name, which is how unquoted words work as texts.
class RegisterLiteral : public Literal {
public:
    RegisterLiteral(Heap& heap, std::string name);
    RegisterLiteral(Heap& heap, HostObject object);
    std::string ToString() const override { return "reg:" + obj; }
    float Value(Heap& heap) const override;
    TokenPtr Solve(Heap& heap) const override;
    TokenPtr Property(Heap& heap, const Token& token) const override;
    TokenPtr Index(Heap& heap, const Token& token) const override;
    TokenPtr Assignment(Heap& heap, const Token& token) const override;
    const char* ClassName() const override { return "Tolvar.RegisterLiteral"; }

    const HostObject host;
};

// A field of an object of the program.
class FieldLiteral : public Literal {
public:
    FieldLiteral(std::string key, HostObject object);
    std::string ToString() const override { return obj; }
    float Value(Heap& heap) const override;
    TokenPtr Solve(Heap& heap) const override;
    TokenPtr Property(Heap& heap, const Token& token) const override;
    TokenPtr Index(Heap& heap, const Token& token) const override;
    TokenPtr Assignment(Heap& heap, const Token& token) const override;
    const char* ClassName() const override { return "Tolvar.FieldLiteral"; }

    const HostObject parent;
    const engine::Member* const typeinfo;

private:
    void* Place() const;
};

}  // namespace Tolvar

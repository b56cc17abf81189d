#pragma once

#include <memory>
#include <string>

namespace engine {
struct Member;
}

namespace Tolvar {

class Heap;
class Token;
using TokenPtr = std::shared_ptr<const Token>;

// Every value of the language: it carries a text and is asked for its number, its evaluated form, a property,
// an element or an assignment. What a kind of token doesn't support is logged and changes nothing. Tokens
// never change, so that registers, trees and results share them.
class Token : public std::enable_shared_from_this<Token> {
public:
    explicit Token(std::string text = {}) : obj(std::move(text)) {}
    virtual ~Token() = default;

    virtual std::string ToString() const;
    virtual float Value(Heap& heap) const;
    virtual TokenPtr Solve(Heap& heap) const;
    virtual TokenPtr Property(Heap& heap, const Token& token) const;
    virtual TokenPtr Index(Heap& heap, const Token& token) const;
    virtual TokenPtr Assignment(Heap& heap, const Token& token) const;
    virtual const char* ClassName() const { return "Tolvar.Token"; }

    const std::string obj;
};

// A bare word: a number, the name of a type that scripts may create, or a register.
class Literal : public Token {
public:
    using Token::Token;
    std::string ToString() const override { return obj; }
    TokenPtr Solve(Heap& heap) const override;
    const char* ClassName() const override { return "Tolvar.Literal"; }

private:
    mutable TokenPtr number;  // what the word solves to when it is one
};

class NumberLiteral : public Literal {
public:
    explicit NumberLiteral(float number);
    explicit NumberLiteral(int32_t number) : Literal(std::to_string(number)) {}
    std::string ToString() const override { return "num:" + obj; }
    float Value(Heap& heap) const override;
    TokenPtr Solve(Heap&) const override { return shared_from_this(); }
    const char* ClassName() const override { return "Tolvar.NumberLiteral"; }
};

class StringLiteral : public Literal {
public:
    using Literal::Literal;
    std::string ToString() const override { return "str:" + obj; }
    TokenPtr Solve(Heap&) const override { return shared_from_this(); }
    const char* ClassName() const override { return "Tolvar.StringLiteral"; }
};

}  // namespace Tolvar

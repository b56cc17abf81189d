/*
 * Turns the text of an expression into a tree of nodes and literals. Split cuts the text into
 * words, Tokens joins `==` and `!=` again, and Reader descends through one method per binding
 * strength, using up words from left to right without going back. Its words do not change while it
 * reads, so pointers and references to them stay valid. NoteSurprises takes the same path but
 * drops the tree and only reports spots where the reading may differ from what a writer expects.
 */
#include "scenario/script/Parser.h"

#include <algorithm>
#include <utility>

#include "engine/base/Strings.h"
#include "scenario/script/Node.h"
#include "scenario/script/ScriptText.h"

namespace Tolvar {
namespace {

using Words = std::vector<std::string>;

constexpr int deepestNesting = 200;

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// The point of 1.5 belongs to the number, the second one of 1.2.3 does not.
bool IsDecimalPoint(std::string_view before, std::string_view after) {
    if (before.empty() || !IsDigit(before.back()) || after.empty() || !IsDigit(after.front()))
        return false;
    // At the second point of 1.2.3 the word is `1.2`; without its last digits it is `1.`, so that
    // point is refused.
    while (!before.empty() && IsDigit(before.back()))
        before.remove_suffix(1);
    return !before.ends_with('.');
}

std::string WithLineFeeds(std::string_view src) {
    return engine::Replaced(std::string(src), "\\n", "\n");
}

// A quote behind a backslash does not end the string, and the backslash stays in it. Without a
// closing quote the string runs to the end of the text. `from` must be at least 1, because the
// character before a quote is read.
size_t EndOfString(std::string_view text, size_t from) {
    for (size_t at = from; (at = text.find('"', at)) != text.npos; ++at)
        if (text[at - 1] != '\\')
            return at;
    return text.size();
}

// Only TAB and the operators separate words; blanks belong to the word they touch. A string is three words: a
// double quote, its content, a double quote.
Words Split(std::string_view src) {
    const std::string text = WithLineFeeds(src);
    Words words;
    std::string word;
    const auto finish = [&] {
        if (!word.empty())
            words.push_back(std::exchange(word, {}));
    };
    for (size_t at = 0; at < text.size(); ++at) {
        const std::string_view rest = std::string_view(text).substr(at);
        if (rest.front() == '"') {
            finish();
            const size_t end = EndOfString(text, at + 1);
            // Inserted directly, since finish would drop the empty content of "" and break the
            // group of three.
            words.insert(words.end(), {"\"", text.substr(at + 1, end - at - 1), "\""});
            at = end;
        } else if (rest.starts_with("&&") || rest.starts_with("||")) {
            finish();
            words.emplace_back(rest.substr(0, 2));
            ++at;
        } else if (rest.front() == '.' && IsDecimalPoint(word, rest.substr(1))) {
            word += '.';
        } else if (std::string_view(":=!.()+-*/%~<>,[]").find(rest.front()) != std::string_view::npos) {
            finish();
            words.emplace_back(1, rest.front());
        } else if (rest.front() == '\t') {
            finish();
        } else {
            word += rest.front();
        }
    }
    finish();
    // An empty text still gives one word, so the reader makes an empty Literal of it instead of
    // throwing for a missing operand.
    return words.empty() ? Words{""} : words;
}

Words Tokens(std::string_view src) {
    Words words;
    for (auto& word : Split(src)) {
        // A third `=` finds `==` at the back and starts a word of its own.
        const bool joins = word == "=" && !words.empty() && words.back() == "=";
        joins ? void(words.back() += word) : words.push_back(std::move(word));
    }
    for (size_t i = 0; i + 1 < words.size(); ++i)
        if (words[i] == "!" && words[i + 1].starts_with('=')) {
            words[i] += words[i + 1];
            words.erase(words.begin() + static_cast<ptrdiff_t>(i) + 1);
        }
    return words;
}

// One level of the grammar for each method, from the weakest binding to the strongest.
class Reader {
public:
    explicit Reader(Words text) : words(std::move(text)) {}

    TokenPtr sRoot() { return sAssignment(); }
    // The first word behind the expression, which counts for nothing; null when all was read.
    const std::string* Rest() const { return position < words.size() ? &words[position] : nullptr; }
    size_t Count() const { return position; }

private:
    using Level = TokenPtr (Reader::*)();

    TokenPtr sAssignment() {
        // Nested text comes back through here and through sUnary, so both count. A pair of
        // brackets costs 2 levels: 99 nested pairs reach the limit of 200, and 100 throw.
        const Nested guard(depth);
        return Chain({"="}, &Reader::sEvaluater);
    }
    TokenPtr sEvaluater() { return Take({":"}) ? MakeNode(":", {sOr()}) : sOr(); }
    TokenPtr sOr() { return Chain({"||"}, &Reader::sAnd); }
    TokenPtr sAnd() { return Chain({"&&"}, &Reader::sCompare); }
    TokenPtr sCompare() { return Chain({"<", ">", "==", "!="}, &Reader::sAdditive); }
    TokenPtr sAdditive() { return Chain({"+", "-"}, &Reader::sMultiply); }
    TokenPtr sMultiply() { return Chain({"*", "/", "%"}, &Reader::sUnary); }
    TokenPtr sUnary() {
        const Nested guard(depth);
        if (const auto* sign = Take({"+", "-"}))
            return MakeNode("u" + *sign, {sUnary()});
        return sProperty();
    }
    TokenPtr sProperty() { return Chain({"."}, &Reader::sIndex); }
    // Indexing binds tighter than the point: a.b[0] is read as a.(b[0]), and a[1][2] as (a[1])[2].
    TokenPtr sIndex() {
        auto target = sPrimary();
        while (Take({"["})) {
            target = MakeNode("[]", {target, sAssignment()});
            SkipClosing();
        }
        return target;
    }
    // Only an exact word begins a function. Blanks belong to words, so `max (` with a blank before
    // the bracket gives a plain name.
    TokenPtr sPrimary() {
        if (!Rest() || !Node::IsAcceptableMethod(*Rest()))
            return sLiteral();
        const std::string& name = Next();
        if (name == "(") {
            auto inner = sAssignment();
            SkipClosing();
            return inner;
        }
        if (name == "\"") {
            auto text = std::make_shared<StringLiteral>(Next());
            SkipClosing();
            // Solving this node hands out the literal as it is, so the content is not solved in
            // its turn.
            return MakeNode("\"\"", {text});
        }
        // Takes whatever stands in the place of the opening bracket.
        Next();
        return MakeNode(name, sParameter());
    }
    std::vector<TokenPtr> sParameter() {
        std::vector<TokenPtr> operands;
        do
            operands.push_back(sAssignment());
        while (Take({","}));
        SkipClosing();
        return operands;
    }
    TokenPtr sLiteral() { return std::make_shared<Literal>(Next()); }

    // Counts how deep the text is nested, so that no text can exhaust the program's stack.
    struct Nested {
        explicit Nested(int& depth) : depth(depth) {
            if (++depth > deepestNesting)
                throw ScriptError("the expression is nested too deeply");
        }
        ~Nested() { --depth; }
        int& depth;
    };

    static TokenPtr MakeNode(std::string name, std::vector<TokenPtr> operands) {
        return std::make_shared<Node>(std::move(name), std::move(operands));
    }
    // Groups from the left: 1-2-3 becomes (1-2)-3, which is -4. Assignments are grouped the same
    // way.
    TokenPtr Chain(std::initializer_list<std::string_view> operators, Level operand) {
        auto left = (this->*operand)();
        while (const auto* sign = Take(operators))
            left = MakeNode(*sign, {left, (this->*operand)()});
        return left;
    }
    const std::string* Take(std::initializer_list<std::string_view> wanted) {
        return Rest() && std::ranges::find(wanted, *Rest()) != wanted.end() ? &Next() : nullptr;
    }
    const std::string& Next() {
        if (!Rest())
            throw ScriptError("an operand is missing at the end");
        return words[position++];
    }
    // Whatever stands in the place of a closing bracket is taken for it.
    void SkipClosing() {
        // At the end of the text nothing is skipped, so `(1+2` reads like `(1+2)`.
        if (Rest())
            ++position;
    }

    const Words words;
    size_t position = 0;
    int depth = 0;
};

void NoteWord(const std::string& word, std::string_view src) {
    const auto bare = Trim(word);
    if (const auto number = ParseNumber(word)) {
        // A long number is noted only if its text comes back changed from the parsed value.
        if (std::ranges::count_if(bare, IsDigit) > 7 && NumberText(*number) != bare)
            NoteOnce("numbers keep 7 digits: " + std::string(bare) + " reads " + NumberText(*number));
    } else if (!bare.empty() && bare.size() != word.size()) {
        NoteOnce("blanks belong to the name \"" + word + "\" in " + std::string(src));
    }
}

}  // namespace

TokenPtr Parser::Parse(std::string_view src) {
    return Reader(Tokens(src)).sRoot();
}

void Parser::NoteSurprises(std::string_view src) {
    const Words words = Tokens(src);
    // A lone word is trimmed first, so blanks around it cause no note.
    if (words.size() == 1)
        return NoteWord(std::string(Trim(words[0])), src);
    Reader reader(words);
    // Read only to learn how many words the expression uses. It throws ScriptError where Parse
    // would.
    reader.sRoot();
    if (reader.Rest())
        NoteOnce("everything from \"" + *reader.Rest() + "\" on is ignored in " + std::string(src));
    for (size_t i = 0; i < reader.Count(); ++i) {
        // A string is three words: quote, content, quote. The step of 2 and the ++i of the loop
        // pass over them, so blanks in the content cause no note.
        if (words[i] == "\"")
            i += 2;
        else
            NoteWord(words[i], src);
    }
}

}  // namespace Tolvar

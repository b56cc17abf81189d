#include "app/text/PageText.h"

#include <libxml/HTMLparser.h>
#include <libxml/uri.h>

#include <algorithm>
#include <array>
#include <memory>
#include <utility>

#include "engine/base/Strings.h"

namespace {

using Kind = PageText::Kind;

// libxml2 gives null for an absent attribute or a failed call; here that becomes an empty view.
std::string_view View(const xmlChar* text) {
    return text ? reinterpret_cast<const char*>(text) : std::string_view();
}

template <size_t N>
bool IsOneOf(std::string_view name, const std::array<std::string_view, N>& names) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

class PageReader {
public:
    explicit PageReader(const std::string& address) : address(address) {}

    void Read(const xmlNode* first) {
        for (const xmlNode* node = first; node; node = node->next) {
            if (node->type == XML_TEXT_NODE)
                Add(View(node->content));
            else if (node->type == XML_ELEMENT_NODE)
                ReadElement(*node, View(node->name));
        }
    }

    void End(Kind kind, std::string link = {}) {
        while (!words.empty() && (words.back() == ' ' || words.back() == '\n'))
            words.pop_back();
        if (!words.empty())
            page.blocks.push_back({kind, std::exchange(words, {}), std::move(link), picture, date, lead});
        // Cleared even when there were no words and so no block, or they would turn up on the next
        // one.
        for (std::string* part : {&picture, &date, &lead})
            part->clear();
    }

    PageText page;

private:
    void ReadElement(const xmlNode& element, std::string_view name) {
        // What these hold is not text of the page, so their children are not visited.
        if (IsOneOf(name, std::array<std::string_view, 4>{"script", "style", "noscript", "template"}))
            return;
        if (name == "title") {
            Read(element.children);
            // Moved out of words, so that the title does not become a paragraph as well.
            page.title = std::exchange(words, {});
        } else if (name == "br") {
            words += '\n';
        } else if (name == "img") {
            ReadPicture(element);
        } else if (std::string* aside = name == "time"    ? &date
                                        : name == "small" ? &lead
                                                          : nullptr;
                   aside && announces) {
            // The children are read into words like other text, then cut off its end again: "News
            // " followed by a <time> of "May" leaves "News " in words and "May" in date. Outside a
            // heading or a link this branch is passed over, and the text stays among the words.
            const size_t from = words.size();
            Read(element.children);
            *aside = words.substr(from);
            words.resize(from);
        } else if (const std::string link = name == "a" ? LinkOf(element) : ""; !link.empty()) {
            // In a sentence the link's words stay in place and a copy is kept for later; elsewhere
            // the link is a block of its own. An <a> without an accepted address does not get here
            // and is read as plain text.
            inSentence ? Quote(element, link) : Whole(element, Kind::Link, link);
        } else if (IsOneOf(name, std::array<std::string_view, 6>{"h1", "h2", "h3", "h4", "h5", "h6"})) {
            Whole(element, Kind::Heading);
        } else if (name == "li") {
            Sentence(element, Kind::Item);
        } else if (name == "p") {
            Sentence(element, Kind::Paragraph);
        } else if (IsOneOf(name, std::array<std::string_view, 9>{"div", "section", "article", "header",
                                                                 "footer", "tr", "dt", "dd", "pre"})) {
            Whole(element, Kind::Paragraph);
        } else {
            Read(element.children);
        }
    }

    void Whole(const xmlNode& element, Kind kind, const std::string& link = {}) {
        End(Kind::Paragraph);
        // Saved and put back, so that behind a nested element the outer one counts again. A div
        // within a heading switches the flag off for its own children only.
        const bool outer = std::exchange(announces, kind == Kind::Heading || kind == Kind::Link);
        Read(element.children);
        announces = outer;
        End(kind, link);
    }

    // One among words belongs to them.
    void ReadPicture(const xmlNode& element) {
        const std::string source = AddressIn(element, "src", {"http://", "https://"});
        if (source.empty())
            return;
        // Held until End puts it on the block being read; of several pictures the last one stays.
        if (inSentence || announces) {
            picture = source;
            return;
        }
        End(Kind::Paragraph);
        page.blocks.push_back({Kind::Picture, Attribute(element, "alt"), "", source});
    }

    // A sentence stays in one piece: its links follow below it, unless it is nothing but a link.
    void Sentence(const xmlNode& element, Kind kind) {
        End(Kind::Paragraph);
        const bool outer = std::exchange(inSentence, true);
        Read(element.children);
        inSentence = outer;
        // Takes the links out, so that the next sentence starts with none. "See this page" with
        // "page" linked gives the paragraph and then a link "page". When the link is the whole
        // text, words is emptied, End adds no block, and the link alone remains.
        const auto links = std::exchange(quoted, {});
        if (links.size() == 1 && links.front().text == words)
            words.clear();
        End(kind);
        page.blocks.insert(page.blocks.end(), links.begin(), links.end());
    }

    void Quote(const xmlNode& link, const std::string& to) {
        const size_t from = words.size();
        Read(link.children);
        // A link without words, such as one around a picture, is not listed.
        if (words.size() > from)
            quoted.push_back({Kind::Link, words.substr(from), to});
    }

    // A line break in the source is a blank on the page.
    void Add(std::string_view text) {
        for (const char letter : text) {
            const bool isBlank = letter == ' ' || letter == '\n' || letter == '\t' || letter == '\r';
            if (!isBlank)
                words += letter;
            else if (!words.empty() && words.back() != ' ' && words.back() != '\n')
                words += ' ';
        }
    }

    static std::string Attribute(const xmlNode& element, const char* name) {
        // xmlGetProp returns a copy that the caller has to free; the pointer does so even if
        // making the string throws.
        const std::unique_ptr<xmlChar, decltype(xmlFree)> value(
            xmlGetProp(&element, reinterpret_cast<const xmlChar*>(name)), xmlFree);
        return std::string(View(value.get()));
    }

    std::string LinkOf(const xmlNode& element) const {
        // Links with other beginnings, mailto for example, yield an empty string.
        return AddressIn(element, "href", {"http://", "https://", "verdane://", "page://"});
    }

    std::string AddressIn(const xmlNode& element, const char* attribute,
                          std::initializer_list<std::string_view> allowed) const {
        const std::string written(engine::Trimmed(Attribute(element, attribute)));
        if (written.empty())
            return {};
        // Letters that no address may hold; one that is percent-encoded already stays.
        const std::unique_ptr<xmlChar, decltype(xmlFree)> link(
            xmlURIEscapeStr(reinterpret_cast<const xmlChar*>(written.c_str()),
                            reinterpret_cast<const xmlChar*>(":/?#[]@!$&'()*+,;=%")),
            xmlFree);
        // The scheme is tested on the resolved address, since a relative one such as news.html
        // takes its scheme from the page. If libxml2 cannot build it, found is empty and matches
        // no beginning.
        const std::unique_ptr<xmlChar, decltype(xmlFree)> whole(
            xmlBuildURI(link.get(), reinterpret_cast<const xmlChar*>(address.c_str())), xmlFree);
        const std::string_view found = View(whole.get());
        const bool isAllowed = std::ranges::any_of(
            allowed, [&](std::string_view beginning) { return found.starts_with(beginning); });
        return isAllowed ? std::string(found) : "";
    }

    // Only a reference: the string must outlive the reader, as the parameter of PageText::Read
    // does.
    const std::string& address;
    std::string words, picture, date, lead;  // of the block that is being read
    std::vector<PageText::Block> quoted;
    bool inSentence = false, announces = false;
};

}  // namespace

PageText PageText::Read(std::string_view html, const std::string& address) {
    // Broken markup is repaired as far as possible, and NONET keeps the parser from loading
    // anything over the network. Without a document the page stays empty.
    const std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)> document(
        htmlReadMemory(html.data(), static_cast<int>(html.size()), nullptr, "UTF-8",
                       HTML_PARSE_RECOVER | HTML_PARSE_NOERROR | HTML_PARSE_NOWARNING | HTML_PARSE_NONET),
        &xmlFreeDoc);
    PageReader reader(address);
    if (document)
        reader.Read(document->children);
    // Closes the words that stand behind the last block element.
    reader.End(Kind::Paragraph);
    return std::move(reader.page);
}

std::optional<PageText::Message> PageText::Message::Of(std::string_view link) {
    constexpr std::string_view scheme = "page://";
    if (!link.starts_with(scheme))
        return {};
    link.remove_prefix(scheme.size());
    // Cuts off the piece before the mark and drops the mark too. Without a mark it takes
    // everything, and the min keeps the removal within the text. From open?a=1&b=2 come "open",
    // then "a=1" and "b=2".
    const auto takeUpTo = [](std::string_view& text, char mark) {
        const std::string_view taken = text.substr(0, text.find(mark));
        text.remove_prefix(std::min(taken.size() + 1, text.size()));
        return taken;
    };
    Message message{std::string(takeUpTo(link, '?')), {}};
    while (!link.empty()) {
        std::string_view argument = takeUpTo(link, '&');
        const std::string name(takeUpTo(argument, '='));
        // Decoded after the splitting, so that a %26 in a value does not end the argument. Names
        // are kept as written.
        const std::unique_ptr<char, decltype(xmlFree)> value(
            xmlURIUnescapeString(std::string(argument).c_str(), 0, nullptr), xmlFree);
        // A name given twice keeps its last value; one without = gets an empty value.
        message.args[name] = value ? value.get() : "";
    }
    return message;
}

/*
 * Plans the files that show people: for each character the views, part sheets and motions, and for
 * each card picture its views. The constructor does all the planning, so missing names come to
 * light there, while pictures and descriptions are drawn only when their `text` is called. Clips
 * and animators are made at once. The fingerprints are known without drawing. The stored functions
 * hold on to the wardrobe, as figures and XML nodes refer to it.
 */
#include "content/figures/Portraits.h"

#include <algorithm>
#include <cctype>
#include <set>
#include <sstream>
#include <stdexcept>

#include "content/Build.h"
#include "content/figures/Motions.h"
#include "content/figures/PartSheet.h"

namespace content {
namespace {

// Of "day|morning|noon".
std::string OneOf(const std::string& choices, int64_t lot) {
    std::vector<std::string> all;
    std::istringstream list(choices);
    for (std::string one; std::getline(list, one, '|');)
        all.push_back(one);
    // Lot 7 of three choices is 7 % 3 = 1, the second one. The check for none keeps the remainder
    // from dividing by zero.
    return all.empty() ? "" : all[lot % all.size()];
}

// Names are put together, so a fault tells whose picture asks for what is missing.
template <class Plan>
void PlanFor(const std::string& folder, Plan plan) {
    try {
        plan();
    } catch (const std::exception& error) {
        throw std::runtime_error(folder + ": " + error.what());
    }
}

}  // namespace

Facts PersonOnCard(const Wardrobe& wardrobe, const CardSubject& card) {
    const auto characters = wardrobe.Characters();
    const auto found =
        std::ranges::find(characters, card.character, [](const Facts& one) { return one.Amount("id"); });
    if (found == characters.end())
        throw std::runtime_error("characters.xml has nobody " + std::to_string(card.character));

    const int64_t line = card.image / 10;
    const bool isEvolved = card.image % 10 > 0;
    Facts look;
    for (const auto& rarity : wardrobe.All("rarity"))
        if (rarity.attribute("from").as_int() <= card.rarity) {
            // Replaces the look instead of adding to it, so the last row that fits wins. The rows
            // must therefore be sorted by rising `from`.
            look = Facts(rarity);
            if (isEvolved)
                look.Add(rarity.child("evolved"));
        }
    // The row of the unevolved picture comes first, so an evolved card starts from it and its own
    // row has the last word.
    for (const int64_t image : {line * 10, card.image})
        for (const auto& row : wardrobe.All("card"))
            if (row.attribute("image").as_llong() == image)
                look.Add(row);

    Facts person = *found;
    for (const auto& [name, choices] : look.values)
        look.values[name] = OneOf(choices, line + line / 100 + line / 10000);
    // These name whole sets of facts. Each set is added to the person and its name taken out of
    // the look; what remains in the look is applied last and so overrides the sets.
    for (const char* kind : {"time", "camera", "outfit"})
        if (look.Has(kind)) {
            person.Add(wardrobe.Named(kind, look.Get(kind)));
            look.values.erase(kind);
        }
    for (const auto& [name, value] : look.values)
        person.values[name] = value;
    return person;
}

Portraits::Portraits(std::shared_ptr<const Wardrobe> from, const std::vector<CardSubject>& cards)
    : wardrobe(std::move(from)) {
    for (const Facts& person : wardrobe->Characters()) {
        const std::string folder = "chara/" + person.Get("id") + '/';
        PlanFor(folder, [&] {
            AddViews("view", folder, person);
            for (const auto& sheet : wardrobe->All("sheet"))
                AddSheet(folder, person, sheet);
        });
    }
    std::set<int64_t> images;
    for (const CardSubject& card : cards) {
        const std::string folder = "card/" + std::to_string(card.image) + '/';
        // Cards can share a picture; the first of them decides how it looks.
        if (images.insert(card.image).second)
            PlanFor(folder, [&] { AddViews("cardview", folder, PersonOnCard(*wardrobe, card)); });
    }
}

void Portraits::AddViews(const char* kind, const std::string& folder, const Facts& someone) {
    // Makes one picture for each word of `each`, which the name of the view can refer to. Without
    // that attribute there is a single one, with the word "once".
    for (const auto& view : wardrobe->All(kind))
        for (const std::string& each : Words(someone.Fill(view.attribute("each").as_string("once")))) {
            Facts person = someone;
            person.values["each"] = each;
            const Figure figure(*wardrobe, person, view);
            pictures.push_back({folder + person.Fill(view.attribute("name").value()), figure.Fingerprint(),
                                [keep = wardrobe, figure] { return figure.Picture(); }, view});
        }
}

void Portraits::AddSheet(const std::string& folder, const Facts& person, const pugi::xml_node& sheet) {
    const Figure figure(*wardrobe, person, sheet);
    const std::string name = folder + sheet.attribute("name").value();
    // The poses are part of the fingerprint, so a change to one of them renews both the picture
    // and the description. Each of these two builds its own PartSheet when called, so packing must
    // give the same result every time.
    std::string whole = std::to_string(figure.Fingerprint()) + Markup(sheet);
    for (const std::string& pose : Words(sheet.attribute("poses").value()))
        whole += figure.Pose(pose).Text();
    const uint64_t fingerprint = Fingerprint({whole});
    pictures.push_back({name, fingerprint,
                        [keep = wardrobe, figure, sheet] { return PartSheet(figure, sheet).Picture(); },
                        sheet});
    descriptions.push_back({"art/" + name + ".xml", fingerprint, [keep = wardrobe, figure, sheet, name] {
                                return PartSheet(figure, sheet).Description(name);
                            }});
    if (sheet.attribute("animation"))
        AddMotions(person, sheet);
}

// All who use their tools in the same way share one animator.
void Portraits::AddMotions(const Facts& person, const pugi::xml_node& sheet) {
    const std::string animation = "animations/" + person.Fill(sheet.attribute("animation").value());
    auto& shared = clipsByAnimator[animation];
    // The first person with this animator provides the clips for all others.
    if (shared.empty()) {
        shared = ClipsOf(Figure(*wardrobe, person, sheet), sheet);
        animators[animation + ".xml"] = AnimatorOf(sheet, shared);
    }
    // For "animations/Small/swing" and the id 01 the clips go to "animations/Small/01/".
    const std::string folder = animation.substr(0, animation.rfind('/') + 1) + person.Get("id") + '/';
    for (const auto& [name, clip] : shared)
        clips[folder + name + ".xml"] = clip;
}

const Portraits::File& Portraits::Named(const std::string& picture) const {
    const auto found = std::ranges::find(pictures, picture, &File::name);
    if (found == pictures.end())
        throw std::runtime_error("nobody has a picture " + picture);
    return *found;
}

std::string Embedded(const std::string& svg, const Box& place) {
    std::ostringstream image;
    image << "<image x=\"" << place.left << "\" y=\"" << place.top << "\" width=\"" << place.Width()
          << "\" height=\"" << place.Height()
          << R"(" preserveAspectRatio="xMidYMid slice" href="data:image/svg+xml,)";
    constexpr auto digits = "0123456789ABCDEF";
    // Letters must be unsigned here: bytes above 127 would otherwise be negative, which neither
    // isalnum nor the index into the digits allows. A "<" is 60, so 3 and 12, and becomes %3C.
    for (const unsigned char letter : svg)
        if (std::isalnum(letter))
            image << letter;
        else
            image << '%' << digits[letter / 16] << digits[letter % 16];
    return image.str() + "\"/>";
}

std::string Embedded(const Portraits::File& person, Point at, double width) {
    const std::string size = person.view.attribute("size").value();
    const Box whole = WholePicture(size, person.view.attribute("beyond").value());
    // `width` is that of the picture without what reaches beyond it. If that is 200 wide and is to
    // be 100, the zoom is 0.5, and a left edge of -40 starts 20 to the left of `at`.
    const double zoom = width / ReadPair(size).x;
    return Embedded(person.text(), {at.x + whole.left * zoom, at.y + whole.top * zoom,
                                    at.x + whole.right * zoom, at.y + whole.bottom * zoom});
}

}  // namespace content

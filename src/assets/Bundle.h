#pragma once

#include <array>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "engine/scene/Shelf.h"

namespace engine {
class Font;
struct Animation;
class PackedPixels;
}  // namespace engine

namespace pemmit::ABControl {

// What a bundle says of one of its pictures; several may show the same file.
struct PackedSprite {
    std::string name, file;
    engine::Vec2 size, pivot{0.5f, 0.5f};
    float scale = 1;  // pixels for each canvas unit
    float left = 0, top = 0, right = 0, bottom = 0;
    std::array<float, 4> beyond{};  // as art/sprites.xml has it
    RECORD(PackedSprite, name, file, size, pivot, scale, left, top, right, bottom, beyond)
};
struct BundleIndex {
    static constexpr std::string_view File = "index.json";
    static constexpr std::string_view TemplateEnding = ".xml", ClipEnding = ".clip",
                                      AnimatorEnding = ".animator";

    std::vector<PackedSprite> sprites;
    std::vector<std::string> needs;  // the bundles it depends on
    RECORD(BundleIndex, sprites, needs)
};

// Pictures, templates, clips and any other files that belong together, in one ZIP archive. What its templates
// and clips name is looked for in the bundle, then in those it depends on, then among the built-in content.
class Bundle final : private engine::Shelf {
public:
    enum class Detail { Full, Half };  // of its pictures

    // Throws DataError when the bytes are no bundle. May be called from a worker thread.
    explicit Bundle(std::string_view archive, Detail detail = Detail::Full);
    ~Bundle();

    // Loads another bundle of the same set; null when there is none.
    std::function<Bundle*(const std::string& name)> neighbour;
    void DependOn(const std::string& bundleName);

    // By full name, or by the file's name with or without its ending. Empty, or null, when the bundle has no
    // such thing; DataError when it can't be read.
    engine::Sprite GetSprite(std::string_view name);
    engine::Node* GetTemplate(std::string_view name);  // lives as long as the bundle
    std::shared_ptr<const engine::AnimationClip> GetClip(std::string_view name);
    std::shared_ptr<const engine::AnimationSet> GetAnimator(std::string_view name);
    std::optional<std::string> GetText(std::string_view name) const;  // or any other bytes
    std::string GetFont(std::string_view name) const;                 // the name that texts know it by

private:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;
    using Bytes = std::shared_ptr<const std::string>;

    engine::Sprite FindSprite(std::string_view name) override;
    engine::Node* FindTemplate(std::string_view name) override;
    std::shared_ptr<const engine::AnimationClip> FindClip(std::string_view name) override;
    std::shared_ptr<const engine::AnimationSet> FindAnimator(std::string_view name) override;
    template <class Result>
    Result HereOrNeeded(Result (Bundle::*get)(std::string_view), std::string_view name);

    const std::pair<const std::string, Bytes>* File(std::string_view name, std::string_view ending) const;
    template <class Made, class Read>
    const Made& ReadOnce(ByName<Made>& known, std::string_view name, std::string_view ending, Read read);
    std::shared_ptr<engine::Picture> PictureOf(const PackedSprite& sprite);
    void DecodeLargePictures();

    Detail detail;
    ByName<Bytes> files;
    BundleIndex index;
    ByName<std::shared_future<engine::PackedPixels>> decodedAhead;
    std::jthread decoder;
    // Pictures leave memory with the last one who shows them.
    ByName<std::weak_ptr<const engine::Sprite::Data>> made;
    ByName<std::unique_ptr<engine::Node>> templates;
    ByName<std::shared_ptr<const engine::AnimationClip>> clips;
    ByName<std::shared_ptr<const engine::AnimationSet>> animators;
};

// The kinds of things that can be asked of a bundle, each with what one gets.
template <class T>
struct Asset;
template <>
struct Asset<engine::Sprite> {
    using Result = engine::Sprite;
    static constexpr auto Get = &Bundle::GetSprite;
};
template <>
struct Asset<engine::Node> {
    using Result = engine::Node*;
    static constexpr auto Get = &Bundle::GetTemplate;
};
template <>
struct Asset<engine::AnimationClip> {
    using Result = std::shared_ptr<const engine::AnimationClip>;
    static constexpr auto Get = &Bundle::GetClip;
};
template <>
struct Asset<engine::Animation> {
    using Result = std::shared_ptr<const engine::AnimationSet>;  // for Animation::set
    static constexpr auto Get = &Bundle::GetAnimator;
};
template <>
struct Asset<std::string> {
    using Result = std::optional<std::string>;
    static constexpr auto Get = &Bundle::GetText;
};
template <>
struct Asset<engine::Font> {
    using Result = std::string;
    static constexpr auto Get = &Bundle::GetFont;
};
template <class T>
using AssetOf = typename Asset<T>::Result;

}  // namespace pemmit::ABControl

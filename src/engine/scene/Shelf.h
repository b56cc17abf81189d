#pragma once

#include <memory>
#include <string_view>
#include <utility>

namespace engine {

class Node;
class Sprite;
struct AnimationClip;
struct AnimationSet;

// Another place than the built-in content where layouts and clips find what they name. It is asked first, by
// whatever is read while it is in use:
//
//     const Shelf::Use own(this);
//     return Layout::ReadTemplate(text, file);
class Shelf {
public:
    // Empty, or null, for what it doesn't have.
    virtual Sprite FindSprite(std::string_view name) = 0;
    virtual Node* FindTemplate(std::string_view name) = 0;
    virtual std::shared_ptr<const AnimationClip> FindClip(std::string_view name) = 0;
    virtual std::shared_ptr<const AnimationSet> FindAnimator(std::string_view name) = 0;

    // Built-in files are read with null: they outlive every shelf.
    class Use {
    public:
        explicit Use(Shelf* shelf) : before(std::exchange(inUse, shelf)) {}
        ~Use() { inUse = before; }
        Use(const Use&) = delete;

    private:
        Shelf* before;
    };
    static Shelf* InUse() { return inUse; }

protected:
    ~Shelf() = default;

private:
    static inline thread_local Shelf* inUse = nullptr;
};

}  // namespace engine

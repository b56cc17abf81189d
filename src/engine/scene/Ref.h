#pragma once

#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/base/Members.h"

namespace engine {

class NullReference : public std::logic_error {
public:
    NullReference();
};

[[noreturn]] void ThrowNullReference();

// What the references to one object share: whether it still lives.
struct Life {
    Object* object;
    uint32_t holders = 0;  // main thread only

    void Release() {
        if (--holders == 0)
            Free();
    }

private:
    void Free();
};

// Base of nodes and components: whoever keeps a pointer to one beyond the moment holds a Ref.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    // False from the moment the object is destroyed, even while its memory is still there.
    bool IsAlive() const { return life->object != nullptr; }
    // Unique and positive for the whole run, from 1000 on.
    int32_t Id() const { return id; }
    Life* SharedLife() const { return life; }

protected:
    void EndLife() { life->object = nullptr; }

private:
    Life* life;
    int32_t id;
};

// Reads as empty from the moment its target is destroyed; using an empty one throws NullReference.
// T may be incomplete, and an interface that an object implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(U* object) : pointer(object) {
        if (!object)
            return;
        if constexpr (std::is_convertible_v<U*, const Object*>)
            life = static_cast<const Object*>(object)->SharedLife();
        else
            life = dynamic_cast<const Object*>(object)->SharedLife();
        ++life->holders;
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}
    Ref(const Ref& other) : pointer(other.pointer), life(other.life) {
        if (life)
            ++life->holders;
    }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr)), life(std::exchange(other.life, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(pointer, other.pointer);
        std::swap(life, other.life);
        return *this;
    }
    ~Ref() {
        if (life)
            life->Release();
    }

    T* get() const { return life && life->object ? pointer : nullptr; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const {
        if (!life || !life->object)
            ThrowNullReference();
        return pointer;
    }
    T& operator*() const { return *operator->(); }
    bool operator==(const Ref& other) const { return get() == other.get(); }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !get(); }

private:
    T* pointer = nullptr;
    Life* life = nullptr;
};

template <class T>
struct TypeMaker<Ref<T>> {
    static Type Make() {
        Type type{Kind::Reference};
        type.target = [](const void* ref) -> Object* {
            T* target = static_cast<const Ref<T>*>(ref)->get();
            if constexpr (std::is_convertible_v<T*, Object*>)
                return target;
            else
                return dynamic_cast<Object*>(target);
        };
        type.bind = [](void* ref, Object* object) {
            T* target = dynamic_cast<T*>(object);
            if (object && !target)
                return false;
            *static_cast<Ref<T>*>(ref) = target;
            return true;
        };
        return type;
    }
};

// A record that several screens share and change: a shared_ptr that throws instead of following null.
template <class T>
class Shared : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Shared() = default;
    Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}

    T* operator->() const {
        if (!this->get())
            ThrowNullReference();
        return this->get();
    }
    T& operator*() const { return *operator->(); }
};

template <class T, class... Args>
Shared<T> MakeShared(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

template <class T>
struct TypeMaker<Shared<T>> {
    static Type Make() { return detail::BoxType<std::shared_ptr<T>>(); }
};

// What a tween, a timer or a subscription ends with: a node or component, by pointer or by Ref. An empty one
// counts as destroyed, so nothing runs for it. Only the word `nullptr` means "no owner".
class Owner {
public:
    Owner(std::nullptr_t = nullptr) {}
    template <class T>
    requires std::is_convertible_v<T*, const Object*> Owner(T* owner) : object(owner), named(true) {}
    template <class T>
    Owner(const Ref<T>& owner) : Owner(owner.get()) {}

    bool IsGone() const { return named && !object; }
    const Object* get() const { return object.get(); }

private:
    Ref<const Object> object;
    bool named = false;
};

// A callback that runs only while its owner lives.
template <class Callback>
auto WhenAlive(Owner owner, Callback callback) {
    return [owner = std::move(owner), callback = std::move(callback)](auto&&... args) mutable {
        if (!owner.IsGone())
            callback(std::forward<decltype(args)>(args)...);
    };
}

}  // namespace engine

#include "engine/scene/Ref.h"

namespace engine {
namespace {

// Small numbers stand for other things in the lists that object ids share.
int32_t nextId = 1000;

}  // namespace

NullReference::NullReference()
    : std::logic_error("a reference to nothing, or to a destroyed object, was used") {}

void ThrowNullReference() {
    throw NullReference();
}

void Life::Free() {
    delete this;
}

Object::Object() : life(new Life{this, 1}), id(nextId++) {}

Object::~Object() {
    EndLife();
    life->Release();
}

}  // namespace engine

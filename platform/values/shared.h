#pragma once

#include <memory>

#include "platform/core/tracked.h"

namespace platform {

// An object with several owners, or none. As with Ref, using one that isn't there throws.
template <class T>
class Shared : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Shared() = default;
  Shared(const std::shared_ptr<T>& object) : std::shared_ptr<T>(object) {}
  Shared(std::shared_ptr<T>&& object) : std::shared_ptr<T>(std::move(object)) {}

  T* operator->() const {
    if (T* object = this->get()) return object;
    throw NullReference(typeid(T));
  }
  T& operator*() const { return *operator->(); }
};

}  // namespace platform

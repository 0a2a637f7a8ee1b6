#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <vector>

namespace platform {

// The name of a class as content writes it: "Vexa.Scenes.Home.Scene".
std::string className(const std::type_info& type);

struct NullReference : std::runtime_error {
  explicit NullReference(const std::type_info& type)
      : std::runtime_error("reference to a missing or destroyed " + className(type)) {}
};

// What references can outlive: they read as none once the object has gone. For the main thread only, as
// everything that lives in the tree.
class Tracked {
 public:
  Tracked() {
    if (free_.empty()) {
      free_.push_back(static_cast<std::uint32_t>(generation_.size()));
      generation_.push_back(0);
    }
    slot_ = free_.back();
    free_.pop_back();
    born_ = generation_[slot_];
  }
  Tracked(const Tracked&) : Tracked() {}
  Tracked& operator=(const Tracked&) { return *this; }
  virtual ~Tracked() { end(); }

  // From here on every reference to this object reads as none.
  void end() {
    if (generation_[slot_] != born_) return;
    ++generation_[slot_];
    free_.push_back(slot_);
  }

 private:
  template <class T>
  friend class Ref;
  static inline std::vector<std::uint32_t> generation_, free_;
  std::uint32_t slot_ = 0, born_ = 0;
};

// A reference to a tracked object, or to none. Using an empty one throws.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  // T may also be an interface that the object's class has beside its base.
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(U* object) : object_(object) {
    if (object) slot_ = object->slot_, born_ = object->born_;
  }
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const Ref<U>& other) : object_(other.object_), slot_(other.slot_), born_(other.born_) {}

  T* get() const { return object_ && Tracked::generation_[slot_] == born_ ? object_ : nullptr; }
  T* operator->() const {
    if (T* object = get()) return object;
    throw NullReference(typeid(T));
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return get(); }
  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }

  // The object seen as another class, or none when it isn't one.
  template <class U>
  Ref<U> as() const {
    Ref<U> other;
    if (T* object = get()) other.object_ = dynamic_cast<U*>(object), other.slot_ = slot_, other.born_ = born_;
    return other;
  }

 private:
  template <class U>
  friend class Ref;
  T* object_ = nullptr;
  std::uint32_t slot_ = 0, born_ = 0;
};

}  // namespace platform

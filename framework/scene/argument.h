#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>

#include "platform/values/array.h"

namespace QRVFW::Scene {

// What one scene hands to another, as an argument on entry or as a result on return: a number, a flag, a
// text, an array, or a record. A record is shared, never copied; lists are always platform::Array:
//
//   Manager::ChangeScene("GachaTop", 12);
//   Manager::ChangeScene("EventTop", platform::Array<int>{eventId, 0, 0, 0});
//   Manager::AddScene("Dialog", std::make_shared<Dialog::Argument>(...));
//
// An empty one stands for no argument.
class Argument {
 public:
  Argument() = default;
  Argument(std::nullptr_t) {}
  Argument(const char* text) : Argument(std::string(text)) {}
  Argument(std::string_view text) : Argument(std::string(text)) {}
  template <class T>
    requires(!std::is_same_v<T, Argument>)
  Argument(T value) : Argument(std::make_shared<T>(std::move(value))) {}
  template <class T>
  Argument(platform::Array<T> list) {
    if (!list.isNull()) *this = std::make_shared<platform::Array<T>>(std::move(list));
  }
  template <class T>
  Argument(const std::vector<T>& list) : Argument(platform::Array<T>(list)) {}
  template <class T>
  Argument(std::shared_ptr<T> record) : object_(std::move(record)), kind_(&kKind<T>) {}

  explicit operator bool() const { return object_ != nullptr; }
  // The value, when it is a T or of a class derived from T; else none.
  template <class T>
  std::shared_ptr<T> as() const {
    if (!object_) return {};
    if (kind_->type == typeid(T)) return std::static_pointer_cast<T>(object_);
    if constexpr (std::is_class_v<T>) {
      // What a catch clause accepts is just that: the class or one derived from it.
      try {
        kind_->raise(object_.get());
      } catch (T* base) {
        return std::shared_ptr<T>(object_, base);
      } catch (...) {
      }
    }
    return {};
  }
  const std::type_info& type() const { return object_ ? kind_->type : typeid(void); }

 private:
  struct Kind {
    const std::type_info& type;
    void (*raise)(void* object);
  };
  template <class T>
  static inline const Kind kKind{typeid(T), [](void* object) { throw static_cast<T*>(object); }};

  std::shared_ptr<void> object_;
  const Kind* kind_ = nullptr;
};

// A scene lists the types that it takes, as they stand in its receivers; `Argument` takes anything:
//
//   ARGUMENTS(platform::Array<int>, std::shared_ptr<Ranking::Argument>)
//   void ReceiveArgument(const std::string& prevSceneId, const platform::Array<int>& ids);
//   void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Ranking::Argument> argument);
//   RESULTS(int)
//   void ReceiveResult(const std::string& prevSceneId, const std::string& resultSceneId, int gameId);
//
// The receivers may be private. Of several that accept a value the one of the nearest class gets it; a value
// that none accepts is dropped. Ids are texts; a scene that was asked for by class gives its full name.
#define ARGUMENTS(...)                                                                                      \
  void takeArgument(const std::string& previous, const ::QRVFW::Scene::Argument& given) override {          \
    ::QRVFW::Scene::offer<__VA_ARGS__>(given, [&](auto value) { this->ReceiveArgument(previous, value); }); \
  }
#define RESULTS(...)                                                                        \
  void takeResult(const std::string& previous, const std::string& from,                     \
                  const ::QRVFW::Scene::Argument& given) override {                         \
    ::QRVFW::Scene::offer<__VA_ARGS__>(                                                     \
        given, [&](auto value) { this->ReceiveResult(previous, from, std::move(value)); }); \
  }

// How a receiver's parameter takes a value.
template <class T>
struct Taken {
  using Type = T;
  static bool accepts(const Argument& given) { return given.as<T>() != nullptr; }
  static T from(const Argument& given) { return *given.as<T>(); }
};
template <class T>
struct Taken<std::shared_ptr<T>> {
  using Type = T;
  static bool accepts(const Argument& given) { return given.as<T>() != nullptr; }
  static std::shared_ptr<T> from(const Argument& given) { return given.as<T>(); }
};
template <>
struct Taken<Argument> {
  using Type = void;
  static bool accepts(const Argument& given) { return static_cast<bool>(given); }
  static Argument from(const Argument& given) { return given; }
};

template <class... Types, class Receive>
void offer(const Argument& given, Receive&& receive) {
  // The nearest class is the one that has most of the others as its bases.
  auto nearness = []<class T>(std::type_identity<T>) {
    using Type = typename Taken<T>::Type;
    return std::is_void_v<Type> ? 0 : (1 + ... + std::is_base_of_v<typename Taken<Types>::Type, Type>);
  };
  int nearest = -1;
  ((nearest = std::max(nearest, Taken<Types>::accepts(given) ? nearness(std::type_identity<Types>()) : -1)),
   ...);
  auto take = [&]<class T>(std::type_identity<T> type) {
    if (nearest != nearness(type) || !Taken<T>::accepts(given)) return;
    nearest = -1;
    receive(Taken<T>::from(given));
  };
  (take(std::type_identity<Types>()), ...);
}

}  // namespace QRVFW::Scene

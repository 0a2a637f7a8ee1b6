#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/core/enum_names.h"
#include "platform/core/foreach.h"
#include "platform/core/math.h"
#include "platform/core/tracked.h"

// FIELDS names the fields of a class once, for everything that handles them by name: a template that
// fills a component, the copy of a live object, a record's reading and writing. OPERATIONS names what
// animation events, template buttons and native messages may call.

#define VISIT_FIELD(name) visit(#name, self.name);
#define FIELDS(...)                                                                      \
  template <class Self, class Visitor>                                                   \
  static void eachField([[maybe_unused]] Self& self, [[maybe_unused]] Visitor&& visit) { \
    FOR_EACH(VISIT_FIELD, __VA_ARGS__)                                                   \
  }
#define FIELDS_AFTER(Base, ...)                        \
  template <class Self, class Visitor>                 \
  static void eachField(Self& self, Visitor&& visit) { \
    Base::eachField(self, visit);                      \
    FOR_EACH(VISIT_FIELD, __VA_ARGS__)                 \
  }

// The same for private members: MEMBERS(color) is the field "color", kept in color_.
#define VISIT_MEMBER(name) visit(#name, self.name##_);
#define MEMBERS(...)                                                                     \
  template <class Self, class Visitor>                                                   \
  static void eachField([[maybe_unused]] Self& self, [[maybe_unused]] Visitor&& visit) { \
    FOR_EACH(VISIT_MEMBER, __VA_ARGS__)                                                  \
  }
#define MEMBERS_AFTER(Base, ...)                       \
  template <class Self, class Visitor>                 \
  static void eachField(Self& self, Visitor&& visit) { \
    Base::eachField(self, visit);                      \
    FOR_EACH(VISIT_MEMBER, __VA_ARGS__)                \
  }

#define CALL_OPERATION(operation)                         \
  if (name == #operation) {                               \
    if constexpr (requires { self.operation(argument); }) \
      self.operation(argument);                           \
    else                                                  \
      self.operation();                                   \
    return true;                                          \
  }
#define OPERATIONS(...)                                                     \
  static constexpr std::string_view operationNames = #__VA_ARGS__;          \
  template <class Self>                                                     \
  static bool call(Self& self, std::string_view name,                       \
                   [[maybe_unused]] const ::platform::Argument& argument) { \
    FOR_EACH(CALL_OPERATION, __VA_ARGS__)                                   \
    return false;                                                           \
  }
#define OPERATIONS_AFTER(Base, ...)                                                           \
  static constexpr std::string_view operationNames = #__VA_ARGS__;                            \
  template <class Self>                                                                       \
  static bool call(Self& self, std::string_view name, const ::platform::Argument& argument) { \
    FOR_EACH(CALL_OPERATION, __VA_ARGS__)                                                     \
    return Base::call(self, name, argument);                                                  \
  }

namespace platform {

class Node;

// What an operation called by name is given: a number from animation events, a text from services.
struct Argument {
  int number = 0;
  std::string text;
  operator int() const { return number; }
  operator const std::string&() const { return text; }
};

// ---------------------------------------------------------------- filling fields from content

// Gives the values that content holds for the fields of one object. A field that it doesn't mention
// keeps its default.
class FieldSource {
 public:
  virtual ~FieldSource() = default;
  // Null when nothing is given. `kind` tells tools and messages what is expected here.
  virtual const std::string* text(std::string_view name, std::string_view kind) = 0;
  virtual void refuse(std::string_view name, std::string_view kind) = 0;
  // Calls `set` with the named object once the whole tree stands. It returns false when it can't use it.
  virtual void find(std::string_view name, const std::string& path, std::function<bool(Ref<Node>)> set) = 0;
  virtual bool beginRecord(std::string_view name) = 0;
  virtual void endRecord() = 0;
  // The number of items, or -1 when the list isn't given. An item's own value has the name "".
  virtual int beginList(std::string_view name) = 0;
  virtual void beginItem(int index) = 0;
  virtual void endItem() = 0;
  virtual void endList() = 0;
};

// A type can stand in content when it has these two, found beside the type.
bool fromText(bool& value, std::string_view text);
bool fromText(int& value, std::string_view text);
bool fromText(std::uint32_t& value, std::string_view text);
bool fromText(std::int64_t& value, std::string_view text);
bool fromText(float& value, std::string_view text);
bool fromText(double& value, std::string_view text);
bool fromText(std::string& value, std::string_view text);
bool fromText(Vec2& value, std::string_view text);  // "1 2"
bool fromText(Vec3& value, std::string_view text);
bool fromText(Vec4& value, std::string_view text);
bool fromText(Box& value, std::string_view text);
bool fromText(Color& value, std::string_view text);  // "#2B2D52", "#2B2D5280" or a name of the look
template <class Enum>
  requires std::is_enum_v<Enum>
bool fromText(Enum& value, std::string_view text) {
  auto found = enumValue<Enum>(text);
  if (found) value = *found;
  return found.has_value();
}

// The colours of the look by name; the module that reads the look fills it.
std::map<std::string, Color, std::less<>>& namedColors();

// Finds what a reference field names on the object: the object itself, or its component of that class.
// Defined in node.h.
template <class T>
Ref<T> takeFrom(const Ref<Node>& node);

template <class T>
concept Record = requires(T& value) { T::eachField(value, [](std::string_view, auto&) {}); };
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};
template <class T, std::size_t N>
struct IsList<std::array<T, N>> : std::true_type {};
template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
  using Target = T;
};

// What content is to give for a field: "float", "Left|Right", "object platform.Text".
template <class T>
const std::string& kindOf() {
  static const std::string kind = [] {
    if constexpr (IsRef<T>::value)
      return "object " + className(typeid(typename IsRef<T>::Target));
    else if constexpr (std::is_enum_v<T>)
      return enumNames<T>();
    else if constexpr (std::is_same_v<T, std::string>)
      return std::string("text");
    else
      return className(typeid(T));
  }();
  return kind;
}

template <class T>
void readField(FieldSource& source, std::string_view name, T& field) {
  if constexpr (requires { field.read(source, name); }) {
    field.read(source, name);
  } else if constexpr (IsRef<T>::value) {
    if (auto* path = source.text(name, kindOf<T>()))
      source.find(name, *path, [&field](const Ref<Node>& node) {
        field = takeFrom<typename IsRef<T>::Target>(node);
        return static_cast<bool>(field);
      });
  } else if constexpr (IsList<T>::value) {
    int count = source.beginList(name);
    if (count < 0) return;
    if constexpr (requires { field.resize(1); }) field.resize(count);
    for (int i = 0; i < count; ++i) {
      source.beginItem(i);
      if (i < static_cast<int>(field.size())) {
        if constexpr (Record<typename T::value_type>)
          T::value_type::eachField(
              field[i], [&](std::string_view inner, auto& value) { readField(source, inner, value); });
        else
          readField(source, "", field[i]);
      }
      source.endItem();
    }
    source.endList();
  } else if constexpr (Record<T>) {
    if (!source.beginRecord(name)) return;
    T::eachField(field, [&](std::string_view inner, auto& value) { readField(source, inner, value); });
    source.endRecord();
  } else {
    if (auto* text = source.text(name, kindOf<T>()))
      if (!fromText(field, *text)) source.refuse(name, kindOf<T>());
  }
}

// ---------------------------------------------------------------- copying fields

// Where the objects of a copied tree went: references that pointed inside the original point inside the
// copy, all others stay.
class Remap {
 public:
  void add(const Tracked* from, Tracked* to) { places_[from] = to; }
  template <class T>
  Ref<T> operator()(const Ref<T>& reference) const {
    T* object = reference.get();
    if (!object) return {};
    auto found = places_.find(dynamic_cast<const Tracked*>(object));
    if (found == places_.end()) return reference;
    return Ref<Tracked>(found->second).template as<T>();
  }

 private:
  std::map<const Tracked*, Tracked*> places_;
};

template <class T>
void copyField(const T& from, T& to, const Remap& remap) {
  if constexpr (requires { to.copy(from, remap); }) {
    to.copy(from, remap);
  } else if constexpr (IsRef<T>::value) {
    to = remap(from);
  } else if constexpr (IsList<T>::value) {
    if constexpr (std::is_same_v<T, std::vector<bool>> || std::is_arithmetic_v<typename T::value_type>) {
      to = from;
    } else {
      if constexpr (requires { to.resize(1); }) to.resize(from.size());
      for (std::size_t i = 0; i < from.size(); ++i) copyField(from[i], to[i], remap);
    }
  } else if constexpr (Record<T>) {
    copyFields(from, to, remap);
  } else {
    to = from;
  }
}

template <class T>
void copyFields(const T& from, T& to, const Remap& remap) {
  std::vector<const void*> sources;
  T::eachField(from, [&](std::string_view, const auto& field) { sources.push_back(&field); });
  std::size_t next = 0;
  T::eachField(to, [&](std::string_view, auto& field) {
    copyField(*static_cast<const std::remove_reference_t<decltype(field)>*>(sources[next++]), field, remap);
  });
}

}  // namespace platform

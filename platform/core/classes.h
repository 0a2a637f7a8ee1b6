#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/core/fields.h"

namespace platform {

// What can be done with a class that content or the network names. KNOWN, in the class's source file,
// makes it known under its full name, "Vexa.Scenes.Home.Scene"; it alone instantiates the visitors.
struct ClassInfo {
  std::string name;
  std::unique_ptr<Tracked> (*make)();
  void (*read)(Tracked& object, FieldSource& source);
  void (*copy)(const Tracked& from, Tracked& to, const Remap& remap);
  bool (*call)(Tracked& object, std::string_view operation, const Argument& argument);
  std::string_view operations;  // "OnOpen, OnClose"
};

// Null when no class has that name.
const ClassInfo* findClass(std::string_view name);
const ClassInfo* findClass(const std::type_info& type);
const std::map<std::string, ClassInfo, std::less<>>& knownClasses();
void makeKnown(const std::type_info& type, ClassInfo info);

template <class T>
struct Known {
  Known() {
    ClassInfo info{};
    info.make = []() -> std::unique_ptr<Tracked> {
      if constexpr (requires { T::template make<T>(); })
        return T::template make<T>();
      else
        return std::make_unique<T>();
    };
    info.read = [](Tracked& object, FieldSource& source) {
      if constexpr (Record<T>)
        T::eachField(static_cast<T&>(object),
                     [&](std::string_view name, auto& field) { readField(source, name, field); });
    };
    info.copy = [](const Tracked& from, Tracked& to, const Remap& remap) {
      if constexpr (Record<T>) copyFields(static_cast<const T&>(from), static_cast<T&>(to), remap);
    };
    info.call = [](Tracked& object, std::string_view operation, const Argument& argument) {
      if constexpr (requires(T& self) { T::call(self, operation, argument); })
        return T::call(static_cast<T&>(object), operation, argument);
      else
        return false;
    };
    if constexpr (requires { T::operationNames; }) info.operations = T::operationNames;
    makeKnown(typeid(T), std::move(info));
  }
};
#define KNOWN(Class) KNOWN_AS(Class, __LINE__)
#define KNOWN_AS(Class, line) KNOWN_IN(Class, line)
#define KNOWN_IN(Class, line) static const ::platform::Known<Class> known_##line;

}  // namespace platform

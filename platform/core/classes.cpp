/*
 * Keeps the known classes in two tables, by full name and by C++ type. The second points into the
 * first, whose entries stay in place as others are added.
 */
#include "platform/core/classes.h"

#include <typeindex>
#include <unordered_map>

namespace platform {
namespace {

// Built at first use, because KNOWN objects in other source files register during static
// initialisation, in no fixed order.
std::map<std::string, ClassInfo, std::less<>>& byName() {
  static std::map<std::string, ClassInfo, std::less<>> table;
  return table;
}
std::unordered_map<std::type_index, const ClassInfo*>& byType() {
  static std::unordered_map<std::type_index, const ClassInfo*> table;
  return table;
}

}  // namespace

const ClassInfo* findClass(std::string_view name) {
  auto found = byName().find(name);
  return found == byName().end() ? nullptr : &found->second;
}

const ClassInfo* findClass(const std::type_info& type) {
  auto found = byType().find(type);
  return found == byType().end() ? nullptr : found->second;
}

const std::map<std::string, ClassInfo, std::less<>>& knownClasses() { return byName(); }

void makeKnown(const std::type_info& type, ClassInfo info) {
  info.name = className(type);
  byType()[type] = &(byName()[info.name] = info);
}

}  // namespace platform

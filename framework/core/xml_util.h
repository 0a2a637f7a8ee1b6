/*
 * Builds a pugixml tree from a record by walking its fields: lists and nested records become child
 * elements, other values attributes. ToXmlString serves Export, and reading is left to the
 * platform's XML reader, which fills a fresh record. ExportList and ImportList go the same way
 * with the list wrapped in a record.
 */
#pragma once

#include <charconv>

#include "framework/core/text_util.h"
#include "platform/templates/xml_fields.h"

// Records, which name their FIELDS, to XML and back. What goes wrong is logged, and gives nothing.
namespace QRVFW::Common::XmlUtil {

namespace detail {

template <class T>
std::string textOf(const T& value) {
  // bool stands before the numbers, because is_arithmetic_v holds for it as well and std::to_chars
  // doesn't take it.
  if constexpr (std::is_same_v<T, bool>) {
    return value ? "true" : "false";
  } else if constexpr (std::is_enum_v<T>) {
    std::string_view name = platform::enumName(value);
    // An enum value without a name is written as its number, so it isn't lost.
    return name.empty() ? std::to_string(static_cast<std::int64_t>(value)) : std::string(name);
  } else if constexpr (std::is_arithmetic_v<T>) {
    char written[40];
    // std::to_chars adds no closing zero, so the string is made from the start and end pointers.
    // It ignores the locale and writes a float in the shortest form that reads back the same: 0.1f
    // gives "0.1".
    return {written, std::to_chars(written, written + sizeof written, value).ptr};
  } else {
    return std::string(value);
  }
}

// Adds one field below the given element and calls itself for the fields of records. A list {3,
// -4} called numbers becomes a numbers element with two item elements holding 3 and -4 as text; a
// record in a list puts its fields on its item.
template <class T>
void write(pugi::xml_node into, const std::string& name, const T& value) {
  if constexpr (platform::IsList<T>::value) {
    // An empty list is there, too, as an element without items.
    auto list = into.append_child(name.c_str());
    for (auto& item : value) {
      // Plain items are the text of an element, not attributes, since an element can't carry two
      // attributes of one name.
      auto element = list.append_child("item");
      if constexpr (platform::Record<typename T::value_type>)
        T::value_type::eachField(
            item, [&](std::string_view inner, auto& each) { write(element, std::string(inner), each); });
      else
        element.text().set(textOf(static_cast<const typename T::value_type&>(item)).c_str());
    }
  } else if constexpr (platform::Record<T>) {
    auto element = into.append_child(name.c_str());
    T::eachField(value,
                 [&](std::string_view inner, auto& each) { write(element, std::string(inner), each); });
  } else {
    into.append_attribute(name.c_str()).set_value(textOf(value).c_str());
  }
}

inline platform::XmlFields::Report reporter() {
  return [](const std::string& fault) { platform::Log::info(fault); };
}

}  // namespace detail

template <platform::Record T>
std::string ToXmlString(const T& object) {
  pugi::xml_document document;
  auto declaration = document.append_child(pugi::node_declaration);
  declaration.append_attribute("version") = "1.0";
  declaration.append_attribute("encoding") = "utf-8";
  // The root is called "object" whatever the record's type, and the record's fields go straight
  // onto it.
  auto root = document.append_child("object");
  T::eachField(object,
               [&](std::string_view name, auto& value) { detail::write(root, std::string(name), value); });
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  return text.str();
}
template <platform::Record T>
void Export(const std::filesystem::path& path, const T& object) {
  // Written without the mark, so the file begins with the XML declaration, which names the
  // encoding.
  if (!TextUtil::WriteText(path, ToXmlString(object), false))
    platform::Log::info("can't write " + path.string());
}

template <platform::Record T>
std::optional<T> ImportFromString(std::string_view xml) {
  // The record is handed out only when the reading succeeds, so callers don't meet one that is
  // half filled.
  T object;
  return platform::readXmlText(xml, object, detail::reporter()) ? std::optional(std::move(object))
                                                                : std::nullopt;
}
template <platform::Record T>
std::optional<T> Import(const std::filesystem::path& path) {
  T object;
  // Unlike the shared reporter, this one adds the path, so the log tells which file was at fault.
  auto report = [&path](const std::string& fault) {
    platform::Log::info(fault + "::file::" + path.string());
  };
  return platform::readXmlFile(path.string(), object, report) ? std::optional(std::move(object))
                                                              : std::nullopt;
}

// Lists stand in a record of their own.
template <platform::Record T>
struct ListOf {
  // A bare vector has no fields to walk. Wrapped, it becomes an items element below the root, with
  // an item for each record.
  FIELDS(items)
  std::vector<T> items;
};
template <platform::Record T>
void ExportList(const std::filesystem::path& path, std::vector<T> objects) {
  Export(path, ListOf<T>{std::move(objects)});
}
template <platform::Record T>
std::vector<T> ImportList(const std::filesystem::path& path) {
  auto read = Import<ListOf<T>>(path);
  // A file that can't be read and one with an empty list both give an empty vector; callers who
  // must tell them apart need Import.
  return read ? std::move(read->items) : std::vector<T>();
}

}  // namespace QRVFW::Common::XmlUtil

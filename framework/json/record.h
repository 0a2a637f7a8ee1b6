#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "framework/json/reader.h"
#include "platform/core/fields.h"

// Records read themselves from a JSON text and write themselves into one by their field list:
//
//   struct SvItem { FIELDS(id, name, list)  int id = 0; std::string name; platform::Array<int> list; };
//   std::shared_ptr<SvItem> item = readRecord<SvItem>(reader);
//
// A key bears the field's name; a trailing "_" of the field is left out, since some keys are words of the
// language. Unknown keys are passed over, fields without a key keep their values.

namespace QRVFW::Common::Json {

// The text breaks off or isn't JSON: nothing read from it can be relied on.
struct BrokenText : std::runtime_error {
  BrokenText() : std::runtime_error("the JSON text is broken") {}
};

void writeText(std::string& json, std::string_view text);
void writeNumber(std::string& json, double value);

template <class T>
concept Sequence = requires(T& list) {
  list.clear();
  list.emplace_back();
} && !std::convertible_to<T, std::string_view>;
template <class T>
concept SharedRecord = requires { typename T::element_type; };

template <class T>
void readObject(Reader& reader, T& record);
template <class T>
void writeValue(std::string& json, const T& value);

// Passes over the rest of a value whose first token has been read.
void skipRest(Reader& reader, const Token& first);
enum class Items { Values, Records, Lists };
template <class T>
constexpr Items kItemsOf = Sequence<T>                              ? Items::Lists
                           : SharedRecord<T> || platform::Record<T> ? Items::Records
                                                                    : Items::Values;
// Reads the rest of a list. In a list of lists only lists count.
void readItems(Reader& reader, void* list, Items kind,
               void (*add)(Reader& reader, const Token& first, void* list));

// Reads the value that begins with `first`. Where a record or a list belongs, anything else is passed over
// and the field stays; a record or a list in place of a number or a text is a TypeMismatch, unless the reader
// is forgiving.
template <class T>
void readValue(Reader& reader, const Token& first, T& value) {
  if (reader.endsAt(first)) throw BrokenText();
  if constexpr (SharedRecord<T>) {
    if (first.type != Token::Type::ObjectBegin) return skipRest(reader, first);
    value = std::make_shared<typename T::element_type>();
    readObject(reader, *value);
  } else if constexpr (platform::Record<T>) {
    if (first.type != Token::Type::ObjectBegin) return skipRest(reader, first);
    readObject(reader, value);
  } else if constexpr (Sequence<T>) {
    if (first.type != Token::Type::ArrayBegin) return skipRest(reader, first);
    value.clear();
    readItems(reader, &value, kItemsOf<typename T::value_type>,
              [](Reader& reader, const Token& first, void* list) {
                readValue(reader, first, static_cast<T*>(list)->emplace_back());
              });
  } else if constexpr (requires {
                         value.emplace();
                         value.has_value();
                       }) {
    readValue(reader, first, value.emplace());
  } else if (reader.isForgiving && first.opens()) {
    skipRest(reader, first);
  } else if constexpr (std::is_same_v<T, bool>) {
    value = first.GetBool();
  } else if constexpr (std::is_floating_point_v<T>) {
    value = static_cast<T>(first.GetDouble());
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    value = static_cast<T>(first.type == Token::Type::Integer ? first.longValue : first.GetLong());
  } else {
    first.type == Token::Type::String ? value = first.stringValue : value = first.GetString();
  }
}

// The fields of a record, found by their keys. What a record needs of its own is only this table, since there
// are hundreds of them.
class Members {
 public:
  using Read = void (*)(Reader& reader, const Token& first, void* field);
  using Write = void (*)(std::string& json, const void* field);

  // The table of a record that names none of its own is made where it is used.
  template <class T>
  static const Members& of();
  template <class T>
  static const Members& make();

  // Reads the value of one key into its field. False when no field has that name; the value is unread then.
  // Keys mostly come in the order of the fields: `next` is where to look first.
  bool readMember(Reader& reader, std::string_view key, void* record, std::size_t& next) const;
  // Reads an object whose opening brace has been read.
  void readObject(Reader& reader, void* record) const;
  void writeMembers(std::string& json, const void* record) const;

 private:
  struct Member {
    std::string key;  // with quotes and colon, as it mostly stands in a text
    std::string_view name() const { return std::string_view(key).substr(1, key.size() - 3); }
    std::ptrdiff_t offset;
    Read read;
    Write write;
  };
  void add(std::string_view name, std::ptrdiff_t offset, Read read, Write write);

  template <class Field>
  static void read(Reader& reader, const Token& first, void* field) {
    readValue(reader, first, *static_cast<Field*>(field));
  }
  template <class Field>
  static void write(std::string& json, const void* field) {
    writeValue(json, *static_cast<const Field*>(field));
  }

  std::vector<Member> all_;
};

// Outside the class, or the compiler puts a copy into every caller.
template <class T>
const Members& Members::make() {
  static const Members members = [] {
    Members all;
    T sample;
    T::eachField(sample, [&]<class Field>(std::string_view name, Field& field) {
      all.add(name, reinterpret_cast<char*>(&field) - reinterpret_cast<char*>(&sample), read<Field>,
              write<Field>);
    });
    return all;
  }();
  return members;
}

// A record that many files read declares `static const Members& recordTable()`, so that only its own source
// file makes the table, with those of all records in it.
template <class T>
const Members& Members::of() {
  if constexpr (requires { T::recordTable(); })
    return T::recordTable();
  else
    return make<T>();
}

template <class T>
bool readMember(Reader& reader, std::string_view key, T& record, std::size_t& next) {
  return Members::of<T>().readMember(reader, key, &record, next);
}
template <class T>
void readObject(Reader& reader, T& record) {
  Members::of<T>().readObject(reader, &record);
}
template <class T>
void writeMembers(std::string& json, const T& record) {
  Members::of<T>().writeMembers(json, &record);
}

template <class T>
std::shared_ptr<T> readRecord(std::string text, bool isForgiving = false) {
  Reader reader(std::move(text));
  reader.isForgiving = isForgiving;
  if (reader.GetToken().type != Token::Type::ObjectBegin) throw BrokenText();
  auto record = std::make_shared<T>();
  readObject(reader, *record);
  return record;
}

// Writes nothing for what is missing: a record, list or optional that isn't there.
template <class T>
void writeValue(std::string& json, const T& value) {
  if constexpr (SharedRecord<T>) {
    if (value) writeValue(json, *value);
  } else if constexpr (platform::Record<T>) {
    json += '{';
    writeMembers(json, value);
    json += '}';
  } else if constexpr (Sequence<T>) {
    if constexpr (requires { value.isNull(); })
      if (value.isNull()) return;
    const char* separator = "[";
    for (const auto& item : value) {
      json += std::exchange(separator, ",");
      std::size_t before = json.size();
      writeValue(json, static_cast<const typename T::value_type&>(item));
      if (json.size() == before) json += "null";  // keeps its place
    }
    json += *separator == '[' ? "[]" : "]";
  } else if constexpr (requires { value.has_value(); }) {
    if (value) writeValue(json, *value);
  } else if constexpr (std::is_same_v<T, bool>) {
    json += value ? "true" : "false";
  } else if constexpr (std::is_floating_point_v<T>) {
    writeNumber(json, value);
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    json += std::to_string(static_cast<std::int64_t>(value));
  } else {
    writeText(json, value);
  }
}

template <class T>
std::string toJson(const T& record) {
  std::string json;
  writeValue(json, record);
  return json;
}

}  // namespace QRVFW::Common::Json

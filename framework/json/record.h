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
}
&&!std::convertible_to<T, std::string_view>;
template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {};

template <class T>
void readObject(Reader& reader, T& record);
template <class T>
void writeValue(std::string& json, const T& value);

// Passes over the rest of a value whose first token has been read.
inline void skipRest(Reader& reader, const Token& first) {
  int depth = first.type == Token::Type::ObjectBegin || first.type == Token::Type::ArrayBegin;
  while (depth > 0) {
    Token token = reader.GetToken();
    if (reader.endsAt(token)) throw BrokenText();
    depth += token.type == Token::Type::ObjectBegin || token.type == Token::Type::ArrayBegin;
    depth -= token.type == Token::Type::ObjectEnd || token.type == Token::Type::ArrayEnd;
  }
}

// Reads the value that begins with `first`. Where a record or a list belongs, anything else is passed over
// and the field stays; a record or a list in place of a number or a text is a TypeMismatch.
template <class T>
void readValue(Reader& reader, const Token& first, T& value) {
  if (reader.endsAt(first)) throw BrokenText();
  if constexpr (IsShared<T>::value) {
    if (first.type != Token::Type::ObjectBegin) return skipRest(reader, first);
    value = std::make_shared<typename T::element_type>();
    readObject(reader, *value);
  } else if constexpr (platform::Record<T>) {
    if (first.type != Token::Type::ObjectBegin) return skipRest(reader, first);
    readObject(reader, value);
  } else if constexpr (Sequence<T>) {
    if (first.type != Token::Type::ArrayBegin) return skipRest(reader, first);
    value.clear();
    for (;;) {
      Token token = reader.GetToken();
      if (token.type == Token::Type::ArrayEnd) return;
      if (reader.endsAt(token)) throw BrokenText();
      if constexpr (Sequence<typename T::value_type>)
        if (token.type != Token::Type::ArrayBegin) {  // only lists count in a list of lists
          skipRest(reader, token);
          continue;
        }
      readValue(reader, token, value.emplace_back());
    }
  } else if constexpr (requires {
                         value.emplace();
                         value.has_value();
                       }) {
    readValue(reader, first, value.emplace());
  } else if constexpr (std::is_same_v<T, bool>) {
    value = first.GetBool();
  } else if constexpr (std::is_floating_point_v<T>) {
    value = static_cast<T>(first.GetDouble());
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    value = static_cast<T>(first.GetLong());
  } else {
    value = first.GetString();
  }
}

// The fields of a record, found by their keys.
template <class T>
class Members {
 public:
  struct Member {
    std::string_view name;
    std::ptrdiff_t offset;
    void (*read)(Reader& reader, const Token& first, void* field);
    void (*write)(std::string& json, const void* field);
  };
  static const Members& of() {
    static const Members members;
    return members;
  }
  // Keys mostly come in the order of the fields: `next` is where to look first.
  const Member* find(std::string_view key, std::size_t& next) const {
    for (std::size_t i = 0; i < all_.size(); ++i, ++next) {
      if (next >= all_.size()) next = 0;
      if (all_[next].name == key) return &all_[next++];
    }
    return nullptr;
  }
  const std::vector<Member>& all() const { return all_; }

 private:
  Members() {
    T sample;
    T::eachField(sample, [&](std::string_view name, auto& field) {
      using Field = std::remove_reference_t<decltype(field)>;
      if (name.ends_with('_')) name.remove_suffix(1);
      all_.push_back(
          {name, reinterpret_cast<char*>(&field) - reinterpret_cast<char*>(&sample),
           [](Reader& reader, const Token& first, void* at) {
             readValue(reader, first, *static_cast<Field*>(at));
           },
           [](std::string& json, const void* at) { writeValue(json, *static_cast<const Field*>(at)); }});
    });
  }
  std::vector<Member> all_;
};

// Reads the value of one key into its field. False when no field has that name; the value is unread then.
template <class T>
bool readMember(Reader& reader, std::string_view key, T& record, std::size_t& next) {
  auto* member = Members<T>::of().find(key, next);
  if (!member) return false;
  member->read(reader, reader.GetToken(), reinterpret_cast<char*>(&record) + member->offset);
  return true;
}

// Reads an object whose opening brace has been read.
template <class T>
void readObject(Reader& reader, T& record) {
  std::size_t next = 0;
  for (;;) {
    Token key = reader.GetToken();
    if (key.type == Token::Type::ObjectEnd) return;
    if (key.type != Token::Type::String) throw BrokenText();
    if (!readMember(reader, key.key(), record, next)) skipRest(reader, reader.GetToken());
  }
}

template <class T>
std::shared_ptr<T> readRecord(std::string text) {
  Reader reader(std::move(text));
  if (reader.GetToken().type != Token::Type::ObjectBegin) throw BrokenText();
  auto record = std::make_shared<T>();
  readObject(reader, *record);
  return record;
}

template <class T>
void writeMembers(std::string& json, const T& record) {
  const char* separator = "";
  for (auto& member : Members<T>::of().all()) {
    std::string value;
    member.write(value, reinterpret_cast<const char*>(&record) + member.offset);
    if (value.empty()) continue;  // a missing record or list is left out
    json += std::exchange(separator, ",");
    writeText(json, member.name);
    json += ':';
    json += value;
  }
}

// Writes nothing for what is missing: a record, list or optional that isn't there.
template <class T>
void writeValue(std::string& json, const T& value) {
  if constexpr (IsShared<T>::value) {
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

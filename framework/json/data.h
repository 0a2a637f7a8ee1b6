#pragma once

#include <memory>
#include <optional>
#include <variant>

#include "framework/json/token.h"
#include "platform/core/fields.h"
#include "platform/values/ordered_map.h"

namespace QRVFW::Common::Json {

enum class Type : std::int32_t { Invalid = -1, Null, Dictionary, Array, String, Floating, Integer, Boolean };

template <class T>
concept Plain = std::is_arithmetic_v<T> || std::convertible_to<const T&, std::string_view>;

// A JSON value with all that is in it. A new one is untyped and becomes whatever it is first used as:
//   Data message;
//   message["product"]["id"] = 5;
// Using it as something else then throws TypeMismatch; assigning a value always works.
class Data {
 public:
  using Members = platform::OrderedMap<std::string, Data>;
  using Items = std::vector<Data>;

  Data() = default;
  explicit Data(Type type);
  template <Plain T>
  Data(const T& value) {
    *this = value;
  }
  template <Plain T>
  Data& operator=(const T& value) {
    if constexpr (std::same_as<T, bool>)
      value_ = value;
    else if constexpr (std::floating_point<T>)
      value_ = static_cast<double>(value);
    else if constexpr (std::integral<T>)
      value_ = static_cast<std::int64_t>(value);
    else
      value_.emplace<std::string>(value);
    return *this;
  }

  // None when the text is no JSON. Commas may stand before a closing bracket, comments anywhere; what follows
  // the first value isn't looked at.
  static std::optional<Data> CreateFromJsonText(std::string text);
  std::string ToJsonText() const;

  Type JsonType() const { return static_cast<Type>(static_cast<std::int32_t>(value_.index()) - 1); }
  // JSON's null is read as an untyped value.
  bool IsInvalid() const { return JsonType() == Type::Invalid; }
  void SetNull() { value_ = nullptr; }

  // Plain values convert into one another; null is 0, and "null" as a text.
  bool GetBool() const;
  std::int64_t GetLong() const;
  double GetDouble() const;
  std::string GetString() const;
  JSON_GETTERS

  Members& Dict();
  const Members& Dict() const;
  Items& List();
  const Items& List() const;
  int Count() const;  // of members or items; 0 for plain values

  // Adds an untyped member, or untyped items up to that one, when there is none.
  Data& operator[](std::string_view key);
  Data& operator[](const char* key) { return (*this)[std::string_view(key)]; }
  Data& operator[](int index);
  // Null when there is none.
  const Data* Find(std::string_view key) const;
  // Takes the member out.
  std::optional<Data> Pickout(std::string_view key);
  Data& Add(std::string_view key, Data value) { return (*this)[key] = std::move(value), *this; }
  Data& Add(Data value) { return List().push_back(std::move(value)), *this; }

 private:
  std::variant<std::monostate, std::nullptr_t, Members, Items, std::string, double, std::int64_t, bool>
      value_;
};

// ---------------------------------------------------------------- records

// Whether a JSON list can be put into a T.
template <class T>
constexpr bool takesList() {
  if constexpr (requires { typename T::element_type; })
    return takesList<typename T::element_type>();
  else if constexpr (requires(T& value) { value.has_value(); })
    return takesList<typename T::value_type>();
  else
    return !std::same_as<T, std::string> && requires(T& list) { list.resize(1); };
}

// Fills a record's fields (FIELDS) with the members of the same names, or a plain value or list with what
// `data` holds. Other members are ignored, fields without one keep their values. A record or list may also
// come as a text that is JSON itself. A list where none belongs counts as null; any other value that doesn't
// fit throws TypeMismatch.
template <class T>
void ToObject(const Data& data, T& into) {
  if (data.IsInvalid() || data.JsonType() == Type::Null ||
      (data.JsonType() == Type::Array && !takesList<T>())) {
    into = T{};
  } else if constexpr (std::same_as<T, bool>) {
    into = data.GetBool();
  } else if constexpr (std::is_enum_v<T>) {
    if (data.JsonType() != Type::String)
      into = static_cast<T>(data.GetLong());
    else if (auto value = platform::enumValue<T>(data.GetString()))
      into = *value;
    else
      throw TypeMismatch();
  } else if constexpr (std::floating_point<T>) {
    into = static_cast<T>(data.GetDouble());
  } else if constexpr (std::integral<T>) {
    into = static_cast<T>(data.GetLong());
  } else if constexpr (std::same_as<T, std::string>) {
    into = data.GetString();
  } else if constexpr (requires { typename T::element_type; }) {
    ToObject(data, *(into = std::make_shared<typename T::element_type>()));
  } else if constexpr (requires { into.has_value(); }) {
    ToObject(data, into.emplace());
  } else if (data.JsonType() == Type::String) {  // sent as a JSON text of its own
    if (auto inner = Data::CreateFromJsonText(data.GetString()); inner && inner->JsonType() != Type::String)
      ToObject(*inner, into);
  } else if constexpr (platform::Record<T>) {
    for (auto& [key, value] : data.Dict())
      T::eachField(into, [&](std::string_view name, auto& field) {
        if (name == key) ToObject(value, field);
      });
  } else {
    into.resize(data.List().size());
    for (std::size_t i = 0; i < into.size(); ++i) ToObject(data.List()[i], into[i]);
  }
}

// None when the text is no JSON, or null, or a list where none belongs.
template <class T>
std::optional<T> ToObject(std::string text) {
  auto data = Data::CreateFromJsonText(std::move(text));
  if (!data || data->IsInvalid() || (data->JsonType() == Type::Array && !takesList<T>())) return {};
  std::optional<T> made(std::in_place);
  ToObject(*data, *made);
  return made;
}

}  // namespace QRVFW::Common::Json

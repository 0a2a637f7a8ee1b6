#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace QRVFW::Common::Json {

// A bracket or the end of the text was asked for a value.
struct TypeMismatch : std::runtime_error {
  TypeMismatch() : std::runtime_error("Json Type Mismatch") {}
};

// The conversions that every JSON value offers, whatever its own type. A text that doesn't read gives 0.
std::int64_t toLong(std::string_view text);
std::int64_t toLong(double value);
double toDouble(std::string_view text);
bool toBool(std::string_view text);
std::string toText(double value);

// The narrowed forms keep the low bits.
#define JSON_GETTERS                                                             \
  bool Bool() const { return GetBool(); }                                        \
  std::int64_t Long() const { return GetLong(); }                                \
  std::uint64_t Ulong() const { return static_cast<std::uint64_t>(GetLong()); }  \
  std::int32_t Int() const { return static_cast<std::int32_t>(GetLong()); }      \
  std::uint32_t Uint() const { return static_cast<std::uint32_t>(GetLong()); }   \
  std::int16_t Short() const { return static_cast<std::int16_t>(GetLong()); }    \
  std::uint16_t Ushort() const { return static_cast<std::uint16_t>(GetLong()); } \
  std::int8_t Sbyte() const { return static_cast<std::int8_t>(GetLong()); }      \
  std::uint8_t Byte() const { return static_cast<std::uint8_t>(GetLong()); }     \
  char16_t Char() const { return static_cast<char16_t>(GetLong()); }             \
  double Double() const { return GetDouble(); }                                  \
  float Float() const { return static_cast<float>(GetDouble()); }                \
  std::string String() const { return GetString(); }

// One piece of a JSON text. Its text lives as long as the reader that gave it.
class Token {
 public:
  enum class Type : std::int32_t {
    Invalid,
    ObjectBegin,
    ObjectEnd,
    ArrayBegin,
    ArrayEnd,
    Floating,
    Integer,
    String,
    Boolean,
    Null,
    End,
  };
  Type type = Type::Invalid;
  union {
    std::int64_t longValue = 0;
    double doubleValue;
    bool boolValue;
  };
  std::string_view stringValue;

  bool GetBool() const;
  std::int64_t GetLong() const;
  double GetDouble() const;
  std::string GetString() const;
  JSON_GETTERS

  // The text of a string without a copy, empty for all others: enough for keys.
  std::string_view key() const { return stringValue; }
  // Nothing more can come: a loop over tokens ends here.
  bool ends() const { return type == Type::End || type == Type::Invalid; }
  // A record or a list begins.
  bool opens() const { return type == Type::ObjectBegin || type == Type::ArrayBegin; }
};

}  // namespace QRVFW::Common::Json

/*
 * Makes one comparable and hashable key of several values. GetHashCode() of a key hands its parts
 * to joined(), which reduces each with ofPart() and folds them in order; the std::hash at the end
 * passes the result on to the standard's hash containers.
 */
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

#include "platform/values/arithmetic.h"

// Two, three or four values as one: a key of a map, or a plain pair. Numbers count as themselves in the hash,
// texts by their content, references by what they refer to.

namespace KeyHash {

// What has a get() counts by its address, so two records with the same content in different places
// give different hashes.
template <class T>
std::int32_t ofPart(const T& part) {
  if constexpr (std::is_enum_v<T> || std::is_integral_v<T>)
    return platform::wrapped(static_cast<std::int64_t>(part));
  else if constexpr (requires { part.get(); })
    return platform::wrapped(static_cast<std::int64_t>(std::hash<const void*>()(part.get())));
  else
    return platform::wrapped(static_cast<std::int64_t>(std::hash<T>()(part)));
}

template <class... Parts>
std::int32_t joined(const Parts&... parts) {
  // In 64 bits, since 31 times a 32 bit hash plus a part can't overflow there before it is
  // wrapped.
  constexpr std::int64_t prime = 31;
  // The order of the parts counts: 1 and 2 give (17 * 31 + 1) * 31 + 2 = 16370, while 2 and 1 give
  // 16400.
  std::int32_t hash = 17;
  ((hash = platform::wrapped(hash * prime + ofPart(parts))), ...);
  return hash;
}

}  // namespace KeyHash

template <class T1, class T2>
struct Key2 {
  T1 Val1{};
  T2 Val2{};
  Key2() = default;
  Key2(T1 t1, T2 t2) : Val1(std::move(t1)), Val2(std::move(t2)) {}
  const T1& getVal1() const { return Val1; }
  const T2& getVal2() const { return Val2; }
  std::int32_t GetHashCode() const { return KeyHash::joined(Val1, Val2); }
  bool operator==(const Key2&) const = default;
};

template <class T1, class T2, class T3>
struct Key3 {
  T1 Val1{};
  T2 Val2{};
  T3 Val3{};
  Key3() = default;
  Key3(T1 t1, T2 t2, T3 t3) : Val1(std::move(t1)), Val2(std::move(t2)), Val3(std::move(t3)) {}
  const T1& getVal1() const { return Val1; }
  const T2& getVal2() const { return Val2; }
  const T3& getVal3() const { return Val3; }
  std::int32_t GetHashCode() const { return KeyHash::joined(Val1, Val2, Val3); }
  bool operator==(const Key3&) const = default;
};

template <class T1, class T2, class T3, class T4>
struct Key4 {
  T1 Val1{};
  T2 Val2{};
  T3 Val3{};
  T4 Val4{};
  Key4() = default;
  Key4(T1 t1, T2 t2, T3 t3, T4 t4)
      : Val1(std::move(t1)), Val2(std::move(t2)), Val3(std::move(t3)), Val4(std::move(t4)) {}
  const T1& getVal1() const { return Val1; }
  const T2& getVal2() const { return Val2; }
  const T3& getVal3() const { return Val3; }
  const T4& getVal4() const { return Val4; }
  std::int32_t GetHashCode() const { return KeyHash::joined(Val1, Val2, Val3, Val4); }
  bool operator==(const Key4&) const = default;
};

// Fits each type whose GetHashCode() is const and returns exactly std::int32_t, not just the keys
// above.
template <class Key>
  requires requires(const Key& key) {
    { key.GetHashCode() } -> std::same_as<std::int32_t>;
  }
struct std::hash<Key> {
  // By way of the unsigned type a negative hash isn't sign-extended: -1 becomes 4294967295.
  std::size_t operator()(const Key& key) const { return static_cast<std::uint32_t>(key.GetHashCode()); }
};

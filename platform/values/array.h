#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <initializer_list>
#include <iterator>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include "platform/core/fields.h"

namespace platform {

// A list as records and templates hold it: none at all (null), empty or filled. A new one is null, and null
// reads as empty. It is used like a std::vector, except that a wrong index throws; whatever changes the
// list, clear() included, leaves one that is no longer null.
template <class T>
class Array {
 public:
  using value_type = T;
  using iterator = T*;
  using const_iterator = const T*;

  Array() = default;
  template <std::same_as<std::nullptr_t> Null>  // a plain 0 is a count
  Array(Null) {}
  Array(std::initializer_list<T> items) : Array(items.begin(), items.end()) {}
  Array(const std::vector<T>& items) : Array(items.begin(), items.end()) {}
  explicit Array(std::size_t count, const T& value = T()) : null_(false), cells_(count, Cell(value)) {}
  template <std::input_iterator Iterator>
  Array(Iterator begin, Iterator end) : null_(false), cells_(begin, end) {}

  bool isNull() const { return null_; }
  bool empty() const { return cells_.empty(); }
  std::size_t size() const { return cells_.size(); }

  T* data() { return reinterpret_cast<T*>(cells_.data()); }
  const T* data() const { return reinterpret_cast<const T*>(cells_.data()); }
  T* begin() { return data(); }
  T* end() { return data() + size(); }
  const T* begin() const { return data(); }
  const T* end() const { return data() + size(); }

  T& operator[](std::size_t index) { return data()[checked(index)]; }
  const T& operator[](std::size_t index) const { return data()[checked(index)]; }
  T& at(std::size_t index) { return (*this)[index]; }
  const T& at(std::size_t index) const { return (*this)[index]; }
  T& front() { return (*this)[0]; }
  const T& front() const { return (*this)[0]; }
  T& back() { return (*this)[size() - 1]; }
  const T& back() const { return (*this)[size() - 1]; }

  void clear() { change().clear(); }
  void resize(std::size_t count) { change().resize(count); }
  void reserve(std::size_t count) { cells_.reserve(count); }
  void push_back(T item) { change().emplace_back(std::move(item)); }
  template <class... Args>
  T& emplace_back(Args&&... args) {
    change().emplace_back(std::forward<Args>(args)...);
    return back();
  }
  void pop_back() { cells_.erase(cells_.begin() + checked(size() - 1)); }
  T* insert(const T* at, T item) {
    auto place = at - begin();
    change().emplace(cells_.begin() + place, std::move(item));
    return begin() + place;
  }
  T* erase(const T* at) { return erase(at, at + 1); }
  T* erase(const T* from, const T* to) {
    auto first = from - begin();
    cells_.erase(cells_.begin() + first, cells_.begin() + (to - begin()));
    return begin() + first;
  }

  friend bool operator==(const Array& a, const Array& b) {
    return a.null_ == b.null_ && std::equal(a.begin(), a.end(), b.begin(), b.end());
  }

  // For copies of live objects; see FIELDS.
  template <class Map>
  void copy(const Array& from, const Map& remap) {
    null_ = from.null_;
    cells_.resize(from.size());
    for (std::size_t i = 0; i < from.size(); ++i) copyField(from[i], (*this)[i], remap);
  }

 private:
  // A vector of bool has no elements to refer to.
  struct Flag {
    Flag(bool value = false) : value(value) {}
    bool value;
  };
  using Cell = std::conditional_t<std::is_same_v<T, bool>, Flag, T>;

  std::vector<Cell>& change() { return null_ = false, cells_; }
  std::size_t checked(std::size_t index) const {
    if (index >= size()) throw std::out_of_range("an array's index is out of range");
    return index;
  }

  bool null_ = true;
  std::vector<Cell> cells_;
};

template <class T, class Condition>
std::size_t erase_if(Array<T>& array, Condition condition) {
  auto rest = std::remove_if(array.begin(), array.end(), condition);
  std::size_t count = array.end() - rest;
  array.erase(rest, array.end());
  return count;
}

template <class T>
struct IsList<Array<T>> : std::true_type {};

}  // namespace platform

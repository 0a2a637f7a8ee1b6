#pragma once

#include <algorithm>
#include <string>

// "card_*.png" or "idol_??.png": one place that stands for many.
struct Pattern {
  explicit Pattern(const std::string& text) {
    std::size_t begin = std::min(text.find_first_of("*?"), text.size());
    std::size_t end = std::min(text.find_first_not_of("*?", begin), text.size());
    before = text.substr(0, begin), wild = text.substr(begin, end - begin), after = text.substr(end);
  }
  // What the open place in this text stands for; false when the text doesn't fit.
  bool fits(const std::string& text, std::string& filled) const {
    if (text.size() < before.size() + after.size() || !text.starts_with(before) || !text.ends_with(after))
      return false;
    filled = text.substr(before.size(), text.size() - before.size() - after.size());
    return filled.find('/') == std::string::npos &&
           (wild == "*" ? !filled.empty() : filled.size() == wild.size());
  }
  std::string fill(const std::string& with) const { return before + (wild.empty() ? "" : with) + after; }
  std::string before, wild, after;
};

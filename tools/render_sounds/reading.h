#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "cast.h"
#include "kana.h"

namespace music {

// What is said in one breath.
struct Clause {
  std::vector<Mora> moras;
  float rest = 0;                                    // moras of silence behind it
  bool asks = false, calls = false, trails = false;  // ？ ！ …
};

// Reads Japanese text as it is spoken, with the rise and fall of its words.
class Reader {
 public:
  explicit Reader(const Cast& cast);
  ~Reader();
  // Throws std::runtime_error for what nobody can read.
  std::vector<Clause> read(std::string_view text) const;

 private:
  struct Dictionary;
  std::unique_ptr<Dictionary> dictionary_;
  Cast cast_;
};

}  // namespace music

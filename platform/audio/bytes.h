#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace platform {

// A file or a piece of memory, or a part of one, read at any place and on any thread. A file that is replaced
// or removed meanwhile is read to its end all the same.
class Bytes {
 public:
  // None when it can't be opened.
  static std::optional<Bytes> ofFile(const std::string& file);
  static Bytes ofMemory(std::string bytes);

  // Cut to what there is.
  Bytes part(std::int64_t begin, std::int64_t size) const;
  std::int64_t size() const { return size_; }
  // Returns how many bytes there were.
  std::int64_t read(std::int64_t at, void* to, std::int64_t count) const;
  std::string readAll() const;

 private:
  std::shared_ptr<const int> file_;
  std::shared_ptr<const std::string> memory_;
  std::int64_t begin_ = 0, size_ = 0;
};

}  // namespace platform

/*
 * Reads from an open file or from shared memory in one way. Copies and parts share the descriptor
 * or string and differ just in range, so the descriptor closes with the last of them.
 */
#include "platform/audio/bytes.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>

namespace platform {

std::optional<Bytes> Bytes::ofFile(const std::string& file) {
  int opened = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) return {};
  Bytes bytes;
  // Owned from here on, so the early return below closes it too.
  bytes.file_ = std::shared_ptr<const int>(new int(opened), [](const int* file) {
    ::close(*file);
    delete file;
  });
  struct stat about{};
  if (::fstat(opened, &about) != 0 || !S_ISREG(about.st_mode)) return {};
  bytes.size_ = about.st_size;
  return bytes;
}

Bytes Bytes::ofMemory(std::string content) {
  Bytes bytes;
  bytes.memory_ = std::make_shared<const std::string>(std::move(content));
  bytes.size_ = static_cast<std::int64_t>(bytes.memory_->size());
  return bytes;
}

Bytes Bytes::part(std::int64_t begin, std::int64_t size) const {
  Bytes part = *this;
  // Counts from this part, not from the file: part(90, 50) of 100 bytes gives the last 10.
  begin = std::clamp<std::int64_t>(begin, 0, size_);
  part.begin_ = begin_ + begin;
  part.size_ = std::clamp<std::int64_t>(size, 0, size_ - begin);
  return part;
}

std::int64_t Bytes::read(std::int64_t at, void* to, std::int64_t count) const {
  if (at < 0 || at >= size_ || count <= 0) return 0;
  count = std::min(count, size_ - at);
  if (memory_) {
    std::memcpy(to, memory_->data() + begin_ + at, count);
    return count;
  }
  std::int64_t done = 0;
  while (done < count) {
    // pread leaves the shared file position alone, so threads don't disturb each other; it may
    // give less than asked, hence the loop.
    ssize_t got = ::pread(*file_, static_cast<char*>(to) + done, count - done, begin_ + at + done);
    if (got <= 0) break;
    done += got;
  }
  return done;
}

std::string Bytes::readAll() const {
  std::string all(size_, '\0');
  all.resize(read(0, all.data(), size_));
  return all;
}

}  // namespace platform

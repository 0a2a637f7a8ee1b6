/*
 * Computes CRC-32 values with zlib, over memory or over a file block by block. Between blocks the
 * running value is the complement of the one zlib uses, so GetHash inverts it on the way in and
 * out, and kStart becomes zlib's initial 0. The finished value can be split into bytes, written as
 * hex text and put together again.
 */
#include "framework/assets/crc32.h"

#include <fcntl.h>
#include <unistd.h>
#include <zlib.h>

#include <cerrno>
#include <cstring>
#include <mutex>

namespace QRVFW::Ab {

std::uint32_t CRC32::GetHash(std::string_view bytes, std::uint32_t running) {
  // zlib takes and gives the finished value.
  return ~static_cast<std::uint32_t>(
      crc32_z(~running, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

// For "123456789" the running value ends as 0x340BC6D9, whose complement 0xCBF43926 gives CB, F4,
// 39, 26.
CRC32::Bytes CRC32::GetHashValue(std::uint32_t running) {
  std::uint32_t value = ~running;
  return {static_cast<std::uint8_t>(value >> 24), static_cast<std::uint8_t>(value >> 16),
          static_cast<std::uint8_t>(value >> 8), static_cast<std::uint8_t>(value)};
}

std::optional<std::uint32_t> CRC32::ComputeFileHash(const std::filesystem::path& path) {
  int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return {};
  ::posix_fadvise(file, 0, 0, POSIX_FADV_SEQUENTIAL);  // the system reads on while a block is hashed
  static std::mutex one;                               // for the buffer
  static std::string buffer(1 << 20, '\0');
  // Held until the file is read, so simultaneous calls take turns with the one buffer.
  std::lock_guard lock(one);
  std::uint32_t running = kStart;
  ssize_t count;
  // A read interrupted by a signal is repeated; the check below keeps its -1 from being used as a
  // length.
  while ((count = ::read(file, buffer.data(), buffer.size())) > 0 || (count < 0 && errno == EINTR))
    if (count > 0) running = GetHash({buffer.data(), static_cast<std::size_t>(count)}, running);
  if (count < 0)
    platform::Log::error("Exception raised!Source :" + path.string() + " Message :" + std::strerror(errno) +
                         " ");
  ::close(file);
  return count < 0 ? 0 : GetHashUint(running);
}

std::string CRC32::GetByteString(const Bytes& bytes) {
  std::string text;
  for (std::uint8_t byte : bytes) text += {"0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
  return text;
}

// The reverse of GetHashValue, so the most significant byte must come first.
std::uint32_t CRC32::GetByteUint(const Bytes& bytes) {
  std::uint32_t value = 0;
  for (std::uint8_t byte : bytes) value = value << 8 | byte;
  return value;
}

}  // namespace QRVFW::Ab

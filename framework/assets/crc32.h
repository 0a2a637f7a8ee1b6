#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace QRVFW::Ab {

// The CRC-32 by which files are checked, that of zlib. In one go, or bit by bit with a running value that
// begins as kStart and is finished by GetHashUint:
//   std::uint32_t running = CRC32::kStart;
//   running = CRC32::GetHash(chunk, running);
class CRC32 {
 public:
  static constexpr std::uint32_t kStart = 0xFFFFFFFF;
  using Bytes = std::array<std::uint8_t, 4>;  // the most significant first

  void Initialize() { value_ = kStart; }
  void HashCore(std::string_view bytes) { value_ = GetHash(bytes, value_); }
  Bytes HashFinal() { return GetHashValue(std::exchange(value_, ~value_)); }

  static std::uint32_t GetHash(std::string_view bytes, std::uint32_t running);
  static Bytes GetHashValue(std::uint32_t running);
  static std::uint32_t GetHashUint(std::uint32_t running) { return ~running; }
  static std::string GetHashString(std::uint32_t running) { return GetByteString(GetHashValue(running)); }

  static std::uint32_t GetHashUint(std::string_view bytes) { return ~GetHash(bytes, kStart); }
  static std::string GetHashString(std::string_view bytes) { return GetHashString(GetHash(bytes, kStart)); }

  // Of a file's content; none when it can't be opened, 0 when reading fails.
  static std::optional<std::uint32_t> ComputeFileHash(const std::filesystem::path& file);

  static std::string GetByteString(const Bytes& bytes);
  static std::uint32_t GetByteUint(const Bytes& bytes);

 private:
  std::uint32_t value_ = kStart;
};

}  // namespace QRVFW::Ab

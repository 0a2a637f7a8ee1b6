#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

#include "platform/core/callback.h"

namespace platform {

// Whole files. May be used on any thread, except for readLater.
class Files {
 public:
  static bool exists(const std::filesystem::path& file);
  // In bytes; none when there is no such file.
  static std::optional<std::int64_t> size(const std::filesystem::path& file);

  // None when it can't be read; `error` then says why.
  static std::optional<std::string> read(const std::filesystem::path& file, std::error_code* error = nullptr);
  // Reads in the background. `done` is called at the start of a later frame and may move the bytes out.
  static void readLater(std::filesystem::path file, Callback<std::optional<std::string>&> done);

  // Replaces the whole file, or makes it, with its folders. Whatever happens meanwhile, the file holds either
  // all of the old bytes or all of the new ones.
  enum class Readers { Owner, Everyone };
  [[nodiscard]] static std::error_code write(const std::filesystem::path& file, std::string_view bytes,
                                             Readers readers = Readers::Owner);

  // Removes a file, or a folder with its content; none there is fine. Refuses what doesn't lie below the data
  // folder.
  [[nodiscard]] static std::error_code remove(const std::filesystem::path& path);

  // Whether a name from outside (a server, a catalogue) can be trusted as a path below a folder.
  static bool isSafeName(std::string_view name);
  // Whether it has letters, digits, "_" and "-" only: what becomes one file's name is best no more than that.
  static bool isPlainName(std::string_view name);
};

}  // namespace platform

#pragma once

#include <filesystem>

#include "platform/core/core.h"

// Large server texts in the cache folder, one ".ctfm" file a name. They come as the Base64 of gzip bytes and
// are kept packed; the file work and the unpacking run on the worker pool.
//
//   startRoutine(CompressTextFileManager::load("chapter_script_12", {this, [this](auto& text, auto& digest) {
//   ... }}));
class CompressTextFileManager {
 public:
  // Called once: with the text and the MD5 of the packed bytes, or with two empty texts after a failure. The
  // digest is none when nothing has been saved under the name, and empty when the text couldn't be kept.
  using Loaded = platform::Callback<const std::string&, const std::optional<std::string>&>;

  // A name has letters, digits, "_" and "-" only; any other fails.
  static platform::Routine load(std::string name, Loaded loaded);
  static platform::Routine save(std::string name, std::string base64, Loaded saved);

  static std::filesystem::path convFilePath(const std::string& name);
  // Empty, with a log line, when it isn't a whole gzip stream.
  static std::string decompressJsonBinary(std::string_view bytes);
};

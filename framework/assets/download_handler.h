#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/net/downloader.h"

namespace QRVFW::Ab {

// Writes a download to disk while its CRC-32 is computed. The bytes lie beside the file until Keep gives them
// its name; without that they go with the handler. It takes no more once writing has failed.
class DownloadHandler : public platform::DownloadReceiver {
 public:
  explicit DownloadHandler(std::filesystem::path path);
  ~DownloadHandler() override;

  void receiveContentLength(std::int64_t length) override { length_ = length; }
  bool receiveData(std::string_view chunk) override;
  void completeContent() override;

  // False when that can't be written either.
  bool Keep();
  // Why writing failed; empty as long as it hasn't.
  const std::string& WriteError() const { return error_; }
  float GetProgress() const {
    return length_ > 0 ? static_cast<float>(value_) / static_cast<float>(length_) : 0;
  }
  // The finished CRC-32, at the end.
  std::uint32_t Hash() const { return hash_; }

 private:
  void open();
  bool fail();

  std::filesystem::path path_, partial_;
  std::ofstream file_;
  std::string error_;
  std::int64_t value_ = 0, length_ = 0;
  std::uint32_t hash_;
};

}  // namespace QRVFW::Ab

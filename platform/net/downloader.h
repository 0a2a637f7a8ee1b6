#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "platform/net/http_client.h"

namespace platform {

struct Exchange;

// Takes what a download brings: the length when the server tells it, the bytes in order, the end. Called at
// the start of a frame.
class DownloadReceiver {
 public:
  virtual ~DownloadReceiver() = default;
  virtual void receiveContentLength(std::int64_t) {}
  // False stops the download, which then has failed.
  virtual bool receiveData(std::string_view chunk) = 0;
  // Only when all has come.
  virtual void completeContent() {}
};

// One file from a server. It is asked once a frame how far it is, and ends with this object.
class Downloader {
 public:
  // Without a receiver the bytes are kept in memory.
  explicit Downloader(std::string url, std::shared_ptr<DownloadReceiver> receiver = nullptr);
  Downloader(const Downloader&) = delete;
  Downloader& operator=(const Downloader&) = delete;
  ~Downloader() { abort(); }

  bool isDone() const { return done_; }
  // Why it failed; empty while it runs and after success.
  const std::string& error() const { return error_; }
  // From 0 to 1. Grows with every byte, also when the length isn't known.
  float progress() const;
  // As the server announced it; 0 when it didn't.
  std::int64_t length() const;
  // All that came, once it is done.
  std::string& bytes() { return bytes_; }
  // The receiver gets no further call. It is not done then, and never will be.
  void abort();

 private:
  std::shared_ptr<const Exchange> exchange_;
  bool done_ = false;
  std::string error_, bytes_;
};

}  // namespace platform

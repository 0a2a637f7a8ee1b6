#pragma once

#include <openssl/x509.h>

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>

#include "platform/net/http_client.h"

namespace platform {

// One request and its reply, as the main thread and the network thread share them.
struct Exchange {
  HttpClient::Ticket ticket = 0;
  HttpClient::Request request;
  std::shared_ptr<X509_STORE> trusted;
  bool streams = false;  // the main thread takes the body as it comes

  std::atomic<bool> aborted = false;
  std::atomic<std::int64_t> received = 0, length = -1;  // of the body; -1: not known

  std::mutex mutex;  // guards the rest
  HttpClient::Reply reply;
  bool reported = false;  // the main thread will look at it
  bool waits = false;     // until the main thread has taken what has come
  bool ended = false;
};

}  // namespace platform

#pragma once

#include <curl/curl.h>

#include <thread>

#include "platform/net/exchange.h"

namespace platform {

// Moves the bytes of all exchanges. The main thread hears of them through Transfers::deliver.
class NetworkThread {
 public:
  static NetworkThread& get();
  // Ends it with its connections and cookies; the next exchange starts another one.
  static void end();
  ~NetworkThread();
  void start(std::shared_ptr<Exchange> exchange);
  void clearCookies();
  // An exchange was aborted, or its bytes have been taken.
  void look() { curl_multi_wakeup(multi_); }

 private:
  struct Running;

  static std::unique_ptr<NetworkThread>& only();
  NetworkThread();
  void run();
  void open(std::shared_ptr<Exchange> exchange);
  void closeAborted();
  void goOn();
  void closeEnded();
  void forgetCookies();

  CURLM* multi_;
  CURLSH* share_;  // the cookies
  std::vector<std::unique_ptr<Running>> running_;
  std::atomic<bool> ends_ = false, clearsCookies_ = false;
  std::mutex mutex_;  // guards starting_
  std::vector<std::shared_ptr<Exchange>> starting_;
  std::thread thread_;
};

}  // namespace platform

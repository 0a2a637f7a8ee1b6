#pragma once

#include <thread>

#include "platform/files/folders.h"
#include "platform/net/certificates.h"
#include "platform/net/http_client.h"
#include "platform/net/httplib.h"

namespace platform {

// A server on loopback that the client trusts while it lives. Give it handlers, then start it:
//
//   TlsServer server;
//   server.http.Get("/hello", [](auto&, auto& reply) { reply.set_content("hello", "text/plain"); });
//   server.start();
//   HttpClient::send({.url = server.url("/hello")}, ...);
class TlsServer {
 public:
  explicit TlsServer(const std::filesystem::path& folder = Folders::data() / "tls")
      : certificates_(LoopbackCertificates::in(folder).value()),
        http(certificates_.certificate.c_str(), certificates_.key.c_str()) {
    HttpClient::trust(certificates_.authority);
    http.set_keep_alive_max_count(1);  // or it would wait for its clients at the end
  }
  ~TlsServer() {
    HttpClient::trust({});
    http.stop();
    if (thread_.joinable()) thread_.join();
  }
  void start() {
    port_ = http.bind_to_any_port("127.0.0.1");
    if (port_ < 0) throw std::runtime_error("no port for the test's server");
    thread_ = std::thread([this] { http.listen_after_bind(); });
    while (!http.is_running()) std::this_thread::yield();
  }
  std::string url(const std::string& path) const {
    return "https://127.0.0.1:" + std::to_string(port_) + path;
  }

 private:
  LoopbackCertificates certificates_;

 public:
  httplib::SSLServer http;

 private:
  int port_ = 0;
  std::thread thread_;
};

}  // namespace platform

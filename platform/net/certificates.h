#pragma once

#include <ctime>
#include <filesystem>
#include <optional>

namespace platform {

// For a TLS server on this device: its certificate for "localhost", 127.0.0.1 and ::1, its key, and the
// authority that a client has to trust. All are files in PEM form.
struct LoopbackCertificates {
  std::filesystem::path authority, certificate, key;

  // Those in this folder, or new ones when they are missing, about to expire, or not valid yet because the
  // clock was ahead. The authority can vouch for nothing but loopback, and its key is thrown away after the
  // one signature. None when the folder can't be written.
  static std::optional<LoopbackCertificates> in(const std::filesystem::path& folder,
                                                std::time_t now = std::time(nullptr));
};

}  // namespace platform
